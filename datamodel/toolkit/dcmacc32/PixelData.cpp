// The functions for pixel data. A compressed value begins with its offset table, so that frame 0 is
// fragment 1.

#include <exception>
#include <string>
#include <utility>
#include <vector>

#include "datamodel/dicomcodec/PixelDataAccess.h"
#include "datamodel/toolkit/dcmacc32/Exports.h"
#include "datamodel/toolkit/dcmacc32/NodeTree.h"

using namespace BrelmontDental::DataModule;
using namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule;

namespace {

DicomFragment AppendFrame(MemoryDataStream& stream, std::string bytes) {
    if (bytes.size() % 2 == 1) bytes += '\0';
    const auto size = static_cast<std::uint32_t>(bytes.size());
    return {stream.Append(std::move(bytes)), size};
}

// The frames of a node that is about to get another one. What its file has of them comes into memory.
bool LoadFrames(DcmNode& node, std::vector<DicomFragment>& fragments) {
    fragments = node.element->GetFragments();
    if (node.frames) return true;
    auto frames = std::make_shared<MemoryDataStream>();
    for (DicomFragment& fragment : fragments) {
        std::string bytes(fragment.length, '\0');
        if (!node.element->GetStream()->ReadExactly(fragment.offset, bytes.data(), bytes.size()))
            return false;
        fragment = AppendFrame(*frames, std::move(bytes));
    }
    node.frames = std::move(frames);
    return true;
}

}  // namespace

int dcAccIsEncodedPixelData(const DcmNode* node) {
    return node && node->element && node->element->IsEncapsulated();
}

int dcAccGetPixelData(const DcmNode* node, int frame, std::uint32_t frameSize, void* buffer) {
    if (!node || !node->element || frame < 0 || !buffer) return 0;
    return node->element->ReadBytes(std::uint64_t{frameSize} * static_cast<unsigned>(frame), buffer,
                                    frameSize) == frameSize;
}

int dcAccGetEncodedPixelInfo(const DcmNode* node, int frame, std::uint32_t* size, std::uint64_t* offset) {
    if (!dcAccIsEncodedPixelData(node) || node->frames || frame < 0 || !size || !offset) return 0;
    const std::vector<DicomFragment>& fragments = node->element->GetFragments();
    const std::size_t count = GetNumberOfFrames(*node->parent->dataSet);
    if (fragments.size() != count + 1 || static_cast<std::size_t>(frame) >= count) return 0;
    const DicomFragment& fragment = fragments[static_cast<std::size_t>(frame) + 1];
    *size = fragment.length;
    *offset = fragment.offset;
    return 1;
}

DcmNode* dcAccInsertEncodedPixelDataNode(DcmNode* parent, int frameCount) {
    if (!parent || !parent->dataSet || frameCount < 1 || parent->dataSet->Find(Tag::PixelData))
        return nullptr;
    try {
        auto frames = std::make_shared<MemoryDataStream>();
        auto element = std::make_unique<DicomDataSetElement>(Tag::PixelData, ValueRepresentation::OB);
        element->SetFragments(frames, std::vector<DicomFragment>(static_cast<std::size_t>(frameCount) + 1));
        DcmNode* const node = parent->GetElementNode(element.get());
        node->frames = std::move(frames);
        parent->dataSet->Insert(std::move(element));
        return node;
    } catch (const std::exception&) {
        return nullptr;
    }
}

int dcAccSetEncodedPixelData(DcmNode* node, int frame, std::uint32_t size, const void* bytes) {
    if (!dcAccIsEncodedPixelData(node) || frame < 0 || !bytes) return 0;
    const std::size_t place = static_cast<std::size_t>(frame) + 1;
    try {
        std::vector<DicomFragment> fragments;
        if (!LoadFrames(*node, fragments) || place >= fragments.size()) return 0;
        // Places in an offset table would no longer hold.
        fragments.front().length = 0;
        fragments[place] = AppendFrame(*node->frames, std::string(static_cast<const char*>(bytes), size));
        node->element->SetFragments(node->frames, std::move(fragments));
        return 1;
    } catch (const std::exception&) {
        return 0;
    }
}
