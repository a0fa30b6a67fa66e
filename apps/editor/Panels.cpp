#include "apps/editor/Panels.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/intl.h>
#include <wx/settings.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include <cmath>

#include "apps/editor/FieldControls.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/dictionary/AttributeIds.h"
#include "gui/controls/WxText.h"

namespace Editor {

using namespace DataModule;

namespace {

constexpr int mostBitsStored = 32;
constexpr std::size_t longestUid = 64;
// For a field that is as high as its text.
constexpr long wrapped = wxTE_MULTILINE | wxTE_NO_VSCROLL;

// A UID or a number that the file lacks has a default, which nobody must take for the file's own.
template <typename Value>
WStringDataType ToText(const Value& value) {
    return value.IsEmpty() ? WStringDataType() : WStringDataType(DecodeUndeclaredText(value.ToString()));
}

// Members are of the type of their control, but for UIDs and numbers, which are edited as texts.
template <typename Ctrl, typename Value>
concept EditsAsIs = requires(Ctrl ctrl, Value value) {
    ctrl.SetValue(value);
};

template <typename Ctrl, typename Value>
void LoadField(Ctrl& ctrl, const Value& value) {
    if constexpr (EditsAsIs<Ctrl, Value>)
        ctrl.SetValue(value);
    else
        ctrl.SetValue(ToText(value));
}

template <typename Ctrl, typename Value>
void StoreField(const Ctrl& ctrl, Value& value) {
    if constexpr (EditsAsIs<Ctrl, Value>)
        value = ctrl.GetValue();
    else
        ParseItem(value, ctrl.GetValue().GetText());
}

void ShowWhole(wxTextCtrl& field, const std::string& text) {
    field.ChangeValue(ToWxString(text));
    MakeRoomFor(field, field.GetValue());
}

}  // namespace

MordalPanel::MordalPanel(wxWindow* parent)
    : wxScrolledWindow(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                       wxScrolledWindowStyle | wxTAB_TRAVERSAL | wxBORDER_NONE) {
    // GTK does not always paint the ground of the tab that is shown first.
    SetOwnBackgroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_WINDOW));
    SetScrollRate(FromDIP(10), FromDIP(10));
    SetSizer(new wxBoxSizer(wxVERTICAL));
}

template <typename Row>
FieldPanel<Row>::FieldPanel(wxWindow* parent)
    : MordalPanel(parent), m_grid(new wxFlexGridSizer(2, FromDIP(wxSize(5, 6)))) {
    m_grid->AddGrowableCol(1);
    GetSizer()->Add(m_grid, wxSizerFlags(1).Expand().Border(wxALL, FromDIP(10)));
}

template <typename Row>
void FieldPanel<Row>::AddRow(const wxString& label, wxWindow* window, bool isMultiLine) {
    m_grid->Add(new wxStaticText(this, wxID_ANY, label),
                isMultiLine ? wxSizerFlags().Border(wxTOP, FromDIP(4)) : wxSizerFlags().CentreVertical());
    m_grid->Add(window, wxSizerFlags().Expand());
}

template <typename Row>
void FieldPanel<Row>::AddSpacerRow() {
    m_grid->AddSpacer(FromDIP(5));
    m_grid->AddSpacer(FromDIP(5));
}

template <typename Row>
template <typename Ctrl, typename Value>
Ctrl* FieldPanel<Row>::AddField(const wxString& label, Ctrl* ctrl, Value Row::*member, bool isMultiLine) {
    AddRow(label, ctrl, isMultiLine);
    m_fields.push_back({[=](const Row& row) { LoadField(*ctrl, row.*member); },
                        [=](Row& row) {
                            if (ctrl->IsFieldChecked()) StoreField(*ctrl, row.*member);
                        }});
    return ctrl;
}

template <typename Row>
void FieldPanel<Row>::AddText(const wxString& label, wxWindowID id, WStringDataType Row::*member) {
    AddField(label, new MordalTextCtrl(this, id), member);
}

// The lines are for reading a long text: the attribute itself has only one.
template <typename Row>
void FieldPanel<Row>::AddDescription(wxWindowID id, WStringDataType Row::*member) {
    AddField(_("Description:"), new MordalTextCtrl(this, id, TextFilter::SingleValue, wxTE_MULTILINE), member,
             true);
}

template <typename Row>
template <typename Value>
void FieldPanel<Row>::AddUid(const wxString& label, wxWindowID id, Value Row::*member, int uidKind,
                             long style) {
    auto* const field =
        AddField(label, new MordalTextCtrl(this, id, TextFilter::SingleValue, style | wrapped), member, true);
    field->MakeRoomFor(wxString('0', longestUid));
    auto* const button = new wxButton(this, id + 1, _("Generate"));
    button->Bind(wxEVT_BUTTON,
                 [=](wxCommandEvent&) { field->SetValueAndTick(WStringDataType(GenerateUID(uidKind))); });
    m_grid->AddSpacer(0);
    m_grid->Add(button, wxSizerFlags().Right());
}

template <typename Row>
bool FieldPanel<Row>::LoadFields(const Row* row) {
    if (!row) return false;
    for (const Field& field : m_fields) field.load(*row);
    return true;
}

template <typename Row>
bool FieldPanel<Row>::StoreFields(Row* row) const {
    if (!row) return false;
    for (const Field& field : m_fields) field.store(*row);
    return true;
}

MordalPatientPanel::MordalPatientPanel(wxWindow* parent) : ParentRowPanel(parent) {
    AddText(_("Patient ID:"), 10001, &PatientDataRow::PatientID);
    AddField(_("Name:"), new MordalPersonNameCtrl(this, 10003), &PatientDataRow::PatientsName);
    AddField(_("Birth Date:"), new MordalDateCtrl(this, 10005), &PatientDataRow::PatientsBirthDate);
    AddField(_("Sex:"), new MordalSexCtrl(this, 10007), &PatientDataRow::PatientsSex);
}

MordalStudyPanel::MordalStudyPanel(wxWindow* parent) : ParentRowPanel(parent) {
    AddText(_("Study ID:"), 10009, &StudyDataRow::StudyID);
    AddText(_("Accession Number:"), 10011, &StudyDataRow::AccessionNumber);
    AddField(_("Date:"), new MordalDateTimeCtrl(this, 10013), &StudyDataRow::StudyDate);
    AddDescription(10015, &StudyDataRow::StudyDescription);
    AddSpacerRow();
    AddUid(_("Study UID:"), 10018, &StudyDataRow::StudyInstanceUID, UidKind::Study);
}

MordalSeriesPanel::MordalSeriesPanel(wxWindow* parent) : ParentRowPanel(parent) {
    AddDescription(10040, &SeriesDataRow::SeriesDescription);
    AddField(_("Modality:"), new MordalModalityCtrl(this, 10042), &SeriesDataRow::Modality);
    AddField(_("Number:"), new MordalTextCtrl(this, 10044), &SeriesDataRow::SeriesNumber);
    AddField(_("Date:"), new MordalDateTimeCtrl(this, 10046), &SeriesDataRow::SeriesDate);
    AddSpacerRow();
    AddUid(_("Series UID:"), 10048, &SeriesDataRow::SeriesInstanceUID, UidKind::Series, wxTE_READONLY);
}

MordalEquipmentPanel::MordalEquipmentPanel(wxWindow* parent) : ParentRowPanel(parent) {
    AddText(_("Manufacturer:"), 10051, &EquipmentDataRow::Manufacturer);
    AddText(_("Model Name:"), 10053, &EquipmentDataRow::ManufacturersModelName);
    AddText(_("Serial Number:"), 10055, &EquipmentDataRow::DeviceSerialNumber);
    AddSpacerRow();
    AddText(_("Institution Name:"), 10057, &EquipmentDataRow::InstitutionName);
    // A single line would show the line breaks of an address as boxes.
    AddField(_("Institution Address:"), new MordalTextCtrl(this, 10059, TextFilter::None, wxTE_MULTILINE),
             &EquipmentDataRow::InstitutionAddress, true);
    AddText(_("Department Name:"), 10061, &EquipmentDataRow::InstitutionalDepartmentName);
    AddText(_("Station Name:"), 10063, &EquipmentDataRow::StationName);
}

MordalInstancePanel::MordalInstancePanel(wxWindow* parent) : FieldPanel(parent) {
    m_comments = AddField(_("Comments:"), new MordalTextCtrl(this, 10064, TextFilter::None, wxTE_MULTILINE),
                          &ImageDataRow::ImageComments, true);
    AddSpacerRow();
    m_instanceUid = AddShownText(_("Instance UID:"), 10065);
    m_sopClass = AddShownText(_("SOP Class:"), 10066);
    m_transferSyntax = AddShownText(_("Transfer Syntax:"), 10067);
}

wxTextCtrl* MordalInstancePanel::AddShownText(const wxString& label, wxWindowID id) {
    wxTextCtrl* const text = NewReadOnlyText(this, id, wrapped);
    AddRow(label, text, true);
    return text;
}

bool MordalInstancePanel::Load(const InstanceDataRow& instance) {
    m_comments->Enable(LoadFields(dynamic_cast<const ImageDataRow*>(&instance)));
    ShowWhole(*m_instanceUid, ToText(instance.SOPInstanceUID).GetText());
    ShowWhole(*m_sopClass, instance.SOPClassUID.ToDisplayString());
    ShowWhole(*m_transferSyntax, instance.FileMetaInformation.TransferSyntaxUID.ToDisplayString());
    return true;
}

bool MordalInstancePanel::Store(InstanceDataRow& changes) const {
    StoreFields(dynamic_cast<ImageDataRow*>(&changes));
    return true;
}

MordalAdvancedPanel::MordalAdvancedPanel(wxWindow* parent) : MordalPanel(parent) {
    auto* const heading = new wxStaticText(this, wxID_ANY, _("Miscellaneous operations:"));
    heading->SetFont(wxFontInfo(10).Bold());
    GetSizer()->Add(heading, wxSizerFlags().Expand().Border(wxALL, FromDIP(10)));
    m_removeIcon = AddOption(10068, _("Remove Icon Sequence (if present)"));
    m_convertLut = AddOption(10069, _("Convert linear LUT to Window Center / Width (if present)"));
}

wxCheckBox* MordalAdvancedPanel::AddOption(wxWindowID id, const wxString& label) {
    auto* const option = new wxCheckBox(this, id, label);
    GetSizer()->Add(option, wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxBOTTOM, FromDIP(15)));
    return option;
}

bool MordalAdvancedPanel::Load(const InstanceDataRow& instance) {
    if (const auto* const image = dynamic_cast<const ImageDataRow*>(&instance)) {
        m_bitsStored = image->ImagePixel.BitsStored.GetValue();
        m_loadedWindows = image->ImagePixel.VOILUT.Windows;
    }
    return true;
}

bool MordalAdvancedPanel::Store(InstanceDataRow& changes) const {
    auto* const image = dynamic_cast<ImageDataRow*>(&changes);
    if (!image || !m_convertLut->IsChecked() || m_bitsStored < 1 || m_bitsStored > mostBitsStored)
        return true;
    // The windows of a file share their elements, so they are written all or none.
    auto& windows = image->ImagePixel.VOILUT.Windows = m_loadedWindows;
    const double levels = std::ldexp(1.0, m_bitsStored);
    windows.Item(0).Center.SetValue((levels - 1) / 2);
    windows.Item(0).Width.SetValue(levels);
    return true;
}

std::vector<int> MordalAdvancedPanel::GetExclusions() const {
    using DataAdapterModule::DicomCodecModule::AttributeId;
    std::vector<int> exclusions;
    if (m_removeIcon->IsChecked()) exclusions.push_back(AttributeId::IconImageSequence);
    if (m_convertLut->IsChecked()) exclusions.push_back(AttributeId::VOILUTSequence);
    return exclusions;
}

}  // namespace Editor
