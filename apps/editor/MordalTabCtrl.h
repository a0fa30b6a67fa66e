#pragma once

// The six panels of a file as tabs, and the session that loads and saves for them.

#include <wx/notebook.h>

#include <vector>

#include "apps/editor/EditSession.h"

namespace Editor {

class MordalAdvancedPanel;
class MordalPanel;
enum class Picture;

class MordalTabCtrl : public wxNotebook {
  public:
    MordalTabCtrl(wxWindow* parent, wxWindowID id);

    // Makes the panels anew. False when the file cannot be edited.
    bool Load(const wxString& path);
    // Writes the loaded file with what is ticked. The panels stay as they are.
    bool Save(const wxString& newPath);

    // The width at which no tab and no end of a field is out of sight.
    int GetLeastWidth() const;

  private:
    template <typename Panel>
    Panel* AddPanel(const wxString& label, Picture picture);

    EditSession m_session;
    std::vector<MordalPanel*> m_panels;
    MordalAdvancedPanel* m_advanced = nullptr;
};

}  // namespace Editor
