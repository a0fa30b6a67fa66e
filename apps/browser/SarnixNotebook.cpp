#include "apps/browser/SarnixNotebook.h"

#include "apps/browser/BrowserIds.h"
#include "apps/browser/SourceDirPanel.h"

namespace Browser {

SarnixNotebook::SarnixNotebook(wxWindow* parent, const DataViews& views)
    : wxNotebook(parent, IdNotebook, wxDefaultPosition, parent->FromDIP(wxSize(200, 160))) {
    auto* page = new SarnixSourceDirPanel(this, views);
    AddPage(page, page->GetLabel());
}

}  // namespace Browser
