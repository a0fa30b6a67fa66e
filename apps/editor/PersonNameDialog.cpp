#include "apps/editor/PersonNameDialog.h"

#include <wx/intl.h>

#include "apps/editor/FilteredTextCtrl.h"
#include "apps/editor/Pictures.h"
#include "datamodel/values/PersonNameText.h"
#include "gui/controls/WxText.h"

namespace Editor {
namespace {

using DataModule::PersonNameComponent;

constexpr wxWindowID familyNameId = 10029;
constexpr std::size_t longestName = 64;
constexpr int spellings = 3;

constexpr const char* labels[] = {
    wxTRANSLATE("Family Name:"), wxTRANSLATE("Given Name:"),  wxTRANSLATE("Middle Name:"),
    wxTRANSLATE("Name Prefix:"), wxTRANSLATE("Name Suffix:"),
};

}  // namespace

MordalPersonNameDialog::MordalPersonNameDialog(wxWindow* parent)
    : ValueDialog(parent, _("Person Name Properties"), GetPicture(Picture::NameDialog), 300) {
    for (std::size_t i = 0; i < m_fields.size(); ++i) {
        m_fields[i] = new FilteredTextCtrl(this, familyNameId + static_cast<int>(i), TextFilter::NamePart);
        m_fields[i]->SetMinSize(wxSize(GetCharWidth() * 28, -1));
        AddField(wxGetTranslation(labels[i]), m_fields[i]);
    }
    AddButtons();
    m_fields.front()->SetFocus();
}

void MordalPersonNameDialog::SetValue(const DataModule::PersonNameDataType& name) {
    m_name = name;
    for (std::size_t i = 0; i < m_fields.size(); ++i)
        m_fields[i]->ChangeValue(
            ToWxString(PersonNameFirstComponentText(name, static_cast<PersonNameComponent::Enum>(i))));
}

bool MordalPersonNameDialog::Validate() {
    m_name = {};
    // Blanks alone would be dropped on the way into the file.
    if (m_fields.front()->GetFilteredValue().Trim().empty()) return false;
    wxString joined;
    for (const FilteredTextCtrl* const field : m_fields) joined << field->GetFilteredValue() << '^';
    joined.Truncate(joined.find_last_not_of('^') + 1);
    if (joined.length() > longestName) return false;

    for (int spelling = 0; spelling < spellings; ++spelling)
        m_name.GetRepresentation(spelling).FromString(joined.utf8_string(), "^");
    return true;
}

wxString MordalPersonNameDialog::GetComplaint() const {
    return _(
        "Family Name field can't be empty, and the total number of\ncharacters of all fields can't be "
        "greater than 64.");
}

}  // namespace Editor
