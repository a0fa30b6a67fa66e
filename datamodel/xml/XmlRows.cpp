#include "datamodel/xml/XmlRows.h"

#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/core/rows/XmlStoreRows.h"
#include "datamodel/xml/XmlInstances.h"
#include "datamodel/xml/XmlRowFields.h"

namespace BrelmontDental::DataModule::DataAdapterModule {
namespace {

using Field = XmlFieldName;

// Each kind of row names its element and lists the fields that are written and read back. The row is const
// when it is written.

struct PatientFields {
    static constexpr auto Element = XmlElementType::Patient;
    using Row = PatientDataRow;

    template <class PatientRow, class Visitor>
    static void Visit(PatientRow& row, const Visitor& visit) {
        visit(Field::PatientName, row.PatientsName);
        visit(Field::PatientID, row.PatientID);
        visit(Field::PatientBirthDate, row.PatientsBirthDate);
        visit(Field::PatientSex, row.PatientsSex);
        visit(Field::PatientOtherID, row.OtherPatientIDs);
    }
};

struct StudyFields {
    static constexpr auto Element = XmlElementType::Study;
    using Row = StudyDataRow;

    template <class StudyRow, class Visitor>
    static void Visit(StudyRow& row, const Visitor& visit) {
        visit(Field::StudyUID, row.StudyInstanceUID);
        visit(Field::StudyDate, row.StudyDate);
        visit(Field::StudyID, row.StudyID);
        visit(Field::StudyAccessionNumber, row.AccessionNumber);
        visit(Field::StudyDescription, row.StudyDescription);
        visit(Field::StudyPhysician, row.ReferringPhysiciansName);
    }
};

struct SeriesFields {
    static constexpr auto Element = XmlElementType::Series;
    using Row = SeriesDataRow;

    template <class SeriesRow, class Visitor>
    static void Visit(SeriesRow& row, const Visitor& visit) {
        visit(Field::SeriesModality, row.Modality);
        visit(Field::SeriesUID, row.SeriesInstanceUID);
        visit(Field::SeriesNumber, row.SeriesNumber);
        visit(Field::SeriesDate, row.SeriesDate);
        visit(Field::SeriesDescription, row.SeriesDescription);
    }
};

struct EquipmentFields {
    static constexpr auto Element = XmlElementType::Equipment;
    using Row = EquipmentDataRow;

    template <class EquipmentRow, class Visitor>
    static void Visit(EquipmentRow& row, const Visitor& visit) {
        visit(Field::EquipmentManufacturer, row.Manufacturer);
        visit(Field::EquipmentInstitutionName, row.InstitutionName);
        visit(Field::EquipmentInstitutionAddress, row.InstitutionAddress);
        visit(Field::EquipmentStationName, row.StationName);
        visit(Field::EquipmentDepartmentName, row.InstitutionalDepartmentName);
        visit(Field::EquipmentModelName, row.ManufacturersModelName);
        visit(Field::EquipmentDeviceSerialNumber, row.DeviceSerialNumber);
    }
};

// Rows that exist for these documents name the fields themselves.
template <class StoreRow, XmlElementType Type>
struct StoreFields {
    static constexpr auto Element = Type;
    using Row = StoreRow;

    template <class AnyRow, class Visitor>
    static void Visit(AnyRow& row, const Visitor& visit) {
        StoreRow::VisitMembers([&](auto member, RowAttribute attribute) {
            if (!attribute.key.empty()) visit(GetXmlFieldType(Type, attribute.key), row.*member);
        });
    }
};
using TransferFields = StoreFields<TransferDataRow, XmlElementType::Transfer>;
using DicomServerFields = StoreFields<DicomServerDataRow, XmlElementType::DicomServer>;
using FileRepositoryFields = StoreFields<FileRepositoryDataRow, XmlElementType::FileRepository>;

template <class Fields>
VornexTiXmlElement Write(const DataRow& row, const VornexTiXmlElement& parent) {
    const VornexTiXmlElement element = parent.NewChild(GetXmlTypeName(Fields::Element));
    Fields::Visit(static_cast<const typename Fields::Row&>(row), XmlFieldWriter(element));
    return element;
}

template <class Fields>
bool Read(const VornexTiXmlElement& element, DataRow& row) {
    row.Clear(true);
    Fields::Visit(static_cast<typename Fields::Row&>(row), XmlFieldReader(element, Fields::Element));
    return true;
}

void WriteTexts(const VornexTiXmlElement& row, Field field, const TextList& texts) {
    if (!texts.IsEmpty()) WriteXmlField(row, field, texts.ToText(" \\ "));
}

void WriteEquipment(const EquipmentDataRow& row, const VornexTiXmlElement& parent) {
    const VornexTiXmlElement element = Write<EquipmentFields>(row, parent);
    WriteTexts(element, Field::EquipmentSoftwareVersions, row.SoftwareVersions);
    const auto* const capture = dynamic_cast<const ScEquipmentDataRow*>(&row);
    if (!capture) return;
    WriteXmlValue(element, Field::EquipmentScDeviceID, capture->SecondaryCaptureDeviceID);
    WriteXmlValue(element, Field::EquipmentScDeviceManufacturer, capture->SecondaryCaptureDeviceManufacturer);
    WriteXmlValue(element, Field::EquipmentScDeviceModelName,
                  capture->SecondaryCaptureDeviceManufacturersModelName);
    WriteTexts(element, Field::EquipmentScDeviceSoftwareVersions,
               capture->SecondaryCaptureDeviceSoftwareVersions);
}

bool WriteDestination(const DataRow& row, const VornexTiXmlElement& parent) {
    const bool isServer = row.GetRowType() == DataRowType::DicomServer;
    if (!isServer && row.GetRowType() != DataRowType::FileRepository) return false;
    const VornexTiXmlElement element =
        isServer ? Write<DicomServerFields>(row, parent) : Write<FileRepositoryFields>(row, parent);
    element.SetAttribute("version", GetXmlDocumentTypeVersion(isServer ? XmlDocumentType::DicomServers
                                                                       : XmlDocumentType::FileRepositories));
    return true;
}

bool ReadDestination(const VornexTiXmlElement& element, DataRow& row) {
    if (row.GetRowType() == DataRowType::DicomServer) return Read<DicomServerFields>(element, row);
    return row.GetRowType() == DataRowType::FileRepository && Read<FileRepositoryFields>(element, row);
}

}  // namespace

bool WriteXmlRow(const DataRow& row, const VornexTiXmlElement& parent) {
    switch (row.GetKind()) {
        case DataRowKind::Patient:
            return static_cast<bool>(Write<PatientFields>(row, parent));
        case DataRowKind::Study:
            return static_cast<bool>(Write<StudyFields>(row, parent));
        case DataRowKind::Series:
            return static_cast<bool>(Write<SeriesFields>(row, parent));
        case DataRowKind::Transfer:
            return static_cast<bool>(Write<TransferFields>(row, parent));
        case DataRowKind::Destination:
            return WriteDestination(row, parent);
        case DataRowKind::Equipment:
            WriteEquipment(static_cast<const EquipmentDataRow&>(row), parent);
            return true;
        case DataRowKind::Instance:
        case DataRowKind::Image:
        case DataRowKind::RawData:
        case DataRowKind::EncapsulatedDocument:
        case DataRowKind::PresentationState:
            WriteXmlInstance(static_cast<const InstanceDataRow&>(row), parent);
            return true;
        default:
            return false;
    }
}

bool ReadXmlRow(const VornexTiXmlElement& element, DataRow& row) {
    switch (row.GetKind()) {
        case DataRowKind::Patient:
            return Read<PatientFields>(element, row);
        case DataRowKind::Study:
            return Read<StudyFields>(element, row);
        case DataRowKind::Series:
            return Read<SeriesFields>(element, row);
        case DataRowKind::Equipment:
            return Read<EquipmentFields>(element, row);
        case DataRowKind::Transfer:
            return Read<TransferFields>(element, row);
        case DataRowKind::Destination:
            return ReadDestination(element, row);
        case DataRowKind::Instance:
        case DataRowKind::Image:
        case DataRowKind::RawData:
        case DataRowKind::EncapsulatedDocument:
        case DataRowKind::PresentationState:
            return ReadXmlInstance(element, static_cast<InstanceDataRow&>(row));
        default:
            return false;
    }
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule
