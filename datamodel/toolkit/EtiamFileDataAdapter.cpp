#include "datamodel/toolkit/EtiamFileDataAdapter.h"

#include <algorithm>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "datamodel/dicomcodec/ElementEncoding.h"
#include "datamodel/dicomcodec/PixelDataAccess.h"
#include "datamodel/toolkit/ToolkitNodes.h"
#include "datamodel/toolkit/dcmacc32/ToolkitValueRepresentation.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using Element = DicomDataSetElement;
using VR = ValueRepresentation;
using NodeOwner = std::unique_ptr<DcmNode, void (*)(DcmNode*)>;

// Turns the toolkit's tree into ours.
class NodeReader {
  public:
    NodeReader(const DcmAcc32& toolkit, std::shared_ptr<const IDataStream> file)
        : m_toolkit(toolkit), m_file(std::move(file)) {}

    void Read(DcmNode* parent, DicomDataSet& dataSet) {
        for (DcmNode* node = m_toolkit.dcAccGetFirst(parent); node; node = m_toolkit.dcAccGetNext(node)) {
            std::unique_ptr<Element> element = ReadElement(node, dataSet);
            if (!element || !dataSet.Insert(std::move(element))) m_everything = false;
        }
    }

    // False when the toolkit could not give the value of an element, which is missing then.
    bool HasEverything() const { return m_everything; }

  private:
    std::unique_ptr<Element> ReadElement(DcmNode* node, const DicomDataSet& surroundings) {
        const std::uint32_t tag = MakeTag(static_cast<std::uint16_t>(m_toolkit.dcAccGetGroup(node)),
                                          static_cast<std::uint16_t>(m_toolkit.dcAccGetElement(node)));
        VR vr = FromToolkitNumber(m_toolkit.dcAccGetValueRep(node));
        if (vr == VR::SQ) return ReadSequence(node, tag);
        const VR known = GetImplicitVr(tag);
        if ((vr == VR::Unknown || vr == VR::UN) && known != VR::SQ) vr = known;

        auto element = std::make_unique<Element>(tag, vr);
        if (m_toolkit.dcAccIsEncodedPixelData(node) == 1) {
            element->SetFragments(m_file, FindFrames(node, GetNumberOfFrames(surroundings)));
            return element;
        }
        std::string bytes;
        if (!ReadNodeBytes(m_toolkit, node, bytes)) return nullptr;
        element->SetBytes(std::move(bytes));
        return element;
    }

    std::unique_ptr<Element> ReadSequence(DcmNode* node, std::uint32_t tag) {
        auto sequence = std::make_unique<Element>(tag, VR::SQ, Element::Form::Sequence);
        for (DcmNode* item = m_toolkit.dcAccGetFirst(node); item; item = m_toolkit.dcAccGetNext(item))
            Read(item, sequence->AddItem());
        return sequence;
    }

    // The frames stay in the file, behind an offset table without entries. There are none when the toolkit
    // cannot tell where one of them lies, and whoever asks for frames then fails.
    std::vector<DicomFragment> FindFrames(const DcmNode* node, std::size_t count) const {
        std::vector<DicomFragment> fragments(1);
        for (std::size_t frame = 0; frame < count; ++frame) {
            DicomFragment fragment;
            if (m_toolkit.dcAccGetEncodedPixelInfo(node, static_cast<int>(frame), &fragment.length,
                                                   &fragment.offset) != 1)
                return std::vector<DicomFragment>(1);
            fragments.push_back(fragment);
        }
        return fragments;
    }

    const DcmAcc32& m_toolkit;
    std::shared_ptr<const IDataStream> m_file;
    bool m_everything = true;
};

// Turns our tree into the toolkit's.
class NodeWriter {
  public:
    explicit NodeWriter(const DcmAcc32& toolkit) : m_toolkit(toolkit) {}

    NodeOwner MakeDataSet() const {
        return {m_toolkit.dcAccAllocateDataSetNode(), m_toolkit.dcAccCloseDataSet};
    }

    bool Write(const DicomDataSet& dataSet, DcmNode* parent) const {
        return parent &&
               std::all_of(dataSet.GetElements().begin(), dataSet.GetElements().end(),
                           [&](const auto& element) {
                               return element->IsEncapsulated()
                                          ? WriteFrames(*element, GetNumberOfFrames(dataSet), parent)
                                          : WriteElement(*element, parent);
                           });
    }

  private:
    bool WriteElement(const Element& element, DcmNode* parent) const {
        const std::uint32_t tag = element.GetTag();
        DcmNode* const node =
            m_toolkit.dcAccInsertNodeWithGroupElement(parent, TagGroup(tag), TagElement(tag), 0, 0);
        if (!node || m_toolkit.dcAccSetValueRep(node, ToToolkitNumber(element.GetVr())) != 1) return false;
        if (element.IsSequence())
            return std::all_of(element.GetItems().begin(), element.GetItems().end(),
                               [&](const auto& item) { return WriteItem(*item, node); });
        const std::string* const bytes = element.GetBytes();
        return bytes &&
               m_toolkit.dcAccSetValue(node, bytes->data(), static_cast<std::uint32_t>(bytes->size())) == 1;
    }

    bool WriteItem(const DicomDataSet& item, DcmNode* sequence) const {
        NodeOwner node = MakeDataSet();
        if (!Write(item, node.get()) || m_toolkit.dcAccSeqAddTail(sequence, node.get()) != 1) return false;
        node.release();
        return true;
    }

    bool WriteFrames(const Element& element, std::size_t count, DcmNode* parent) const {
        const std::vector<DicomFragment>& fragments = element.GetFragments();
        if (element.GetTag() != Tag::PixelData || fragments.size() != count + 1) return false;
        DcmNode* const node = m_toolkit.dcAccInsertEncodedPixelDataNode(parent, static_cast<int>(count));
        if (!node) return false;
        for (std::size_t frame = 0; frame < count; ++frame) {
            const DicomFragment& fragment = fragments[frame + 1];
            std::string bytes(fragment.length, '\0');
            if (!element.GetStream()->ReadExactly(fragment.offset, bytes.data(), bytes.size()) ||
                m_toolkit.dcAccSetEncodedPixelData(node, static_cast<int>(frame), fragment.length,
                                                   bytes.data()) != 1)
                return false;
        }
        return true;
    }

    const DcmAcc32& m_toolkit;
};

}  // namespace

bool EtiamFileDataAdapter::IsInitialized() const { return IsDcmAcc32Available(); }

DicomReadResult EtiamFileDataAdapter::Load(const std::string& path, DicomDataSet& dataSet) const {
    dataSet.Clear();
    const DcmAcc32* const toolkit = GetDcmAcc32();
    if (!toolkit) return {};
    const NodeOwner root(toolkit->dcAccOpenDataSetFile(path.c_str(), openOptions),
                         toolkit->dcAccCloseDataSet);
    if (!root) return {};
    NodeReader reader(*toolkit, FileInputDataStream::Open(path));
    reader.Read(root.get(), dataSet);

    // The toolkit gives every value in one encoding, whatever the file has.
    DicomReadResult result;
    result.status = DicomReadResult::Complete;
    result.encoding = DicomEncoding::ExplicitLittleEndian;
    result.everything = reader.HasEverything();
    CodedStringDataType<TransferSyntax::Enum> transferSyntax;
    if (ReadValue(dataSet, AttributeId::TransferSyntaxUID, transferSyntax))
        result.transferSyntax = transferSyntax.GetValue();
    return result;
}

// The toolkit writes in the transfer syntax that the data set names.
bool EtiamFileDataAdapter::Save(const DicomDataSet& dataSet, DicomEncoding) const {
    const DcmAcc32* const toolkit = GetDcmAcc32();
    if (!toolkit) return false;
    const NodeWriter writer(*toolkit);
    const NodeOwner root = writer.MakeDataSet();
    return writer.Write(dataSet, root.get()) &&
           toolkit->dcAccSaveDataSetAs(root.get(), GetPath().c_str(), saveOptions) == 1;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
