#include "apps/editor/FieldControls.h"

#include <glib-object.h>
#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/combobox.h>
#include <wx/sizer.h>

#include "apps/editor/DateTimeDialog.h"
#include "apps/editor/PersonNameDialog.h"
#include "datamodel/values/PersonNameText.h"
#include "gui/controls/WxText.h"

namespace Editor {

using namespace DataModule;

namespace {

constexpr int editorWidth = 80;
constexpr int multiLineHeight = 60;
constexpr int comboWidth = 100;
constexpr int digitsPerLine = 34;

void SetLeastSize(wxTextCtrl* text) {
    // A line is lower than the theme would have it, so that a panel fits a small screen.
    text->SetMinSize(text->IsMultiLine() ? text->FromDIP(wxSize(editorWidth, multiLineHeight))
                                         : text->GetSizeFromTextSize(text->FromDIP(editorWidth)));
}

wxTextCtrl* NewTextThatFits(wxWindow* parent, const wxString& sample) {
    wxTextCtrl* const text = NewReadOnlyText(parent);
    text->SetMinSize(text->GetSizeFromText(sample));
    return text;
}

std::string GetDisplayText(const PersonNameDataType& name) {
    std::vector<std::string> parts;
    for (int i = PersonNameComponent::FamilyName; i <= PersonNameComponent::NameSuffix; ++i)
        parts.push_back(PersonNameFirstComponentText(name, static_cast<PersonNameComponent::Enum>(i)));
    std::erase(parts, "");
    return Join(parts, " ");
}

}  // namespace

wxTextCtrl* NewReadOnlyText(wxWindow* parent, wxWindowID id, long style) {
    auto* const text = new FilteredTextCtrl(parent, id, TextFilter::None, style | wxTE_READONLY);
    SetLeastSize(text);
    return text;
}

void MakeRoomFor(wxTextCtrl& field, const wxString& sample) {
    const int width = field.GetTextExtent(wxString('0', digitsPerLine)).x;
    const int lines = 1 + field.GetTextExtent(sample).x / width;
    field.SetMinSize(wxSize(width, lines * field.GetCharHeight()) + field.FromDIP(wxSize(20, 12)));
}

FieldCtrl::FieldCtrl(wxWindow* parent, wxWindowID id, bool isMultiLine)
    : wxPanel(parent, id), m_check(new wxCheckBox(this, wxID_ANY, {})) {
    SetSizer(new wxBoxSizer(wxHORIZONTAL));
    GetSizer()->Add(m_check, 0, wxALL | (isMultiLine ? wxALIGN_TOP : wxALIGN_CENTRE_VERTICAL), FromDIP(2));
    m_check->Bind(wxEVT_CHECKBOX, [this](wxCommandEvent&) {
        if (!IsFieldChecked()) ShowLoadedValue();
    });
}

bool FieldCtrl::IsFieldChecked() const { return m_check->IsChecked(); }

void FieldCtrl::Tick() { m_check->SetValue(true); }

void FieldCtrl::AddEditor(wxWindow* editor, int proportion) {
    GetSizer()->Add(editor, wxSizerFlags(proportion).Expand().Border(wxLEFT, FromDIP(2)));
    // GTK complains about a box that is laid out in the few pixels of a new panel.
    Fit();
}

void FieldCtrl::AddButton(std::function<void()> onButton) {
    auto* const button = new wxButton(this, wxID_ANY, "...", wxDefaultPosition, wxDefaultSize, wxBU_EXACTFIT);
    button->Bind(wxEVT_BUTTON, [onButton](wxCommandEvent&) { onButton(); });
    AddEditor(button, 0);
}

MordalTextCtrl::MordalTextCtrl(wxWindow* parent, wxWindowID id, TextFilter filter, long style)
    : FieldCtrl(parent, id, style & wxTE_MULTILINE),
      m_text(new FilteredTextCtrl(this, wxID_ANY, filter, style)) {
    SetLeastSize(m_text);
    m_text->Bind(wxEVT_TEXT, [this](wxCommandEvent& event) {
        event.Skip();
        Tick();
    });
    AddEditor(m_text);
}

void MordalTextCtrl::SetValue(const WStringDataType& value) {
    m_loaded = value;
    ShowLoadedValue();
    m_loadedText = m_text->GetValue();
}

void MordalTextCtrl::SetValueAndTick(const WStringDataType& value) {
    m_text->ChangeValue(ToWxString(value.GetText()));
    Tick();
}

WStringDataType MordalTextCtrl::GetValue() const {
    if (!m_loaded.IsEmpty() && m_text->GetValue() == m_loadedText) return m_loaded;
    return WStringDataType(m_text->GetFilteredValue().utf8_string());
}

void MordalTextCtrl::ShowLoadedValue() { m_text->ChangeValue(ToWxString(m_loaded.GetText())); }

MordalPersonNameCtrl::MordalPersonNameCtrl(wxWindow* parent, wxWindowID id)
    : FieldCtrl(parent, id), m_text(NewReadOnlyText(this)) {
    AddEditor(m_text);
    AddButton([this] { OnButton(); });
}

void MordalPersonNameCtrl::SetValue(const PersonNameDataType& name) {
    m_loaded = name;
    ShowLoadedValue();
}

void MordalPersonNameCtrl::ShowValue(const PersonNameDataType& name) {
    m_current = name;
    m_text->ChangeValue(ToWxString(GetDisplayText(name)));
}

void MordalPersonNameCtrl::OnButton() {
    MordalPersonNameDialog dialog(this);
    dialog.SetValue(m_current);
    if (dialog.ShowModal() != wxID_OK) return;
    ShowValue(dialog.GetValue());
    Tick();
}

MordalDateCtrl::MordalDateCtrl(wxWindow* parent, wxWindowID id, bool withTime)
    : FieldCtrl(parent, id),
      m_date(NewTextThatFits(this, "0000-00-00")),
      m_time(withTime ? NewTextThatFits(this, "00:00:00") : nullptr) {
    AddEditor(m_date, 0);
    if (m_time) AddEditor(m_time, 0);
    AddButton([this] { OnButton(); });
}

void MordalDateCtrl::SetValue(const DateTimeDataType& value) {
    m_loaded = value;
    ShowLoadedValue();
}

void MordalDateCtrl::ShowValue(const DateTimeDataType& value) {
    m_current = value;
    m_date->ChangeValue(ToWxString(value.HasDate() ? value.FormatValue("%Y-%m-%d") : ""));
    if (m_time) m_time->ChangeValue(ToWxString(value.HasTime() ? value.FormatValue("%H:%M:%S") : ""));
}

void MordalDateCtrl::OnButton() {
    MordalDateTimeDialog dialog(this, !m_time);
    dialog.SetValue(m_current);
    if (dialog.ShowModal() != wxID_OK) return;
    ShowValue(dialog.GetValue());
    Tick();
}

MordalComboBox::MordalComboBox(wxWindow* parent, wxWindowID id, const CodeList& terms)
    : FieldCtrl(parent, id),
      m_combo(new wxComboBox(this, wxID_ANY, {}, wxDefaultPosition, FromDIP(wxSize(comboWidth, -1)), 0,
                             nullptr, wxCB_READONLY | wxCB_DROPDOWN | wxCB_SORT)) {
    for (int term = 0; terms.Contains(term); ++term)
        m_combo->Append(ToWxString(FormatCodedValue(terms.ToCode(term, {}), terms.ToDescription(term))),
                        wxUIntToPtr(term));
    m_combo->Bind(wxEVT_COMBOBOX, [this](wxCommandEvent&) { Tick(); });
    // Scrolling the panel past the list must not change the value. The toolkit tells of the wheel over the
    // text, but not over the arrow; both come by here.
    const auto swallow = +[](gpointer, gpointer, gpointer) -> gboolean { return TRUE; };
    g_signal_connect(m_combo->GetHandle(), "scroll-event", G_CALLBACK(swallow), nullptr);
    AddEditor(m_combo);
}

void MordalComboBox::SetLoadedTerm(int term) {
    m_loadedTerm = term;
    ShowLoadedValue();
}

int MordalComboBox::GetTerm() const {
    const int item = m_combo->GetSelection();
    return item == wxNOT_FOUND ? 0 : GetTermAt(static_cast<unsigned int>(item));
}

int MordalComboBox::GetTermAt(unsigned int item) const {
    return static_cast<int>(wxPtrToUInt(m_combo->GetClientData(item)));
}

void MordalComboBox::ShowLoadedValue() {
    int selection = wxNOT_FOUND;
    for (unsigned int item = 0; item < m_combo->GetCount(); ++item)
        if (GetTermAt(item) == m_loadedTerm) selection = static_cast<int>(item);
    m_combo->SetSelection(selection);
}

}  // namespace Editor
