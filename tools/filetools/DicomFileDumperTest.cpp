#include "tools/filetools/DicomFileDumper.h"

#include <gtest/gtest.h>

#include "datamodel/dicomcodec/DicomStreamWriter.h"
#include "datamodel/values/TextUtils.h"
#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using VR = ValueRepresentation;

void Add(DicomDataSet& dataSet, std::uint32_t tag, VR vr, const std::string& bytes) {
    auto element = std::make_unique<DicomDataSetElement>(tag, vr);
    element->SetBytes(bytes);
    dataSet.Insert(std::move(element));
}

class DicomFileDump : public testing::Test {
  protected:
    void SetUp() override {
        DicomDataSet root;
        Add(root, 0x00020010, VR::UI, std::string("1.2.840.10008.1.2.1\0", 20));
        Add(root, 0x00081080, VR::LO, "a<b\n\f\xE9  ");
        auto sequence =
            std::make_unique<DicomDataSetElement>(0x00081140, VR::SQ, DicomDataSetElement::Form::Sequence);
        Add(sequence->AddItem(), 0x00080060, VR::CS, "C\xFC");
        sequence->AddItem();
        root.Insert(std::move(sequence));
        Add(root, 0x00091001, VR::UN, "0123456789abcdefgh");
        Add(root, 0x00280009, VR::AT, "");
        Add(root, 0x0040A0B0, VR::US, "");
        Add(root, 0x7FE00010, VR::OW, "1234");
        ASSERT_TRUE(SaveDicomFile(m_path, root, DicomEncoding::ExplicitLittleEndian));
    }

    Testing::TempFolder m_folder;
    std::string m_path = m_folder.File("a.dcm");
};

TEST_F(DicomFileDump, HasColumns) {
    const std::string gap(53, ' ');
    const std::string lines[] = {
        "Offset      Tag          Description                          VR  VM    Length    Value",
        "",
        "0x00000084  (0002,0000)  Group Length                         UL  1     4         [28]",
        "0x00000090  (0002,0010)  Transfer Syntax UID                  UI  1     20        "
        "[1.2.840.10008.1.2.1]" +
            gap + "(Explicit VR Little Endian)",
        "0x000000AC  (0008,1080)  Admitting Diagnoses Description      LO  1-n   8         "
        "[a<b \f\xE9]" +
            gap + "             (a<b \fé)",
        "0x000000BC  (0008,1140)  Referenced Image Sequence            SQ  1     26        ...",
        "            \tSequence:",
        "            \t\tItem:",
        "0x000000D0  \t\t\t(0008,0060)  Modality                             CS  1     2         "
        "[C\xFC]" +
            gap + "                 (Unknown Modality)",
        "            \t\tEnd of Item.",
        "            \t\tItem:",
        "            \t\tEnd of Item.",
        "            \tEnd of Sequence.",
        "0x000000E2  (0009,1001)  Unknown                              UN  1     18        "
        R"([\x30\x31\x32\x33\x34\x35\x36\x37\x38\x39\x61\x62\x63\x64\x65\x66... => '0123456789abcdef...'])",
        "0x00000100  (0028,0009)  Frame Increment Pointer              AT  1-n   0         __n/a__",
        "0x00000108  (0040,A0B0)  Referenced Waveform Channels         US  2-2n  0         []",
        "0x00000110  (7FE0,0010)  Pixel Data                           OW  1     4         __n/a__",
    };
    std::string text, textWithoutOffsets;
    for (const std::string& line : lines) {
        text += line + "\n";
        textWithoutOffsets += Mid(line, 12) + "\n";
    }
    DicomFileDumpExtent extent;
    EXPECT_EQ(DicomFileDumperTxt(m_path, true).Dump(&extent), text);
    EXPECT_EQ(extent, DicomFileDumpExtent::Everything);
    EXPECT_EQ(DicomFileDumperTxt(m_path).Dump(), textWithoutOffsets);
}

TEST_F(DicomFileDump, IsXml) {
    EXPECT_EQ(DicomFileDumperXml(m_path).Dump(), R"(<?xml version="1.0" encoding="UTF-8" standalone="yes" ?>
<DataSet>
  <DataElement group="0002" element="0000" VR="UL" VM="1" name="Group Length" length="4">
    <Value>28</Value>
  </DataElement>
  <DataElement group="0002" element="0010" VR="UI" VM="1" name="Transfer Syntax UID" length="20">
    <Value>1.2.840.10008.1.2.1</Value>
    <Details>Explicit VR Little Endian</Details>
  </DataElement>
  <DataElement group="0008" element="1080" VR="LO" VM="1-n" name="Admitting Diagnoses Description" length="8">
    <Value>a&lt;b
?é</Value>
  </DataElement>
  <DataSequence group="0008" element="1140" VR="SQ" VM="1" name="Referenced Image Sequence" length="26">
    <DataSet>
      <DataElement group="0008" element="0060" VR="CS" VM="1" name="Modality" length="2">
        <Value>C?</Value>
        <Details>Unknown Modality</Details>
      </DataElement>
    </DataSet>
    <DataSet>
    </DataSet>
  </DataSequence>
  <DataElement group="0009" element="1001" VR="UN" VM="1" name="Unknown" length="18">
    <Value>\x30\x31\x32\x33\x34\x35\x36\x37\x38\x39\x61\x62\x63\x64\x65\x66... =&gt; &apos;0123456789abcdef...&apos;</Value>
  </DataElement>
  <DataElement group="0028" element="0009" VR="AT" VM="1-n" name="Frame Increment Pointer" length="0">
    <Value>__n/a__</Value>
  </DataElement>
  <DataElement group="0040" element="A0B0" VR="US" VM="2-2n" name="Referenced Waveform Channels" length="0">
    <Value></Value>
  </DataElement>
  <DataElement group="7FE0" element="0010" VR="OW" VM="1" name="Pixel Data" length="4">
    <Value>__n/a__</Value>
  </DataElement>
</DataSet>
)");
}

TEST_F(DicomFileDump, TellsHowMuchItHas) {
    const std::string header =
        "Tag          Description                          VR  VM    Length    Value\n\n";
    DicomFileDumpExtent extent;
    EXPECT_EQ(DicomFileDumperTxt(m_folder.File("missing")).Dump(&extent), header);
    EXPECT_EQ(extent, DicomFileDumpExtent::Nothing);

    const std::string bytes = Testing::ReadBytes(m_path);
    Testing::WriteBytes(m_path, bytes.substr(0, bytes.size() - 40));
    EXPECT_EQ(DicomFileDumperTxt(m_path).Dump(&extent).find(header), 0u);
    EXPECT_EQ(extent, DicomFileDumpExtent::Part);
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
