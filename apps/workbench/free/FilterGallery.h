#pragma once

// The one fold page of the free mode: the available algorithms beside those to run, the buttons that edit and
// run that list, a status line, and the area in which the settings of the selected entry show. What the
// buttons do is the pane's business (OravexControlPanelFree.h).

#include <wx/listbox.h>
#include <wx/panel.h>
#include <wx/scrolwin.h>
#include <wx/stattext.h>

#include <map>

class OravexControlPanelFreeFilterGallery : public wxPanel {
  public:
    enum Id {
        AvailableListId = 10035,
        AddId,
        RemoveId,
        UpId,
        DownId,
        RunListId,
        AllId,
        FactoryId,
        ClearId,
        RunId,
        StatusId,
        SettingsAreaId
    };

    explicit OravexControlPanelFreeFilterGallery(wxWindow* parent);

    wxListBox& GetAvailableList() const { return *m_availableList; }
    wxListBox& GetRunList() const { return *m_runList; }
    wxWindow& GetButton(Id id) const { return *m_buttons.at(id); }

    // Shows at once, also when the caller goes on working.
    void SetStatus(const wxString& text, bool failure = false);

    // Of the settings panels; it lies in the settings area.
    wxWindow& GetSettingsParent() const { return *m_settingsParent; }
    // Shows this panel from its top, and no other; none for null.
    void ShowSettings(wxWindow* panel);

    // Lets the settings area take what the rest leaves of this height: it scrolls by itself.
    void FitToHeight(int height);

  private:
    wxSizer* BuildLists();
    wxSizer* BuildButtons(wxOrientation orientation, Id first, Id last);
    wxSizer* BuildStatusLine();
    wxSizer* BuildSettingsArea();

    wxListBox* m_availableList = nullptr;
    wxListBox* m_runList = nullptr;
    std::map<Id, wxWindow*> m_buttons;
    wxStaticText* m_status = nullptr;
    wxScrolledWindow* m_settingsArea = nullptr;
    // The toolkit complains when it has to scroll hidden windows, so only this one is scrolled.
    wxPanel* m_settingsParent = nullptr;
};
