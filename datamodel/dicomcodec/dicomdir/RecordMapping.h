#pragma once

// Rows and the records of a DICOMDIR, in the direction of the ElementMapper. A record holds a few of the
// attributes of its rows: those of DirectoryRecordAttributes.h.

#include "datamodel/dicomcodec/dicomdir/DirectoryRecordType.h"
#include "datamodel/dicomcodec/mapping/RowMapping.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

void MapPatientRecord(ElementMapper& map, PatientDataRow& row);
void MapStudyRecord(ElementMapper& map, StudyDataRow& row);
// The record of a series tells of its equipment, too.
void MapSeriesRecord(ElementMapper& map, SeriesDataRow& row, EquipmentDataRow& equipment);

// The type of record for an instance, and the instance with what its kind of row adds.
DirectoryRecordType::Enum GetRecordType(const InstanceDataRow& row);
void MapInstanceRecord(ElementMapper& map, InstanceDataRow& row);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
