#pragma once

// Prints a picture with its annotations at its physical size, in the top left corner of one page.

#include <wx/prntbase.h>

#include <functional>
#include <memory>

#include "apps/common/PrintSettings.h"
#include "apps/workbench/DrawingCallback.h"

class MyPrintout : public wxPrintout {
  public:
    MyPrintout(const wxString& title, std::unique_ptr<DrawingCallbackBase> callback)
        : wxPrintout(title), m_callback(std::move(callback)) {}

    bool HasPage(int page) override { return page == 1; }
    void GetPageInfo(int* minPage, int* maxPage, int* firstPage, int* lastPage) override;
    bool OnPrintPage(int page) override;

  private:
    std::unique_ptr<DrawingCallbackBase> m_callback;
};

namespace Workbench {

// Keeps the user's choice of printer and paper from one call to the next, and tells the user of failures.
class wxRenderPrintPreview {
  public:
    // Asked at the moment of printing, once for each printout.
    using CallbackFactory = std::function<std::unique_ptr<DrawingCallbackBase>()>;

    wxRenderPrintPreview(wxWindow& parent, CallbackFactory createCallback)
        : m_parent(parent), m_createCallback(std::move(createCallback)) {}

    void Print();
    bool Preview();
    void PageSetup() { m_settings.PageSetup(&m_parent); }

  private:
    wxWindow& m_parent;
    CallbackFactory m_createCallback;
    PrintSettings m_settings;
};

}  // namespace Workbench
