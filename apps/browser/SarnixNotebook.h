#pragma once

// The source pages, each under its own label.

#include <wx/notebook.h>

#include "apps/browser/SourcePanel.h"

namespace Browser {

class SarnixNotebook : public wxNotebook {
  public:
    SarnixNotebook(wxWindow* parent, const DataViews& views);

    SarnixSourcePanel& GetFirstPage() const { return static_cast<SarnixSourcePanel&>(*GetPage(0)); }
};

}  // namespace Browser
