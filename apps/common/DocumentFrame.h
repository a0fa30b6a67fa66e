#pragma once

// The main window of a program that opens files as pages: status bar, notebook and drop target. A program
// adds its icon, its menus and its kind of notebook:
//
//     LumivoFrame::LumivoFrame(...) : DocumentFrame(title, size, rightToLeft, StatusFields::PathSizeZoom) {
//         SetMenuBar(...);
//         BindCommand(idOpen, [this] { OpenChosenFiles(message, BuildOpenFileWildcard()); });
//         m_notebook = CreateNotebook<LumivoNotebook>();
//     }

#include <wx/arrstr.h>
#include <wx/frame.h>
#include <wx/panel.h>

#include <functional>

#include "apps/common/DocumentNotebook.h"
#include "apps/common/DocumentStatusBar.h"

class DocumentFrame : public wxFrame {
  public:
    // Under the busy cursor; false when there is no new page.
    bool OpenFile(const wxString& path);
    // Files, and folders as the files directly inside them. Gives the number of new pages.
    int OpenFiles(const wxArrayString& paths);

  protected:
    DocumentFrame(const wxString& title, const wxSize& size, bool rightToLeft, StatusFields fields);

    // To be called once. The notebook's constructor takes its parent.
    template <class Notebook>
    Notebook* CreateNotebook() {
        auto* notebook = new Notebook(m_panel);
        InstallNotebook(notebook);
        return notebook;
    }

    // Asks for files and opens them; 0 when the user cancels.
    int OpenChosenFiles(const wxString& message, const wxString& wildcard);

    // What a menu item does. With a condition the item is disabled, and does nothing, while that is false.
    void BindCommand(int id, std::function<void()> action, std::function<bool()> condition = {});

  private:
    void InstallNotebook(DocumentNotebook* notebook);

    wxPanel* m_panel;
    DocumentNotebook* m_documents = nullptr;
};
