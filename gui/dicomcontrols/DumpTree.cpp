#include "gui/dicomcontrols/DumpTree.h"

#include <wx/clipbrd.h>
#include <wx/dataobj.h>
#include <wx/intl.h>
#include <wx/listbase.h>
#include <wx/menu.h>
#include <wx/utils.h>

#include <algorithm>
#include <functional>
#include <unordered_map>

#include "datamodel/dicomcodec/DicomElementText.h"
#include "datamodel/dicomcodec/DicomTreeDump.h"
#include "datamodel/factory/AdapterFactory.h"
#include "gui/controls/WxText.h"
#include "gui/dicomcontrols/RowIcons.h"
#include "gui/dicomcontrols/TextFit.h"
#include "gui/dicomcontrols/TreeEnumerator.h"
#include "gui/dicomcontrols/TreeListHeader.h"

namespace DicomControls {
namespace {

namespace Adapters = BrelmontDental::DataModule::DataAdapterModule;
namespace Codec = Adapters::DicomCodecModule;
using DumpTree = wxPatientDataSetDumpTreeListCtrl;

constexpr struct {
    const char* title;
    int width;
    int alignment;
} dumpColumns[] = {
    {wxTRANSLATE("Tags"), 130, wxALIGN_LEFT},   //
    {wxTRANSLATE("VR"), 30, wxALIGN_RIGHT},     //
    {wxTRANSLATE("Size"), 60, wxALIGN_RIGHT},   //
    {wxTRANSLATE("Name"), 175, wxALIGN_LEFT},   //
    {wxTRANSLATE("Value"), 175, wxALIGN_LEFT},  //
    {wxTRANSLATE("Details"), 175, wxALIGN_LEFT},
};

// Endless nesting must not push the values out of the window.
constexpr int widestColumnOfDamagedFile = 300;

wxString ToDisplayText(const std::string& text) {
    const wxString converted = BrelmontDental::DataModule::IsValidUtf8(text)
                                   ? wxString::FromUTF8(text.data(), text.size())
                                   : wxString();
    return converted.empty() ? wxString::FromUTF8(Codec::ToHexEscapes(text)) : converted;
}

// Puts the rows of a walk into an empty tree, and expands them when it goes.
class wxTreeListCtrlInterface : public Codec::DicomTreeDumpInterface {
  public:
    explicit wxTreeListCtrlInterface(wxTreeListCtrl& control) : m_control(control) {}
    ~wxTreeListCtrlInterface() override { m_control.ExpandAll(m_control.GetRootItem()); }

    void BeginSequence(const std::string& label, const Columns& columns) override {
        m_current = AddRow(label, DumpTree::SequenceImage, columns);
    }
    void BeginItem(const std::string& label) override { m_current = AddRow(label, DumpTree::ItemImage, {}); }
    void EndLevel() override { m_current = m_control.GetItemParent(m_current); }
    void AddElement(const std::string& label, const Columns& columns) override {
        AddRow(label, DumpTree::ElementImage, columns);
    }

  private:
    wxTreeItemId AddRow(const std::string& label, int image, const Columns& columns) {
        const wxString text = ToDisplayText(label);
        const wxTreeItemId row =
            m_current ? m_control.AppendItem(m_current, text, image) : m_control.AddRoot(text, image);
        m_control.SetItemData(row, std::make_unique<wxMyTreeItemData>(m_control.GetCount()));
        for (std::size_t i = 0; i < columns.size(); ++i) {
            const int column = static_cast<int>(i) + 1;
            const bool repeatsValue = column == DumpTree::DetailsColumn && columns[i] == columns[i - 1];
            if (!repeatsValue) m_control.SetItemText(row, column, ToDisplayText(columns[i]));
        }
        return row;
    }

    wxTreeListCtrl& m_control;
    wxTreeItemId m_current;
};

// Finds the width that a column needs. Having each text of a large file measured would take many seconds, so
// the widths of their characters are added up, and only the texts that come out widest are measured.
class AutosizeCallback : public wxTreeListCtrlEnumerator::Callback {
  public:
    AutosizeCallback(const wxTreeListCtrl& control, int column) : m_control(control), m_column(column) {}

    bool OnItem(const wxTreeItemId& item) override {
        const wxFont font = m_control.GetItemFont(item);
        if (font != m_font) m_characterWidths.clear();
        m_font = font;
        int width = m_control.GetCellPadding(item, m_column);
        for (const wxUniChar character : GetText(item)) {
            const auto [entry, isNew] = m_characterWidths.try_emplace(character.GetValue());
            if (isNew) entry->second = Measure(wxString(character), font);
            width += entry->second;
        }
        m_estimates.push_back({width, item});
        return true;
    }

    int GetWidth() {
        constexpr std::size_t measuredTexts = 64;
        const auto end = m_estimates.begin() + std::min(measuredTexts, m_estimates.size());
        std::ranges::partial_sort(m_estimates, end, std::greater(), &Estimate::width);
        int width = 0;
        for (auto estimate = m_estimates.begin(); estimate != end; ++estimate) {
            const wxTreeItemId& item = estimate->item;
            width = std::max(width, m_control.GetCellPadding(item, m_column) +
                                        Measure(GetText(item), m_control.GetItemFont(item)));
        }
        return width;
    }

  private:
    struct Estimate {
        int width;
        wxTreeItemId item;
    };

    wxString GetText(const wxTreeItemId& item) const {
        return ToSingleLine(m_control.GetItemText(item, m_column).Left(longestDrawnText));
    }
    int Measure(const wxString& text, const wxFont& font) const {
        int width = 0;
        m_control.GetTextExtent(text, &width, nullptr, nullptr, nullptr, &font);
        return width;
    }

    const wxTreeListCtrl& m_control;
    int m_column;
    wxFont m_font;
    std::unordered_map<wxUint32, int> m_characterWidths;
    std::vector<Estimate> m_estimates;
};

int GetNeededWidth(const wxTreeListCtrl& tree, int column) {
    AutosizeCallback callback(tree, column);
    wxTreeListCtrlEnumerator::Enumerate(tree, callback);
    // In a file without sequences the root has the widest label.
    if (tree.GetRootItem()) callback.OnItem(tree.GetRootItem());
    return std::max({tree.GetTextExtent(tree.GetColumnText(column)).x + 10,
                     tree.GetHeaderWindow()->GetColumnTitleWidth(column), callback.GetWidth()});
}

// (0010,0010) becomes [0010,0010].
wxString BracketTags(const wxString& text) {
    constexpr std::wstring_view pattern = L"(xxxx,xxxx)";
    const auto fits = [](wchar_t wanted, wchar_t c) {
        return wanted == L'x' ? wxIsxdigit(c) != 0 : c == wanted;
    };
    std::wstring result = text.ToStdWstring();
    for (auto tag = result.begin(); result.end() - tag >= std::ssize(pattern); ++tag) {
        if (!std::equal(pattern.begin(), pattern.end(), tag, fits)) continue;
        tag[0] = L'[';
        tag[pattern.size() - 1] = L']';
    }
    return result;
}

}  // namespace

DumpTree::wxPatientDataSetDumpTreeListCtrl(wxWindow* parent, wxWindowID id, const wxPoint& position,
                                           const wxSize& size, long style)
    : wxTreeListCtrl(parent, id, position, size,
                     style | wxTR_HAS_BUTTONS | wxTR_LINES_AT_ROOT | wxTR_MULTIPLE),
      m_images(RowIcons::size, RowIcons::size) {
    for (const char* const* icon : {RowIcons::greenArrow, RowIcons::page, RowIcons::star})
        m_images.Add(wxBitmap(icon), RowIcons::GetMaskColour());
    SetImageList(&m_images);
    for (const auto& [title, width, alignment] : dumpColumns)
        AddColumn({.text = wxGetTranslation(title), .width = FromDIP(width), .alignment = alignment});

    Bind(wxEVT_LIST_COL_CLICK, [this](wxListEvent& event) {
        const wxBusyCursor busy;
        AutosizeColumn(event.GetColumn());
    });
    Bind(wxEVT_TREE_ITEM_RIGHT_CLICK, &DumpTree::OnItemRightClick, this);
}

bool DumpTree::DumpFile(const wxString& path) {
    DeleteRoot();
    // The handler closes the root before the rows are expanded.
    wxTreeListCtrlInterface rows(*this);
    Codec::DicomTreeDumpDataAdapterCallbackHandler handler(rows, _("Dicom Data Set").utf8_string());
    const auto adapter =
        Adapters::CreateDataAdapter(Adapters::DataAdapterType::VornexFile, ToPathBytes(path));
    if (adapter && adapter->Traverse(handler)) {
        AutosizeColumns();
        return true;
    }
    // The columns keep their widths, unless that cuts tags or numbers, which say nothing in part.
    for (const int column : {TagColumn, VrColumn, SizeColumn}) {
        const int needed = std::min(GetNeededWidth(*this, column), FromDIP(widestColumnOfDamagedFile));
        SetColumnWidth(column, std::max(GetColumnWidth(column), needed));
    }
    return false;
}

void DumpTree::AutosizeColumn(int column) {
    if (column >= 0 && column < GetColumnCount()) SetColumnWidth(column, GetNeededWidth(*this, column));
}

void DumpTree::AutosizeColumns() {
    for (int column = 0; column < GetColumnCount(); ++column) AutosizeColumn(column);
}

void DumpTree::OnItemRightClick(wxTreeEvent& event) {
    if (!event.GetItem()) return;
    wxMenu menu;
    const wxMenuItem* const copy = menu.Append(wxID_ANY, "Copy tag(s) to clipboard");
    menu.Bind(
        wxEVT_MENU, [this](wxCommandEvent&) { CopyTagsToClipboard(); }, copy->GetId());
    PopupMenu(&menu);
}

wxString DumpTree::GetSelectionText() const {
    wxString text;
    for (const wxTreeItemId& row : GetSelections()) {
        if (!text.empty()) text += '\n';
        text.Append(' ', 2 * GetItemLevel(row));
        for (int column = 0; column < GetColumnCount(); ++column) {
            if (column > 0) text += '\t';
            // A text on the clipboard ends at a NUL, which would cost all rows after this one.
            text += GetItemText(row, column).BeforeFirst(L'\0');
        }
    }
    return BracketTags(text);
}

void DumpTree::CopyTagsToClipboard() {
    const wxString text = GetSelectionText();
    if (text.empty()) return;
    const wxClipboardLocker lock;
    if (!lock) return;
    wxTheClipboard->SetData(new wxTextDataObject(text));
    wxTheClipboard->Flush();
}

}  // namespace DicomControls
