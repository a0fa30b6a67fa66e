#pragma once

// The patient.

#include "datamodel/codes/CodedValue.h"
#include "datamodel/codes/PatientTerms.h"
#include "datamodel/core/rows/RowLevel.h"
#include "datamodel/core/rows/RowValues.h"

namespace BrelmontDental::DataModule {

class PatientDataRow : public RowLevel<PatientDataRow, DataRow, DataRowType::Patient> {
  public:
    PatientDataRow();
    ~PatientDataRow() override;

    PersonNameDataType PatientsName;
    WStringDataType PatientID;
    DateTimeDataType PatientsBirthDate;
    CodedStringDataType<Sex::Enum> PatientsSex;
    TextList OtherPatientIDs;
    PersonNameList OtherPatientNames;
    WStringDataType EthnicGroup;
    WStringDataType PatientComments;
    PersonNameDataType PatientsBirthName;
    WStringDataType Occupation;
    NumberDataType<double> PatientsSize;
    NumberDataType<double> PatientsWeight;
    TextList PatientsAddress;
    TextList PatientsTelephoneNumbers;
    TextList MedicalAlerts;
    WStringDataType AdditionalPatientHistory;
    CodedNumberDataType<DataModule::PregnancyStatus::Enum> PregnancyStatus;
    // Known to the legacy patient table only
    CoreDataType<bool> HasPhoto;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&PatientDataRow::PatientsName, Id::PatientsName);
        visit(&PatientDataRow::PatientID, Id::PatientID);
        visit(&PatientDataRow::PatientsBirthDate, {Id::PatientsBirthDate, Id::PatientsBirthTime});
        visit(&PatientDataRow::PatientsSex, Id::PatientsSex);
        visit(&PatientDataRow::OtherPatientIDs, Id::OtherPatientIDs);
        visit(&PatientDataRow::OtherPatientNames, Id::OtherPatientNames);
        visit(&PatientDataRow::EthnicGroup, Id::EthnicGroup);
        visit(&PatientDataRow::PatientComments, Id::PatientComments);
        visit(&PatientDataRow::PatientsBirthName, Id::PatientsBirthName);
        visit(&PatientDataRow::Occupation, Id::Occupation);
        visit(&PatientDataRow::PatientsSize, Id::PatientsSize);
        visit(&PatientDataRow::PatientsWeight, Id::PatientsWeight);
        visit(&PatientDataRow::PatientsAddress, Id::PatientsAddress);
        visit(&PatientDataRow::PatientsTelephoneNumbers, Id::PatientsTelephoneNumbers);
        visit(&PatientDataRow::MedicalAlerts, Id::MedicalAlerts);
        visit(&PatientDataRow::AdditionalPatientHistory, Id::AdditionalPatientHistory);
        visit(&PatientDataRow::PregnancyStatus, Id::PregnancyStatus);
        visit(&PatientDataRow::HasPhoto, 0);
    }
};

extern template class RowLevel<PatientDataRow, DataRow, DataRowType::Patient>;

}  // namespace BrelmontDental::DataModule
