#pragma once

// Every element of a DICOM file as a row of a tree with columns. The handler makes the rows during a walk,
// and a DicomTreeDumpInterface puts them wherever they are shown:
//
//     class Tree : public DicomTreeDumpInterface { ... };
//     Tree tree;
//     DicomTreeDumpDataAdapterCallbackHandler handler(tree, "Dicom Data Set");
//     const bool complete = adapter.Traverse(handler);
//
// All texts are UTF-8.

#include <string>
#include <vector>

#include "datamodel/adapters/DataAdapter.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// Rows come depth first. One that begins something is the parent of all that follow until its end. Overriding
// the pure functions is enough.
class DicomTreeDumpInterface {
  public:
    using Columns = std::vector<std::string>;

    virtual ~DicomTreeDumpInterface() = default;

    virtual void BeginDataSet(const std::string& label) { BeginSequence(label, {}); }
    virtual void EndDataSet() { EndLevel(); }
    virtual void BeginSequence(const std::string& label, const Columns& columns) = 0;
    virtual void BeginItem(const std::string& label) { BeginSequence(label, {}); }
    virtual void EndItem() { EndLevel(); }
    virtual void EndLevel() = 0;
    virtual void AddElement(const std::string& label, const Columns& columns) = 0;
};

// Labels the rows of elements with their tags: "(0010,0010) ". The columns are value representation, length,
// name, value, and what explains the value.
class DicomTreeDumpDataAdapterCallbackHandler : public DataAdapter::CallbackHandler {
  public:
    // The title is the label of the row around all others, which lasts as long as this object.
    DicomTreeDumpDataAdapterCallbackHandler(DicomTreeDumpInterface& tree, const std::string& title);
    ~DicomTreeDumpDataAdapterCallbackHandler() override;

    int OnElement(DicomDataElement& element) override;

  private:
    DicomTreeDumpInterface& m_tree;
    // Items so far in each open sequence
    std::vector<int> m_itemCounts;
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
