#pragma once

// What stands behind the node handles: a view of one data set or element, made when somebody first asks for
// it and kept by the node above it.

#include <cstddef>
#include <map>
#include <memory>
#include <vector>

#include "datamodel/dicomcodec/DicomDataSet.h"
#include "datamodel/toolkit/dcmacc32/DcmAcc32.h"

struct DcmNode {
    using DicomDataSet = BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule::DicomDataSet;
    using Element = BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule::DicomDataSetElement;

    DcmNode() = default;
    DcmNode(const DcmNode&) = delete;
    DcmNode& operator=(const DcmNode&) = delete;

    bool IsSequence() const { return element && element->IsSequence(); }

    // Null for null.
    DcmNode* GetElementNode(Element* child);
    // Null beyond the last item.
    DcmNode* GetItemNode(std::size_t index);

    DcmNode* parent = nullptr;
    DicomDataSet* dataSet = nullptr;  // of a data set or item
    Element* element = nullptr;       // of everything else
    std::size_t itemIndex = 0;

    // The data set of a node that is in no other one.
    DicomDataSet ownDataSet;
    std::map<const void*, std::unique_ptr<DcmNode>> children;
    // Compressed frames that were set one by one
    std::shared_ptr<BrelmontDental::DataModule::MemoryDataStream> frames;
    // Elements that were taken out of the data set, for handles that outlive them.
    std::vector<std::unique_ptr<Element>> removed;
};
