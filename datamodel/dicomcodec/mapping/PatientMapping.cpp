// Patient and study.

#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/dicomcodec/mapping/RowMapping.h"
#include "datamodel/dicomcodec/mapping/SequenceItems.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

void MapPatientRow(ElementMapper& map, PatientDataRow& row) {
    MapMembers(map, row, {AttributeId::PatientsBirthDate});
    map.DateWithoutTime(AttributeId::PatientsBirthDate, AttributeId::PatientsBirthTime,
                        row.PatientsBirthDate);
}

void MapStudyRow(ElementMapper& map, StudyDataRow& row) {
    MapMembers(map, row);
    map.Items(AttributeId::ProcedureCodeSequence, row.ProcedureCodeSequence, MapCodeItem);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
