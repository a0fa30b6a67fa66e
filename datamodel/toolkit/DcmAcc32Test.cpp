// The functions of the toolkit library, as a program uses them that edits a file by hand.

#include "datamodel/toolkit/dcmacc32/DcmAcc32.h"

#include <gtest/gtest.h>

#include "datamodel/toolkit/ToolkitNodes.h"
#include "datamodel/toolkit/dcmacc32/ToolkitValueRepresentation.h"
#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

class DcmAcc32Library : public testing::Test {
  protected:
    void SetUp() override { ASSERT_TRUE(m_toolkit); }

    DcmNode* Insert(DcmNode* parent, int group, int element, ValueRepresentation vr,
                    const std::string& value = {}) {
        DcmNode* const node = m_toolkit->dcAccInsertNodeWithGroupElement(parent, group, element, 0, 0);
        EXPECT_TRUE(node);
        EXPECT_EQ(m_toolkit->dcAccSetValueRep(node, ToToolkitNumber(vr)), 1);
        if (!value.empty()) {
            EXPECT_EQ(m_toolkit->dcAccSetValue(node, value.data(), static_cast<std::uint32_t>(value.size())),
                      1);
        }
        return node;
    }
    std::string GetValue(const DcmNode* node) {
        std::string bytes;
        EXPECT_TRUE(ReadNodeBytes(*m_toolkit, node, bytes));
        return bytes;
    }
    static std::string Sample(const char* name) { return Testing::SampleFolder() + "/test_files/" + name; }

    const DcmAcc32* const m_toolkit = GetDcmAcc32();
};

TEST_F(DcmAcc32Library, EditsDataSets) {
    using VR = ValueRepresentation;
    const Testing::TempFolder folder;
    const std::string path = folder.File("new.dcm");
    DcmNode* root = m_toolkit->dcAccAllocateDataSetNode();
    EXPECT_FALSE(m_toolkit->dcAccGetFirst(root));
    Insert(root, 0x0002, 0x0010, VR::UI, "1.2.840.10008.1.2.1");
    Insert(root, 0x0010, 0x0010, VR::PN, "Odd");
    DcmNode* const wrong = Insert(root, 0x0010, 0x0020, VR::LO, "wrong");
    DcmNode* const sequence = Insert(root, 0x0008, 0x1140, VR::SQ);
    for (const char* const uid : {"1.2", "1.2.3"}) {
        DcmNode* const item = m_toolkit->dcAccAllocateDataSetNode();
        Insert(item, 0x0008, 0x1155, VR::UI, uid);
        ASSERT_EQ(m_toolkit->dcAccSeqAddTail(sequence, item), 1);
        EXPECT_EQ(m_toolkit->dcAccSeqAddTail(sequence, item), 0);
    }
    EXPECT_FALSE(m_toolkit->dcAccInsertNodeWithGroupElement(root, 0x0010, 0x0010, 0, 0));
    EXPECT_EQ(m_toolkit->dcAccRemoveNode(root, wrong), 1);
    EXPECT_EQ(m_toolkit->dcAccRemoveNode(root, wrong), 0);
    ASSERT_EQ(m_toolkit->dcAccSaveDataSetAs(root, path.c_str(), saveOptions), 1);
    EXPECT_EQ(m_toolkit->dcAccSaveDataSetAs(root, folder.File("no/folder").c_str(), saveOptions), 0);
    m_toolkit->dcAccCloseDataSet(root);

    EXPECT_EQ(m_toolkit->dcIsDicomFile(path.c_str()), 1);
    root = m_toolkit->dcAccOpenDataSetFile(path.c_str(), openOptions);
    ASSERT_TRUE(root);
    EXPECT_EQ(m_toolkit->dcAccGetGroup(m_toolkit->dcAccGetFirst(root)), 0x0002);
    EXPECT_EQ(GetValue(m_toolkit->dcAccFindNodeWithGroupElement(root, 0x0010, 0x0010)), "Odd ");
    EXPECT_FALSE(m_toolkit->dcAccFindNodeWithGroupElement(root, 0x0010, 0x0020));
    DcmNode* const images = m_toolkit->dcAccFindNodeWithGroupElement(root, 0x0008, 0x1140);
    DcmNode* const second = m_toolkit->dcAccGetNext(m_toolkit->dcAccGetFirst(images));
    EXPECT_EQ(GetValue(m_toolkit->dcAccGetFirst(second)), std::string("1.2.3\0", 6));
    EXPECT_FALSE(m_toolkit->dcAccGetNext(second));
    m_toolkit->dcAccCloseDataSet(root);
}

TEST_F(DcmAcc32Library, TellsWhereFramesLie) {
    const Testing::TempFolder folder;
    const std::string inPieces = folder.File("pieces.dcm");
    Testing::RunTool("dcmcjpeg +e1 +fs 1 " + Sample("CT_small.dcm") + " " + inPieces);
    const struct {
        std::string path;
        bool isEncoded, isOneFragment;
    } cases[] = {{Sample("SC_rgb_rle_2frame.dcm"), true, true},
                 {inPieces, true, false},
                 {Sample("CT_small.dcm"), false, false}};
    for (const auto& [path, isEncoded, isOneFragment] : cases) {
        SCOPED_TRACE(path);
        DcmNode* const root = m_toolkit->dcAccOpenDataSetFile(path.c_str(), openOptions);
        DcmNode* const pixels = m_toolkit->dcAccFindNodeWithGroupElement(root, 0x7FE0, 0x0010);
        ASSERT_TRUE(pixels);
        EXPECT_EQ(m_toolkit->dcAccIsEncodedPixelData(pixels), isEncoded);
        std::uint32_t size = 0;
        std::uint64_t offset = 0;
        EXPECT_EQ(m_toolkit->dcAccGetEncodedPixelInfo(pixels, 0, &size, &offset), isOneFragment);
        if (isOneFragment) {
            // An RLE frame begins with the number of its segments.
            EXPECT_EQ(Testing::ReadBytes(path).substr(offset, 4), std::string("\3\0\0\0", 4));
        }
        if (!isEncoded) {
            std::string row(256, '\0');
            EXPECT_EQ(m_toolkit->dcAccGetPixelData(pixels, 3, 256, row.data()), 1);
            EXPECT_EQ(row, GetValue(pixels).substr(3 * 256, 256));
            EXPECT_EQ(m_toolkit->dcAccGetPixelData(pixels, 128, 256, row.data()), 0);
        }
        m_toolkit->dcAccCloseDataSet(root);
    }
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
