#pragma once

// Instances of a data set, a line for each with its study, series and file; the icon tells whether the file
// exists. All this is taken when a row is added. The list points into the data set: empty it before the rows
// go.

#include "gui/dicomcontrols/DataRowList.h"

namespace BrelmontDental::DataModule {
class InstanceDataRow;
class PatientDataRow;
}  // namespace BrelmontDental::DataModule

namespace DicomControls {

// All that can be shown of an instance.
class wxPatientDataSetInstanceListCtrlItemDataBase : public DataRowItemData<DataModule::InstanceDataRow> {
  public:
    enum Column : int {
        StudyDate,
        StudyId,
        SeriesNumber,
        Modality,
        InstanceNumber,
        TransferSyntax,
        SourceFilename,
        ReferencedFileId,
        // Only images have the rest.
        ImageType,
        Teeth,
        Comments,
        AcquisitionDate,
    };

    explicit wxPatientDataSetInstanceListCtrlItemDataBase(DataModule::InstanceDataRow* row);

    // Instance numbers as numbers, teeth by the ISO number of the first one.
    int Compare(const wxSortableListCtrlItemData& other, int dataColumn) const override;

  private:
    int m_instanceNumber = 0;
    int m_firstTooth = 0;
};

// Shows the columns up to the image type.
class wxPatientDataSetInstanceListCtrlItemData : public wxPatientDataSetInstanceListCtrlItemDataBase {
  public:
    using wxPatientDataSetInstanceListCtrlItemDataBase::wxPatientDataSetInstanceListCtrlItemDataBase;

    int GetColumnCount() const override;
    int MapColumn(int displayColumn) const override;
};

class wxPatientDataSetInstanceListCtrlBase
    : public DataRowList<wxPatientDataSetInstanceListCtrlItemDataBase> {
  public:
    // What the icon of a row says about its file.
    enum FileImage : int { FileMissingImage = FirstOwnImage, FileExistsImage };

    using DataRowList::DataRowList;

    // These add to the rows that are there. With selectFirst they select the first row while none is
    // selected. False when a row is missing, or the patient is in no data set.
    virtual bool AddInstance(DataModule::InstanceDataRow* instance, bool selectFirst);
    bool AddInstances(const DataModule::DataCollection<DataModule::InstanceDataRow*>& instances,
                      bool selectFirst);
    bool AddPatientInstances(const DataModule::PatientDataRow* patient, bool selectFirst);

    // Lists their instances and no others, in the present sort order.
    void SetPatients(const std::vector<const DataModule::PatientDataRow*>& patients);

  protected:
    // Adds the icons, columns and keys; for the constructor of the class that implements CreateItemData.
    void InitList();
};

class wxPatientDataSetInstanceListCtrl : public wxPatientDataSetInstanceListCtrlBase {
  public:
    explicit wxPatientDataSetInstanceListCtrl(wxWindow* parent, wxWindowID id = wxID_ANY,
                                              const wxPoint& position = wxDefaultPosition,
                                              const wxSize& size = wxDefaultSize, long style = wxLC_REPORT);

  protected:
    std::unique_ptr<wxPatientDataSetInstanceListCtrlItemDataBase> CreateItemData(Row* row) const override;
};

}  // namespace DicomControls
