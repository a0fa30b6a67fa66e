#pragma once

// The patients of a data set, a line for each. The texts are taken when a row is added. The list points into
// the data set: empty it before the rows go.

#include <vector>

#include "datamodel/core/DataCollection.h"
#include "gui/dicomcontrols/SortableList.h"

namespace BrelmontDental::DataModule {
class CorePatientDataSet;
class PatientDataRow;
}  // namespace BrelmontDental::DataModule

namespace DicomControls {

namespace DataModule = BrelmontDental::DataModule;

// All that can be shown of a patient.
class wxPatientDataSetPatientListCtrlItemDataBase : public wxSortableListCtrlItemData {
  public:
    enum Column : int { LastName, FirstName, MiddleName, PrefixName, SuffixName, BirthDate, Id, Sex };

    // Null makes the prototype, which only describes the columns.
    explicit wxPatientDataSetPatientListCtrlItemDataBase(DataModule::PatientDataRow* row);

    DataModule::PatientDataRow* GetRow() const { return m_row; }
    bool GetColumnInfo(int dataColumn, wxString& title, int& format, int& width) const override;
    wxString GetText(int dataColumn) const override;
    int GetImage() const override { return m_image; }

  private:
    DataModule::PatientDataRow* m_row;
    std::vector<wxString> m_texts;
    int m_image = -1;
};

// Shows all columns, the identifier before the birth date.
class wxPatientDataSetPatientListCtrlItemData : public wxPatientDataSetPatientListCtrlItemDataBase {
  public:
    using wxPatientDataSetPatientListCtrlItemDataBase::wxPatientDataSetPatientListCtrlItemDataBase;

    int GetColumnCount() const override;
    int MapColumn(int displayColumn) const override;
};

class wxPatientDataSetPatientListCtrlBase : public wxSortableListCtrl {
  public:
    enum PatientImage : int { AnyPatientImage = FirstOwnImage, MaleImage, FemaleImage };

    using wxSortableListCtrl::wxSortableListCtrl;

    // These add to the rows that are there. While no row is selected they select the first one, whose event
    // is sent at once. False when a row is missing.
    bool AddPatient(DataModule::PatientDataRow* patient);
    bool AddPatients(const DataModule::DataCollection<DataModule::PatientDataRow*>& patients);
    bool SetPatientDataSet(const DataModule::CorePatientDataSet& dataSet);

    // Null outside the rows.
    DataModule::PatientDataRow* GetItemRow(long index) const;

  protected:
    virtual std::unique_ptr<wxPatientDataSetPatientListCtrlItemDataBase> CreateItemData(
        DataModule::PatientDataRow* row) const = 0;
    // Adds the icons and columns; for the constructor of the class that implements CreateItemData.
    void InitList();
};

class wxPatientDataSetPatientListCtrl : public wxPatientDataSetPatientListCtrlBase {
  public:
    explicit wxPatientDataSetPatientListCtrl(wxWindow* parent, wxWindowID id = wxID_ANY,
                                             const wxPoint& position = wxDefaultPosition,
                                             const wxSize& size = wxDefaultSize, long style = wxLC_REPORT);

  protected:
    std::unique_ptr<wxPatientDataSetPatientListCtrlItemDataBase> CreateItemData(
        DataModule::PatientDataRow* row) const override;
};

}  // namespace DicomControls
