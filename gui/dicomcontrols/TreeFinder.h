#pragma once

// Finds the rows of a tree-list control that have a text in one of their columns, and steps through them.
//
//     finder.SetCriteria({.text = "Patient"});
//     if (!finder.FindNext()) ... nothing found
//
// When rows are deleted, as by DumpFile, the finder forgets its matches and criteria by itself.

#include <wx/string.h>
#include <wx/treebase.h>

#include <cstddef>

#include "gui/dicomcontrols/CircularList.h"

namespace DicomControls {

class wxTreeListCtrl;

struct SearchCriteria {
    wxString text;
    bool matchCase = false;
    // Words are what lies between blanks.
    bool wholeWord = false;

    bool IsMetBy(const wxString& cellText) const;
    bool operator==(const SearchCriteria&) const = default;
};

class wxFinderTreeListCtrl {
  public:
    explicit wxFinderTreeListCtrl(wxTreeListCtrl* control) : m_control(control) {}
    virtual ~wxFinderTreeListCtrl() = default;

    // Collects the matches, unless the criteria are those of the last call, which keeps the place among them.
    // False when a new text was looked for in vain.
    bool SetCriteria(const SearchCriteria& criteria);
    std::size_t GetMatchCount() const;
    // Forgets the criteria too.
    bool ClearMatches();
    // FindNext starts at the first match again, FindPrevious at the last. False without matches.
    bool Rewind();

    // False when the text has no matches.
    bool FindNext();
    bool FindPrevious();

  protected:
    // Selects only this row and scrolls to it.
    virtual void SelectMatch(const wxTreeItemId& item);

  private:
    bool HaveRowsGone() const;
    bool Step(bool forward);

    wxTreeListCtrl* m_control;
    SearchCriteria m_criteria;
    CircularListTemplate<wxTreeItemId> m_matches;
    // That of the control when the matches were collected
    std::size_t m_deletionCount = 0;
};

}  // namespace DicomControls
