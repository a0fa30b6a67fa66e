#include "apps/viewer/LumivoXMLInfo.h"

#include <wx/button.h>
#include <wx/intl.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/textctrl.h>

#include <algorithm>

#include "apps/common/InputFiles.h"
#include "apps/common/SuiteApp.h"
#include "apps/viewer/ImageInfoXml.h"
#include "apps/viewer/ViewerIds.h"
#include "gui/controls/WxText.h"

namespace Viewer {

LumivoXMLInfo::LumivoXMLInfo(wxWindow* parent, const wxString& path, int frame, int frameCount) {
    const std::string xml = BuildImageInfoXml(ToPathBytes(path), std::max(frame, 0));
    wxString title =
        wxString::Format("Lumivo File Info : %s (Frame %d of %d)", ToShownName(path), frame + 1, frameCount);
    if (!IsWellFormedXml(xml)) title += "  INVALID !!!";
    Create(parent, wxID_ANY, title, wxDefaultPosition, GetScreenSize() * 3 / 4,
           wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER | wxMAXIMIZE_BOX);

    auto* box = new wxStaticBoxSizer(wxVERTICAL, this, _("XML Information"));
    // To wrap a long unbroken value by words takes the toolkit minutes.
    auto* text = new wxTextCtrl(box->GetStaticBox(), IdXmlText, ToWxString(xml), wxDefaultPosition,
                                wxDefaultSize, wxTE_MULTILINE | wxTE_READONLY | wxTE_CHARWRAP);
    box->Add(text, wxSizerFlags(1).Expand().Border());
    auto* ok = new wxButton(this, IdXmlOk, _("OK"));
    ok->SetDefault();
    ok->SetFocus();
    SetAffirmativeId(IdXmlOk);

    auto* column = new wxBoxSizer(wxVERTICAL);
    column->Add(box, wxSizerFlags(1).Expand().Border());
    column->Add(ok, wxSizerFlags().CentreHorizontal().Border());
    SetSizer(column);
    // The first window whose borders the toolkit has to ask for would lose its position meanwhile.
    SetClientSize(GetClientSize());
    CentreOnScreen();
}

}  // namespace Viewer
