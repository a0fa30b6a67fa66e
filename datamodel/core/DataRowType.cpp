#include "datamodel/core/DataRowType.h"

namespace BrelmontDental::DataModule {

DataRowKind::Enum GetDataRowKind(DataRowType::Enum type) {
    switch (type) {
        case DataRowType::None:
            return DataRowKind::None;
        case DataRowType::Patient:
            return DataRowKind::Patient;
        case DataRowType::Study:
            return DataRowKind::Study;
        case DataRowType::Series:
        case DataRowType::DxSeries:
        case DataRowType::IoSeries:
        case DataRowType::CtSeries:
        case DataRowType::CrSeries:
        case DataRowType::ScSeries:
        case DataRowType::XRay3DCraniofacialSeries:
        case DataRowType::PresentationStateSeries:
        case DataRowType::EncapsulatedPDFSeries:
            return DataRowKind::Series;
        case DataRowType::Equipment:
        case DataRowType::DxEquipment:
        case DataRowType::ScEquipment:
        case DataRowType::EncapsulatedPDFEquipment:
            return DataRowKind::Equipment;
        case DataRowType::Instance:
            return DataRowKind::Instance;
        case DataRowType::Image:
        case DataRowType::DxImage:
        case DataRowType::IoImage:
        case DataRowType::CtImage:
        case DataRowType::ScImage:
        case DataRowType::VlImage:
        case DataRowType::CrImage:
        case DataRowType::XRay3DCraniofacialImage:
            return DataRowKind::Image;
        case DataRowType::PresentationState:
        case DataRowType::GrayscalePresentationState:
            return DataRowKind::PresentationState;
        case DataRowType::RawData:
            return DataRowKind::RawData;
        case DataRowType::EncapsulatedDocument:
        case DataRowType::EncapsulatedPDF:
            return DataRowKind::EncapsulatedDocument;
        case DataRowType::DicomServer:
        case DataRowType::FileRepository:
            return DataRowKind::Destination;
        case DataRowType::Transfer:
            return DataRowKind::Transfer;
        case DataRowType::Report:
        case DataRowType::VornexReport:
            return DataRowKind::Report;
        case DataRowType::ImplantBrand:
            return DataRowKind::ImplantBrand;
        case DataRowType::ImplantManufacturer:
            return DataRowKind::ImplantManufacturer;
        case DataRowType::ImplantModel:
            return DataRowKind::ImplantModel;
    }
    return DataRowKind::None;
}

}  // namespace BrelmontDental::DataModule
