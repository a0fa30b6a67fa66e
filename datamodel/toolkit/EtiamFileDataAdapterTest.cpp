// The suite's own parser is the witness: by way of the toolkit the same comes out.

#include "datamodel/toolkit/EtiamFileDataAdapter.h"

#include <gtest/gtest.h>

#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/InstanceDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/dicomcodec/DicomDataElement.h"
#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

class ElementLines : public DataAdapter::CallbackHandler {
  public:
    explicit ElementLines(DataAdapter& adapter) { EXPECT_TRUE(adapter.Traverse(*this)); }
    int OnElement(DicomDataElement& element) override {
        text += std::to_string(element.kind) + " " + IntToStringWidth(element.group, 4, true) +
                IntToStringWidth(element.element, 4, true) + " " + std::string(element.GetVrText()) + " " +
                element.GetValueString() + element.GetRawBytes(64) + "\n";
        return 1;
    }

    std::string text;
};

std::string GetSample(const std::string& name) { return Testing::SampleFolder() + "/test_files/" + name; }

TEST(EtiamFileDataAdapter, ReadsWhatTheOwnParserReads) {
    for (const char* const name : {"CT_small.dcm", "ExplVR_BigEnd.dcm", "JPEG2000.dcm",
                                   "SC_rgb_rle_2frame.dcm", "rtplan.dcm", "reportsi.dcm"}) {
        SCOPED_TRACE(name);
        DicomFileDataAdapter own(GetSample(name));
        EtiamFileDataAdapter toolkit(GetSample(name));
        EXPECT_EQ(ElementLines(toolkit).text, ElementLines(own).text);
    }
    EXPECT_FALSE(EtiamFileDataAdapter(GetSample("README.txt")).OpenForReading());

    // The toolkit cannot tell where a frame in several pieces lies.
    const Testing::TempFolder folder;
    Testing::RunTool("dcmcjpeg +e1 +fs 1 " + GetSample("CT_small.dcm") + " " + folder.File("pieces"));
    EtiamFileDataAdapter toolkit(folder.File("pieces"));
    EXPECT_NE(ToUpper(ElementLines(toolkit).text).find("7FE00010"), std::string::npos);
    PatientDataSet dataSet;
    DataCollection<InstanceDataRow*> instances;
    FillRequest request;
    request.options = FillOption::AllFrames;
    EXPECT_FALSE(toolkit.Fill(dataSet, instances, request));
}

TEST(EtiamFileDataAdapter, WritesWhatTheOwnWriterWrites) {
    const Testing::TempFolder folder;
    for (const char* const name : {"CT_small.dcm", "MR_small_bigendian.dcm", "SC_rgb_rle_2frame.dcm"}) {
        SCOPED_TRACE(name);
        PatientDataSet dataSet;
        DataCollection<InstanceDataRow*> instances;
        ASSERT_TRUE(EtiamFileDataAdapter(GetSample(name)).Fill(dataSet, instances, {}));
        InstanceDataRow* const instance = instances.First();
        GetPatientOfInstance(instance)
            ->PatientsName.GetComponent(PersonNameComponent::FamilyName)
            .SetText("Jos\u00e9");

        const std::string own = folder.File("own");
        const std::string toolkit = folder.File("toolkit");
        ASSERT_TRUE(DicomFileDataAdapter(own).UpdateFile(*instance, GetSample(name), 0, {}));
        ASSERT_TRUE(EtiamFileDataAdapter(toolkit).UpdateFile(*instance, GetSample(name), 0, {}));
        // The toolkit leaves out the table with the places of the frames.
        const auto getDump = [](const std::string& path) {
            return Testing::RunTool("dcmdump +L " + path + " | sed -E '/ pi .*# +[08], 1 Item/d'");
        };
        EXPECT_EQ(getDump(toolkit), getDump(own));
        EXPECT_FALSE(EtiamFileDataAdapter(folder.File("no/folder")).UpdateFile(*instance, toolkit, 0, {}));
    }
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
