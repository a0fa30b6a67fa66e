#include "datamodel/dicomcodec/DicomTreeDump.h"

#include <gtest/gtest.h>

#include "datamodel/dicomcodec/DicomDataElement.h"
#include "datamodel/dicomcodec/DicomElementWalk.h"
#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using VR = ValueRepresentation;

// Overrides only what it must.
class Lines : public DicomTreeDumpInterface {
  public:
    void BeginSequence(const std::string& label, const Columns& columns) override {
        AddElement(label, columns);
        m_indent += ' ';
    }
    void EndLevel() override { m_indent.pop_back(); }
    void AddElement(const std::string& label, const Columns& columns) override {
        text += m_indent + label + Join(columns, "|") + "\n";
    }

    std::string text;

  private:
    std::string m_indent;
};

void Add(DicomDataSet& dataSet, std::uint32_t tag, VR vr, const std::string& bytes) {
    auto element = std::make_unique<DicomDataSetElement>(tag, vr);
    element->SetBytes(bytes);
    dataSet.Insert(std::move(element));
}

TEST(DicomTreeDump, HasARowForEveryElement) {
    DicomDataSet root;
    Add(root, 0x00080005, VR::CS, "ISO_IR 100");
    auto sequence =
        std::make_unique<DicomDataSetElement>(0x00081140, VR::SQ, DicomDataSetElement::Form::Sequence);
    Add(sequence->AddItem(), 0x00080060, VR::CS, "IO");
    sequence->AddItem();
    root.Insert(std::move(sequence));
    Add(root, 0x00091001, VR::UN, "text ä");
    Add(root, 0x00091002, VR::UN, std::string(70, 'x'));
    Add(root, 0x00091003, VR::UN, std::string("A\0", 2));
    Add(root, 0x00100010, VR::PN, "M\xFCller");
    Add(root, 0x00280009, VR::AT, std::string("\x18\0\x63\x10", 4));
    Add(root, 0x7FE00010, VR::OW, "1234");

    Lines lines;
    {
        DicomTreeDumpDataAdapterCallbackHandler handler(lines, "Title");
        EXPECT_TRUE(WalkElements(root, handler));
    }
    EXPECT_EQ(lines.text, R"(Title
 (0008,0005) CS|10 |Specific Character Set|ISO_IR 100|'ISO_IR 100' (Latin alphabet No. 1 - ISO 646 (G0), ISO 8859 Supplementary Set (G1))
 (0008,1140) SQ|0 |Referenced Image Sequence||
  Item #1
   (0008,0060) CS|2 |Modality|IO|Intra_oral Radiography
  Item #2
 (0009,1001) UN|7 |Unknown|text ä|
 (0009,1002) UN|70 |Unknown|)" +
                              std::string(64, 'x') +
                              R"(...|
 (0009,1003) UN|2 |Unknown|\x41\x00 => 'A.'|
 (0010,0010) PN|6 |Patient's Name|Müller|Müller
 (0028,0009) AT|4 |Frame Increment Pointer|00181063|(0018,1063) Frame Time
 (7FE0,0010) OW|4 |Pixel Data|__n/a__|
)");
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
