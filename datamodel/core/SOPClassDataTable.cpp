#include "datamodel/core/SOPClassDataTable.h"

#include <memory>

#include "datamodel/core/rows/CrImageDataRow.h"
#include "datamodel/core/rows/CtImageDataRow.h"
#include "datamodel/core/rows/DxImageDataRow.h"
#include "datamodel/core/rows/EncapsulatedDocumentDataRow.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/PresentationStateDataRow.h"
#include "datamodel/core/rows/RawDataDataRow.h"
#include "datamodel/core/rows/ReportDataRow.h"
#include "datamodel/core/rows/ScImageDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/VlImageDataRow.h"
#include "datamodel/core/rows/XRay3DCraniofacialImageDataRow.h"

namespace BrelmontDental::DataModule {

namespace {

template <class Row>
using Creator = std::unique_ptr<Row> (*)();

template <class Row, class Created>
std::unique_ptr<Row> Create() {
    return std::make_unique<Created>();
}

// The row classes that go with a SOP class; none stands for the plain one.
struct RowClasses {
    SOPClass::Enum sopClass;
    Creator<SeriesDataRow> series = nullptr;
    Creator<EquipmentDataRow> equipment = nullptr;
    Creator<InstanceDataRow> instance = nullptr;
};

template <class Row>
constexpr Creator<SeriesDataRow> Series = Create<SeriesDataRow, Row>;
template <class Row>
constexpr Creator<EquipmentDataRow> Equipment = Create<EquipmentDataRow, Row>;
template <class Row>
constexpr Creator<InstanceDataRow> Instance = Create<InstanceDataRow, Row>;

// clang-format off
constexpr RowClasses rowClasses[] = {
    {SOPClass::ComputedRadiographyImageStorage, Series<CrSeriesDataRow>, nullptr, Instance<CrImageDataRow>},
    {SOPClass::DigitalXRayImageStorage_ForPresentation, Series<DxSeriesDataRow>, Equipment<DxEquipmentDataRow>, Instance<DxImageDataRow>},
    {SOPClass::DigitalXRayImageStorage_ForProcessing, Series<DxSeriesDataRow>, Equipment<DxEquipmentDataRow>, Instance<DxImageDataRow>},
    {SOPClass::DigitalIntraoralXRayImageStorage_ForPresentation, Series<IoSeriesDataRow>, Equipment<DxEquipmentDataRow>, Instance<IoImageDataRow>},
    {SOPClass::DigitalIntraoralXRayImageStorage_ForProcessing, Series<IoSeriesDataRow>, Equipment<DxEquipmentDataRow>, Instance<IoImageDataRow>},
    {SOPClass::CTImageStorage, Series<CtSeriesDataRow>, nullptr, Instance<CtImageDataRow>},
    {SOPClass::SecondaryCaptureImageStorage, Series<ScSeriesDataRow>, Equipment<ScEquipmentDataRow>, Instance<ScImageDataRow>},
    {SOPClass::GrayscaleSoftcopyPresentationStateStorageSOPClass, Series<PresentationStateSeriesDataRow>, nullptr, Instance<GrayscalePresentationStateDataRow>},
    {SOPClass::ColorSoftcopyPresentationStateStorageSOPClass, Series<PresentationStateSeriesDataRow>, nullptr, nullptr},
    {SOPClass::XRay3DCraniofacialImageStorage, Series<XRay3DCraniofacialSeriesDataRow>, nullptr, Instance<XRay3DCraniofacialImageDataRow>},
    {SOPClass::RawDataStorage, nullptr, nullptr, Instance<RawDataDataRow>},
    {SOPClass::VLEndoscopicImageStorage, nullptr, nullptr, Instance<VlImageDataRow>},
    {SOPClass::VLPhotographicImageStorage, nullptr, nullptr, Instance<VlImageDataRow>},
    {SOPClass::EncapsulatedPDFStorage, Series<EncapsulatedPDFSeriesDataRow>, Equipment<EncapsulatedPDFEquipmentDataRow>, Instance<EncapsulatedPDFDataRow>},
    {SOPClass::VornexReportSOPClass, nullptr, nullptr, Instance<VornexReportDataRow>},
};
// clang-format on

template <class Row>
Creator<Row> FindCreator(SOPClass::Enum sopClass, Creator<Row> RowClasses::*column) {
    for (const RowClasses& classes : rowClasses) {
        if (classes.sopClass == sopClass) return classes.*column;
    }
    return nullptr;
}

template <class Row>
std::unique_ptr<Row> MakeRow(SOPClass::Enum sopClass);

template <>
std::unique_ptr<SeriesDataRow> MakeRow(SOPClass::Enum sopClass) {
    const auto create = FindCreator(sopClass, &RowClasses::series);
    return create ? create() : std::make_unique<SeriesDataRow>();
}

template <>
std::unique_ptr<EquipmentDataRow> MakeRow(SOPClass::Enum sopClass) {
    const auto create = FindCreator(sopClass, &RowClasses::equipment);
    return create ? create() : std::make_unique<EquipmentDataRow>();
}

template <>
std::unique_ptr<InstanceDataRow> MakeRow(SOPClass::Enum sopClass) {
    if (const auto create = FindCreator(sopClass, &RowClasses::instance)) return create();
    if (SOPClass::IsNonImageStorage(sopClass)) return std::make_unique<InstanceDataRow>();
    return std::make_unique<ImageDataRow>();
}

}  // namespace

template <class Row>
Row* SOPClassDataTable<Row>::NewRow(const SOPClassValue& sopClass) {
    std::unique_ptr<Row> row = MakeRow<Row>(sopClass.GetValue());
    row->SOPClassUID = sopClass;
    row->SOPClassUID.SetValue(sopClass.GetValue());
    row->SOPClassUID.SetModified(false);
    return static_cast<Row*>(Attach(std::move(row)));
}

template <class Row>
Row* SOPClassDataTable<Row>::NewRowFrom(const Row& source) {
    Row* const row = NewRow(source.SOPClassUID);
    row->CopyFrom(source);
    return row;
}

template class SOPClassDataTable<SeriesDataRow>;
template class SOPClassDataTable<EquipmentDataRow>;
template class SOPClassDataTable<InstanceDataRow>;

}  // namespace BrelmontDental::DataModule
