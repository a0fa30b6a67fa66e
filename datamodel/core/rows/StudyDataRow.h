#pragma once

// A study: one visit or examination of a patient.

#include "datamodel/core/rows/RowLevel.h"
#include "datamodel/core/rows/RowValues.h"
#include "datamodel/values/CodeSequence.h"

namespace BrelmontDental::DataModule {

class StudyDataRow : public RowLevel<StudyDataRow, DataRow, DataRowType::Study> {
  public:
    StudyDataRow();
    ~StudyDataRow() override;

    UIDDataType StudyInstanceUID{UidKind::Study, {}};
    DateTimeDataType StudyDate;
    PersonNameDataType ReferringPhysiciansName;
    WStringDataType StudyID;
    WStringDataType AccessionNumber;
    WStringDataType StudyDescription;
    PersonNameList PhysiciansOfRecord;
    PersonNameList NameOfPhysiciansReadingStudy;
    CoreMultiDataType<CodeSequenceDataType, unsigned int> ProcedureCodeSequence;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&StudyDataRow::StudyInstanceUID, Id::StudyInstanceUID);
        visit(&StudyDataRow::StudyDate, {Id::StudyDate, Id::StudyTime});
        visit(&StudyDataRow::ReferringPhysiciansName, Id::ReferringPhysiciansName);
        visit(&StudyDataRow::StudyID, Id::StudyID);
        visit(&StudyDataRow::AccessionNumber, Id::AccessionNumber);
        visit(&StudyDataRow::StudyDescription, Id::StudyDescription);
        visit(&StudyDataRow::PhysiciansOfRecord, Id::PhysiciansOfRecord);
        visit(&StudyDataRow::NameOfPhysiciansReadingStudy, Id::NameOfPhysiciansReadingStudy);
        visit(&StudyDataRow::ProcedureCodeSequence, Id::ProcedureCodeSequence);
    }
};

extern template class RowLevel<StudyDataRow, DataRow, DataRowType::Study>;

}  // namespace BrelmontDental::DataModule
