#include "datamodel/adapters/AddRows.h"

#include "datamodel/adapters/DataAdapter.h"
#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"

namespace BrelmontDental::DataModule::DataAdapterModule {
namespace {

class FillingScope {
  public:
    explicit FillingScope(DataSet& dataSet) : m_dataSet(dataSet), m_before(dataSet.IsFilling()) {
        dataSet.SetFilling(true);
    }
    ~FillingScope() { m_dataSet.SetFilling(m_before); }
    FillingScope(const FillingScope&) = delete;
    FillingScope& operator=(const FillingScope&) = delete;

  private:
    DataSet& m_dataSet;
    bool m_before;
};

// Pixels that were read later for an instance that is there already.
bool TakeOverPixels(InstanceDataRow& existing, const InstanceDataRow& read, int fillOptions) {
    auto* const target = dynamic_cast<ImageDataRow*>(&existing);
    const auto* const source = dynamic_cast<const ImageDataRow*>(&read);
    const bool wantsBuffer = (fillOptions & FillOption::ImageBuffer) != 0;
    const bool wantsIcon = (fillOptions & (FillOption::IconBuffer | FillOption::IconAndFrame)) != 0;
    if (!target || !source || (!wantsBuffer && !wantsIcon)) return false;
    if (wantsBuffer && !target->ImagePixel.PixelData.IsNull()) return false;
    if (wantsIcon && !target->IconImage.IsPixelDataMissing()) return false;
    if (wantsBuffer) target->ImagePixel.PixelData = source->ImagePixel.PixelData;
    if (wantsIcon) target->IconImage = source->IconImage;
    return true;
}

}  // namespace

RowChain GetRowChain(InstanceDataRow& instance) {
    RowChain rows;
    rows.instance = &instance;
    rows.series = GetSeriesOfInstance(&instance);
    if (!rows.series) return rows;
    rows.equipment = GetEquipmentOfSeries(rows.series);
    rows.study = GetStudyOfSeries(rows.series);
    if (rows.study) rows.patient = GetPatientOfStudy(rows.study);
    return rows;
}

RowChain CopyRowChain(const RowChain& source, PatientDataSet& target) {
    if (!source.IsComplete()) return {};
    const RowChain copies{target.NewPatientRowFrom(*source.patient), target.NewStudyRowFrom(*source.study),
                          target.NewSeriesRowFrom(*source.series),
                          target.NewEquipmentRowFrom(*source.equipment),
                          target.NewInstanceRowFrom(*source.instance)};
    const bool linked = copies.IsComplete() && target.AddPatient(copies.patient, false) &&
                        target.AddStudy(copies.patient, copies.study, false) &&
                        target.AddSeries(copies.study, copies.series, false) &&
                        target.AddEquipment(copies.series, copies.equipment) &&
                        target.AddInstance(copies.series, copies.instance, false);
    return linked ? copies : RowChain();
}

bool AddRowsToPatientDataSet(PatientDataSet& dataSet, DataCollection<InstanceDataRow*>& instances,
                             const RowChain& rows, int fillOptions) {
    if (!rows.IsComplete()) return false;
    const FillingScope filling(dataSet);

    PatientDataRow* patient = dataSet.FindPatient(*rows.patient);
    if (!patient && !dataSet.AddPatient(patient = rows.patient, false)) return false;
    StudyDataRow* study = dataSet.FindStudy(patient, *rows.study);
    if (!study && !dataSet.AddStudy(patient, study = rows.study, false)) return false;
    SeriesDataRow* series = dataSet.FindSeries(study, *rows.series);
    if (!series && !dataSet.AddSeries(study, series = rows.series, false)) return false;
    if (!dataSet.FindEquipment(series) && !dataSet.AddEquipment(series, rows.equipment)) return false;

    InstanceDataRow* instance = dataSet.FindInstance(series, *rows.instance);
    const bool added = instance ? TakeOverPixels(*instance, *rows.instance, fillOptions)
                                : dataSet.AddInstance(series, instance = rows.instance, false);
    return added && instances.Insert(instance);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule
