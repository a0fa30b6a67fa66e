#pragma once

// Puts the elements of a file into the tree of a property page, each as one line of text.

#include <string>
#include <vector>

#include "datamodel/dicomcodec/DicomTreeDump.h"
#include "shell/com/ShellInterfaces.h"

namespace Kestrin {

namespace DicomCodec = BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule;

class KestrinShellTreeView : public DicomCodec::DicomTreeDumpInterface {
  public:
    enum Image : int { SequenceImage, ElementImage, ItemImage };

    // Gives the tree its pictures. Rows go below its first row, or to the top of an empty tree.
    KestrinShellTreeView(TreeControl& tree, bool expand);
    // Expands the first row.
    ~KestrinShellTreeView() override;

    void BeginSequence(const std::string& label, const Columns& columns) override;
    void BeginItem(const std::string& label) override;
    void EndLevel() override;
    void AddElement(const std::string& label, const Columns& columns) override;

    // The last two columns are a value and what explains it; what is empty or the same twice is left out.
    static std::string FormatValues(const Columns& columns, const std::string& separator);
    // UTF-8 stays, anything else becomes escapes.
    static std::string MakeDisplayable(const std::string& text);

  private:
    // After the last child of the innermost open row.
    TreeItem& InsertItem(const std::string& text, Image image);

    TreeControl& m_tree;
    // The outermost first. Only the innermost gets children, so none of them moves.
    std::vector<TreeItem*> m_openItems;
    bool m_expand;
};

// Of a file that cannot be read to its end, the tree has the elements before the fault.
void FillDataSetTree(TreeControl& tree, const std::string& path);

}  // namespace Kestrin
