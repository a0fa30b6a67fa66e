#include "datamodel/core/rows/SeriesDataRow.h"

#include "datamodel/core/rows/RowLevelDefinitions.h"

namespace BrelmontDental::DataModule {

template class RowLevel<SeriesDataRow, DataRow, DataRowType::Series>;
SeriesDataRow::SeriesDataRow() = default;
SeriesDataRow::~SeriesDataRow() = default;

template class RowLevel<DxSeriesDataRow, SeriesDataRow, DataRowType::DxSeries>;
DxSeriesDataRow::DxSeriesDataRow() { Modality.SetValue(DataModule::Modality::DX); }
DxSeriesDataRow::~DxSeriesDataRow() = default;

template class RowLevel<IoSeriesDataRow, DxSeriesDataRow, DataRowType::IoSeries>;
IoSeriesDataRow::IoSeriesDataRow() { Modality.SetValue(DataModule::Modality::IO); }
IoSeriesDataRow::~IoSeriesDataRow() = default;

template class RowLevel<CtSeriesDataRow, SeriesDataRow, DataRowType::CtSeries>;
CtSeriesDataRow::CtSeriesDataRow() { Modality.SetValue(DataModule::Modality::CT); }
CtSeriesDataRow::~CtSeriesDataRow() = default;

template class RowLevel<CrSeriesDataRow, SeriesDataRow, DataRowType::CrSeries>;
CrSeriesDataRow::CrSeriesDataRow() { Modality.SetValue(DataModule::Modality::CR); }
CrSeriesDataRow::~CrSeriesDataRow() = default;

template class RowLevel<ScSeriesDataRow, SeriesDataRow, DataRowType::ScSeries>;
ScSeriesDataRow::ScSeriesDataRow() { Modality.SetValue(DataModule::Modality::OT); }
ScSeriesDataRow::~ScSeriesDataRow() = default;

template class RowLevel<XRay3DCraniofacialSeriesDataRow, SeriesDataRow,
                        DataRowType::XRay3DCraniofacialSeries>;
XRay3DCraniofacialSeriesDataRow::XRay3DCraniofacialSeriesDataRow() {
    Modality.SetValue(DataModule::Modality::DX);
}
XRay3DCraniofacialSeriesDataRow::~XRay3DCraniofacialSeriesDataRow() = default;

template class RowLevel<PresentationStateSeriesDataRow, SeriesDataRow, DataRowType::PresentationStateSeries>;
PresentationStateSeriesDataRow::PresentationStateSeriesDataRow() {
    Modality.SetValue(DataModule::Modality::PR);
}
PresentationStateSeriesDataRow::~PresentationStateSeriesDataRow() = default;

template class RowLevel<EncapsulatedPDFSeriesDataRow, SeriesDataRow, DataRowType::EncapsulatedPDFSeries>;
EncapsulatedPDFSeriesDataRow::EncapsulatedPDFSeriesDataRow() { Modality.SetValue(DataModule::Modality::DOC); }
EncapsulatedPDFSeriesDataRow::~EncapsulatedPDFSeriesDataRow() = default;

}  // namespace BrelmontDental::DataModule
