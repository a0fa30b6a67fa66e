// Patient and study.

#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/dicomcodec/mapping/RowMapping.h"
#include "datamodel/dicomcodec/mapping/SequenceItems.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

void MapPatientRow(ElementMapper& map, PatientDataRow& row) {
    MapMembers(map, row, {AttributeId::PatientsBirthDate});
    // The time of birth is read but never written.
    if (map.IsReading())
        map.DateAndTime(AttributeId::PatientsBirthDate, AttributeId::PatientsBirthTime,
                        row.PatientsBirthDate);
    else
        map.Value(AttributeId::PatientsBirthDate, row.PatientsBirthDate);
}

void MapStudyRow(ElementMapper& map, StudyDataRow& row) {
    MapMembers(map, row);
    map.Items(AttributeId::ProcedureCodeSequence, row.ProcedureCodeSequence, MapCodeItem);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
