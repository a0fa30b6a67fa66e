// The functions for data sets and their nodes.

#include "datamodel/toolkit/dcmacc32/NodeTree.h"

#include <algorithm>
#include <exception>
#include <string>
#include <utility>

#include "datamodel/dicomcodec/DicomStreamReader.h"
#include "datamodel/dicomcodec/DicomStreamWriter.h"
#include "datamodel/dicomcodec/ElementEncoding.h"
#include "datamodel/toolkit/dcmacc32/EvenValues.h"
#include "datamodel/toolkit/dcmacc32/Exports.h"
#include "datamodel/toolkit/dcmacc32/ToolkitValueRepresentation.h"
#include "datamodel/values/TextUtils.h"

using namespace BrelmontDental::DataModule;
using namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule;

namespace {

using Element = DicomDataSetElement;

std::uint32_t GetTag(int group, int element) {
    return MakeTag(static_cast<std::uint16_t>(group), static_cast<std::uint16_t>(element));
}

}  // namespace

DcmNode* DcmNode::GetElementNode(Element* child) {
    if (!child) return nullptr;
    std::unique_ptr<DcmNode>& node = children[child];
    if (!node) {
        node = std::make_unique<DcmNode>();
        node->parent = this;
        node->element = child;
    }
    return node.get();
}

DcmNode* DcmNode::GetItemNode(std::size_t index) {
    DicomDataSet* const item = element ? element->GetItem(index) : nullptr;
    if (!item) return nullptr;
    std::unique_ptr<DcmNode>& node = children[item];
    if (!node) {
        node = std::make_unique<DcmNode>();
        node->parent = this;
        node->dataSet = item;
        node->itemIndex = index;
    }
    return node.get();
}

int dcIsDicomFile(const char* path) { return path && CheckDicomFile(path, false); }

DcmNode* dcAccAllocateDataSetNode() {
    auto node = std::make_unique<DcmNode>();
    node->dataSet = &node->ownDataSet;
    return node.release();
}

DcmNode* dcAccOpenDataSetFile(const char* path, int) {
    const auto stream = path ? FileInputDataStream::Open(path) : nullptr;
    if (!stream) return nullptr;
    std::unique_ptr<DcmNode> root(dcAccAllocateDataSetNode());
    const DicomReadResult result = ReadDicomDataSet(stream, root->ownDataSet);
    // Whoever saves the tree again would lose what is not in it.
    return result.status == DicomReadResult::Complete && result.everything ? root.release() : nullptr;
}

void dcAccCloseDataSet(DcmNode* root) { delete root; }

int dcAccSaveDataSetAs(DcmNode* root, const char* path, int) {
    if (!root || !root->dataSet || !path) return 0;
    try {
        return MakeValuesEven(*root->dataSet) &&
               SaveDicomFile(path, *root->dataSet, GetEncoding(GetNamedSyntax(*root->dataSet)));
    } catch (const std::exception&) {
        return 0;
    }
}

int dcAccGetValueRep(const DcmNode* node) {
    return ToToolkitNumber(node && node->element ? node->element->GetVr() : ValueRepresentation::Unknown);
}

int dcAccSetValueRep(DcmNode* node, int valueRepresentation) {
    const ValueRepresentation vr = FromToolkitNumber(valueRepresentation);
    if (!node || !node->element || !node->parent || !node->parent->dataSet) return 0;
    const bool toSequence = vr == ValueRepresentation::SQ;
    if (toSequence == node->IsSequence()) {
        node->element->SetVr(vr);
        return 1;
    }
    DcmNode& parent = *node->parent;
    auto changed = std::make_unique<Element>(node->element->GetTag(), vr,
                                             toSequence ? Element::Form::Sequence : Element::Form::Value);
    std::unique_ptr<DcmNode> handle = std::move(parent.children[node->element]);
    parent.children.erase(node->element);
    parent.removed.push_back(parent.dataSet->Take(changed->GetTag()));
    node->element = changed.get();
    parent.children[node->element] = std::move(handle);
    return parent.dataSet->Insert(std::move(changed));
}

int dcAccGetGroup(const DcmNode* node) {
    return node && node->element ? TagGroup(node->element->GetTag()) : 0;
}

int dcAccGetElement(const DcmNode* node) {
    return node && node->element ? TagElement(node->element->GetTag()) : 0;
}

std::uint32_t dcAccGetLength(const DcmNode* node) {
    return node && node->element ? node->element->GetLength() : 0;
}

DcmNode* dcAccGetFirst(DcmNode* node) {
    if (!node) return nullptr;
    if (!node->dataSet) return node->GetItemNode(0);
    return node->dataSet->IsEmpty() ? nullptr
                                    : node->GetElementNode(node->dataSet->GetElements().front().get());
}

DcmNode* dcAccGetNext(DcmNode* node) {
    if (!node || !node->parent) return nullptr;
    if (!node->element) return node->parent->GetItemNode(node->itemIndex + 1);
    const auto& elements = node->parent->dataSet->GetElements();
    const auto next = std::upper_bound(
        elements.begin(), elements.end(), node->element->GetTag(),
        [](std::uint32_t tag, const auto& element) { return ComesBefore(tag, element->GetTag()); });
    return next == elements.end() ? nullptr : node->parent->GetElementNode(next->get());
}

DcmNode* dcAccFindNodeWithGroupElement(DcmNode* parent, int group, int element) {
    if (!parent || !parent->dataSet) return nullptr;
    return parent->GetElementNode(parent->dataSet->Find(GetTag(group, element)));
}

DcmNode* dcAccInsertNodeWithGroupElement(DcmNode* parent, int group, int element, int, int) {
    if (!parent || !parent->dataSet) return nullptr;
    const std::uint32_t tag = GetTag(group, element);
    const bool inserted = parent->dataSet->Insert(std::make_unique<Element>(tag, ValueRepresentation::UN));
    return inserted ? parent->GetElementNode(parent->dataSet->Find(tag)) : nullptr;
}

int dcAccRemoveNode(DcmNode* parent, DcmNode* element) {
    if (!parent || !parent->dataSet || !element || !element->element || element->parent != parent) return 0;
    const std::uint32_t tag = element->element->GetTag();
    if (parent->dataSet->Find(tag) != element->element) return 0;
    parent->removed.push_back(parent->dataSet->Take(tag));
    return 1;
}

int dcAccSeqAddTail(DcmNode* sequence, DcmNode* item) {
    if (!sequence || !sequence->IsSequence() || !item || item->dataSet != &item->ownDataSet) return 0;
    for (const DcmNode* node = sequence; node; node = node->parent)
        if (node == item) return 0;
    DicomDataSet& place = sequence->element->AddItem();
    place = std::move(item->ownDataSet);
    item->dataSet = &place;
    item->parent = sequence;
    item->itemIndex = sequence->element->GetItemCount() - 1;
    sequence->children[&place].reset(item);
    return 1;
}

int dcAccGetValue(const DcmNode* node, void* buffer, std::uint32_t size) {
    if (!node || !node->element || !buffer) return 0;
    const std::uint32_t count = std::min(size, node->element->GetLength());
    return node->element->ReadBytes(0, buffer, count) == count;
}

int dcAccSetValue(DcmNode* node, const void* bytes, std::uint32_t size) {
    if (!node || !node->element || node->IsSequence() || (!bytes && size != 0)) return 0;
    try {
        node->element->SetBytes(std::string(static_cast<const char*>(bytes), size));
        return 1;
    } catch (const std::exception&) {
        return 0;
    }
}
