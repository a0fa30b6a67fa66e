#pragma once

// Every element of a DICOM file as a row: tag, representation, size, name, value, and what the value means.
// A click on a title fits the column to its texts; the context menu copies the selected rows.

#include <wx/imaglist.h>

#include "gui/dicomcontrols/TreeListCtrl.h"

namespace DicomControls {

// What every row of the dump carries.
class wxMyTreeItemData : public wxTreeItemData {
  public:
    explicit wxMyTreeItemData(std::size_t serialNumber) : m_serialNumber(serialNumber) {}

    // The place of the row in the file; the root has 0.
    std::size_t GetSerialNumber() const { return m_serialNumber; }

  private:
    std::size_t m_serialNumber;
};

class wxPatientDataSetDumpTreeListCtrl : public wxTreeListCtrl {
  public:
    enum Column : int { TagColumn, VrColumn, SizeColumn, NameColumn, ValueColumn, DetailsColumn };
    enum Image : int { SequenceImage, ElementImage, ItemImage };

    // Buttons, lines at the root and multiple selection are added to the style.
    explicit wxPatientDataSetDumpTreeListCtrl(wxWindow* parent, wxWindowID id = wxID_ANY,
                                              const wxPoint& position = wxDefaultPosition,
                                              const wxSize& size = wxDefaultSize, long style = 0);

    // Replaces all rows and expands them. False when the file could not be walked to its end; the root and
    // what could be read are shown then. FromPathBytes makes the path out of a row's.
    bool DumpFile(const wxString& path);

    void AutosizeColumn(int column);
    void AutosizeColumns();

    // A line for each selected row, indented by its level, with tabs between the columns and tags in square
    // brackets.
    wxString GetSelectionText() const;
    void CopyTagsToClipboard();

  private:
    void OnItemRightClick(wxTreeEvent& event);

    wxImageList m_images;
};

}  // namespace DicomControls
