#pragma once

// What a row is: its type names its class, its kind the level or family that the class belongs to.

namespace BrelmontDental::DataModule {

struct DataRowType {
    enum Enum : int {
        None = 0,
        Patient = 1,
        Study = 2,
        Series = 3,
        DxSeries = 4,
        IoSeries = 5,
        CtSeries = 6,
        CrSeries = 7,
        ScSeries = 8,
        XRay3DCraniofacialSeries = 9,
        PresentationStateSeries = 10,
        EncapsulatedPDFSeries = 11,
        Equipment = 12,
        DxEquipment = 13,
        ScEquipment = 14,
        EncapsulatedPDFEquipment = 15,
        Instance = 16,
        Image = 17,
        DxImage = 18,
        IoImage = 19,
        CtImage = 20,
        ScImage = 21,
        VlImage = 22,
        CrImage = 23,
        XRay3DCraniofacialImage = 24,
        PresentationState = 25,
        GrayscalePresentationState = 26,
        RawData = 27,
        EncapsulatedDocument = 28,
        EncapsulatedPDF = 29,
        DicomServer = 30,
        FileRepository = 31,
        Transfer = 32,
        Report = 33,
        VornexReport = 34,
        ImplantBrand = 35,
        ImplantManufacturer = 36,
        ImplantModel = 37,
    };
};

struct DataRowKind {
    enum Enum : int {
        None = 0,
        Patient = 1,
        Study = 2,
        Series = 3,
        Equipment = 4,
        Instance = 5,  // an instance without a kind of its own; images are a kind apart
        Image = 6,
        RawData = 7,
        EncapsulatedDocument = 8,
        PresentationState = 9,
        Destination = 10,
        Transfer = 11,
        Report = 12,
        ImplantBrand = 13,
        ImplantManufacturer = 14,
        ImplantModel = 15,
    };
};

DataRowKind::Enum GetDataRowKind(DataRowType::Enum type);

}  // namespace BrelmontDental::DataModule
