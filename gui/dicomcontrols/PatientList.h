#pragma once

// The patients of a data set, a line for each. The texts are taken when a row is added. The list points into
// the data set: empty it before the rows go.

#include "gui/dicomcontrols/DataRowList.h"

namespace BrelmontDental::DataModule {
class CorePatientDataSet;
class PatientDataRow;
}  // namespace BrelmontDental::DataModule

namespace DicomControls {

// All that can be shown of a patient.
class wxPatientDataSetPatientListCtrlItemDataBase : public DataRowItemData<DataModule::PatientDataRow> {
  public:
    enum Column : int { LastName, FirstName, MiddleName, PrefixName, SuffixName, BirthDate, Id, Sex };

    explicit wxPatientDataSetPatientListCtrlItemDataBase(DataModule::PatientDataRow* row);
};

// Shows all columns, the identifier before the birth date.
class wxPatientDataSetPatientListCtrlItemData : public wxPatientDataSetPatientListCtrlItemDataBase {
  public:
    using wxPatientDataSetPatientListCtrlItemDataBase::wxPatientDataSetPatientListCtrlItemDataBase;

    int GetColumnCount() const override;
    int MapColumn(int displayColumn) const override;
};

class wxPatientDataSetPatientListCtrlBase : public DataRowList<wxPatientDataSetPatientListCtrlItemDataBase> {
  public:
    enum PatientImage : int { AnyPatientImage = FirstOwnImage, MaleImage, FemaleImage };

    using DataRowList::DataRowList;

    // These add to the rows that are there. While no row is selected they select the first one, whose event
    // is sent at once. False when a row is missing.
    bool AddPatient(DataModule::PatientDataRow* patient);
    bool AddPatients(const DataModule::DataCollection<DataModule::PatientDataRow*>& patients);
    bool SetPatientDataSet(const DataModule::CorePatientDataSet& dataSet);

  protected:
    // Adds the icons and columns; for the constructor of the class that implements CreateItemData.
    void InitList();
};

class wxPatientDataSetPatientListCtrl : public wxPatientDataSetPatientListCtrlBase {
  public:
    explicit wxPatientDataSetPatientListCtrl(wxWindow* parent, wxWindowID id = wxID_ANY,
                                             const wxPoint& position = wxDefaultPosition,
                                             const wxSize& size = wxDefaultSize, long style = wxLC_REPORT);

  protected:
    std::unique_ptr<wxPatientDataSetPatientListCtrlItemDataBase> CreateItemData(Row* row) const override;
};

}  // namespace DicomControls
