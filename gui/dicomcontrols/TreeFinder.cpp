#include "gui/dicomcontrols/TreeFinder.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "gui/dicomcontrols/TreeEnumerator.h"
#include "gui/dicomcontrols/TreeListCtrl.h"

namespace DicomControls {
namespace {

class wxFinderTreeListCtrlCallback : public wxTreeListCtrlEnumerator::Callback {
  public:
    wxFinderTreeListCtrlCallback(const wxTreeListCtrl& control, const SearchCriteria& criteria)
        : m_control(control), m_criteria(criteria) {}

    bool OnItem(const wxTreeItemId& item) override {
        for (int column = 0; column < m_control.GetColumnCount(); ++column) {
            if (!m_criteria.IsMetBy(m_control.GetItemText(item, column))) continue;
            matches.push_back(item);
            break;
        }
        return true;
    }

    std::vector<wxTreeItemId> matches;

  private:
    const wxTreeListCtrl& m_control;
    const SearchCriteria& m_criteria;
};

}  // namespace

bool SearchCriteria::IsMetBy(const wxString& cellText) const {
    if (!wholeWord) return matchCase ? cellText.Contains(text) : cellText.Lower().Contains(text.Lower());
    // The toolkit's tokenizer takes minutes over a long run of blanks.
    for (std::size_t start = cellText.find_first_not_of(L' '); start != wxString::npos;) {
        const std::size_t end = std::min(cellText.find(L' ', start), cellText.length());
        if (cellText.substr(start, end - start).IsSameAs(text, matchCase)) return true;
        start = cellText.find_first_not_of(L' ', end);
    }
    return false;
}

bool wxFinderTreeListCtrl::HaveRowsGone() const {
    return m_control && m_control->GetDeletionCount() != m_deletionCount;
}

bool wxFinderTreeListCtrl::SetCriteria(const SearchCriteria& criteria) {
    if (criteria == m_criteria && !HaveRowsGone()) return true;
    m_criteria = criteria;
    m_matches.Clear();
    if (criteria.text.empty()) return true;
    if (!m_control) return false;

    wxFinderTreeListCtrlCallback callback(*m_control, m_criteria);
    wxTreeListCtrlEnumerator::Enumerate(*m_control, callback);
    m_matches.Assign(std::move(callback.matches));
    m_deletionCount = m_control->GetDeletionCount();
    return GetMatchCount() > 0 || m_control->GetCount() == 0;
}

std::size_t wxFinderTreeListCtrl::GetMatchCount() const {
    return HaveRowsGone() ? 0 : m_matches.GetList().size();
}

bool wxFinderTreeListCtrl::ClearMatches() {
    m_criteria = {};
    m_matches.Clear();
    return true;
}

bool wxFinderTreeListCtrl::Rewind() { return !HaveRowsGone() && m_matches.Rewind(); }

bool wxFinderTreeListCtrl::FindNext() { return Step(true); }

bool wxFinderTreeListCtrl::FindPrevious() { return Step(false); }

bool wxFinderTreeListCtrl::Step(bool forward) {
    if (HaveRowsGone()) ClearMatches();
    wxTreeItemId item;
    if (!(forward ? m_matches.StepForward(item) : m_matches.StepBackward(item)))
        return m_criteria.text.empty();
    SelectMatch(item);
    return true;
}

void wxFinderTreeListCtrl::SelectMatch(const wxTreeItemId& item) {
    m_control->SelectItem(item);
    m_control->EnsureVisible(item);
}

}  // namespace DicomControls
