#include "apps/editor/ValueDialog.h"

#include <wx/button.h>
#include <wx/intl.h>
#include <wx/msgdlg.h>
#include <wx/sizer.h>
#include <wx/statbmp.h>
#include <wx/statline.h>
#include <wx/stattext.h>

namespace Editor {
namespace {

constexpr wxWindowID pictureId = 10028;
constexpr wxWindowID lineId = 10034;

wxSizerFlags Bordered(const wxWindow* window, int proportion = 0) {
    return wxSizerFlags(proportion).Border(wxALL, window->FromDIP(5));
}

}  // namespace

ValueDialog::ValueDialog(wxWindow* parent, const wxString& title, const wxBitmap& picture, int lineWidth)
    : wxDialog(parent, wxID_ANY, title, wxDefaultPosition, wxDefaultSize, wxDEFAULT_DIALOG_STYLE,
               "dialogBox"),
      m_fields(new wxFlexGridSizer(2)) {
    m_fields->AddGrowableCol(1);
    auto* const top = new wxBoxSizer(wxHORIZONTAL);
    top->Add(new wxStaticBitmap(this, pictureId, picture), wxSizerFlags().Border(wxALL, FromDIP(10)));
    top->Add(m_fields, Bordered(this, 1).Expand());
    auto* const outer = new wxBoxSizer(wxVERTICAL);
    outer->Add(top, Bordered(this, 1).Expand());
    outer->Add(new wxStaticLine(this, lineId, wxDefaultPosition, FromDIP(wxSize(lineWidth, -1))),
               Bordered(this).Expand());
    SetSizer(outer);

    Bind(
        wxEVT_BUTTON,
        [this](wxCommandEvent&) {
            if (Validate()) return EndModal(wxID_OK);
            wxMessageBox(GetComplaint(), _("Error"), wxOK | wxICON_ERROR, this);
        },
        wxID_OK);
}

wxWindow* ValueDialog::AddField(const wxString& label, wxWindow* field, wxWindowID labelId) {
    auto* const text = new wxStaticText(this, labelId, label);
    m_fields->Add(text, Bordered(this).CentreVertical());
    m_fields->Add(field, Bordered(this).Expand());
    return text;
}

void ValueDialog::AddButtons() {
    auto* const ok = new wxButton(this, wxID_OK, _("OK"));
    ok->SetDefault();
    auto* const buttons = new wxBoxSizer(wxHORIZONTAL);
    buttons->Add(ok, Bordered(this));
    buttons->Add(new wxButton(this, wxID_CANCEL, _("Cancel")), Bordered(this));
    GetSizer()->Add(buttons, Bordered(this).Right());
    GetSizer()->SetSizeHints(this);
    CentreOnParent();
}

}  // namespace Editor
