#include "datamodel/adapters/AddPatientRows.h"

#include "datamodel/adapters/DataAdapter.h"
#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"

namespace BrelmontDental::DataModule::DataAdapterModule {
namespace {

// What an earlier fill did not read.
bool TakeMissingPixels(InstanceDataRow& existing, const InstanceDataRow& added, int fillOptions) {
    auto* const image = dynamic_cast<ImageDataRow*>(&existing);
    const auto* const source = dynamic_cast<const ImageDataRow*>(&added);
    const bool wantsImage = fillOptions & FillOption::ImageBuffer;
    const bool wantsIcon = fillOptions & (FillOption::IconBuffer | FillOption::IconAndFrame);
    if (!image || !source || (!wantsImage && !wantsIcon)) return false;
    if (wantsImage && !image->ImagePixel.PixelData.IsNull()) return false;
    if (wantsIcon && !image->IconImage.IsPixelDataMissing()) return false;
    if (wantsImage) image->ImagePixel.PixelData = source->ImagePixel.PixelData;
    if (wantsIcon) image->IconImage = source->IconImage;
    return true;
}

}  // namespace

std::optional<InstanceWithParents> NewInstanceWithParents(CorePatientDataSet& dataSet,
                                                          const SOPClassValue& sopClass) {
    const InstanceWithParents rows{dataSet.NewPatientRow(), dataSet.NewStudyRow(),
                                   dataSet.NewSeriesRow(sopClass), dataSet.NewEquipmentRow(sopClass),
                                   dataSet.NewInstanceRow(sopClass)};
    if (!rows.patient || !rows.study || !rows.series || !rows.equipment || !rows.instance) return {};
    return rows;
}

std::optional<InstanceWithParents> AddRowsForChanges(CorePatientDataSet& dataSet,
                                                     const SOPClassValue& sopClass) {
    const auto rows = NewInstanceWithParents(dataSet, sopClass);
    if (!rows) return {};
    // Some new rows know their modality, or what kind of document they hold.
    rows->series->Clear(true);
    const SOPClassValue instanceClass = rows->instance->SOPClassUID;
    rows->instance->Clear(true);
    rows->instance->SOPClassUID = instanceClass;
    const bool added = dataSet.AddPatient(rows->patient, false) &&
                       dataSet.AddStudy(rows->patient, rows->study, false) &&
                       dataSet.AddSeries(rows->study, rows->series, false) &&
                       dataSet.AddEquipment(rows->series, rows->equipment) &&
                       dataSet.AddInstance(rows->series, rows->instance, false);
    if (!added) return {};
    return rows;
}

SeriesDataRow* FindOrAddSeries(CorePatientDataSet& dataSet, PatientDataRow* newPatient,
                               StudyDataRow* newStudy, SeriesDataRow* newSeries,
                               EquipmentDataRow* newEquipment) {
    PatientDataRow* patient = dataSet.FindPatient(*newPatient);
    if (!patient && !dataSet.AddPatient(patient = newPatient, false)) return nullptr;
    StudyDataRow* study = dataSet.FindStudy(patient, *newStudy);
    if (!study && !dataSet.AddStudy(patient, study = newStudy, false)) return nullptr;
    SeriesDataRow* series = dataSet.FindSeries(study, *newSeries);
    if (!series && !dataSet.AddSeries(study, series = newSeries, false)) return nullptr;
    return dataSet.FindEquipment(series) || dataSet.AddEquipment(series, newEquipment) ? series : nullptr;
}

bool AddRowsToPatientDataSet(CorePatientDataSet& dataSet, const InstanceWithParents& rows, int fillOptions,
                             DataCollection<InstanceDataRow*>& instances) {
    const FillingScope filling(dataSet);
    SeriesDataRow* const series =
        FindOrAddSeries(dataSet, rows.patient, rows.study, rows.series, rows.equipment);
    if (!series) return false;
    InstanceDataRow* instance = dataSet.FindInstance(series, *rows.instance);
    if (instance) {
        if (!TakeMissingPixels(*instance, *rows.instance, fillOptions)) return false;
    } else if (!dataSet.AddInstance(series, instance = rows.instance, false)) {
        return false;
    }
    instances.Insert(instance);
    return true;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule
