#pragma once

// Selects the rows of a list with mouse and keys where the toolkit's own rules go wrong. The toolkit starts a
// range at a row number that outlives sorting and refilling, and crashes when that row is gone. And its plain
// click leaves a single selected row selected unless that row has the focus.

#include <wx/listctrl.h>

namespace DicomControls {

class ListSelector {
  public:
    // To be a member of the list. It leaves a list with wxLC_SINGLE_SEL alone.
    explicit ListSelector(wxListView& list);
    ListSelector(const ListSelector&) = delete;
    ListSelector& operator=(const ListSelector&) = delete;

    // For when rows have moved or gone: the next range starts at the focused row.
    void ForgetRange() { m_rangeEnd = -1; }

  private:
    void OnPress(wxMouseEvent& event);
    void OnChar(wxKeyEvent& event);
    long GetRangeStart() const;
    void DeselectOutside(long first, long last);
    void SelectOnly(long start, long end);

    wxListView& m_list;
    long m_rangeStart = -1;
    long m_rangeEnd = -1;
};

}  // namespace DicomControls
