#pragma once

// Attributes of rows as fields of XML elements. An element that stands for a row has one child for each
// attribute that is not empty:
//
//     <string key="sex" value="F" meaning="Female" />
//     <date key="birthdate" year="1970" month="03" day="05" />

#include <string>
#include <string_view>

#include "datamodel/codes/CodedValue.h"
#include "datamodel/core/rows/RowValues.h"
#include "datamodel/xml/XmlElement.h"
#include "datamodel/xml/XmlNames.h"

namespace BrelmontDental::DataModule::DataAdapterModule {

// The fields of each row element; every name begins with the element's.
enum class XmlFieldName : int {
    Unknown,

    TransferGuid,
    TransferStatus,
    TransferCode,
    TransferMessage,
    TransferSubmissionDate,
    TransferLastAttemptDate,
    TransferUserID,
    TransferHostName,
    TransferDescription,
    TransferCount,
    TransferSuccess,
    TransferWarning,
    TransferError,

    DicomServerGuid,
    DicomServerUserName,
    DicomServerDescription,
    DicomServerEnabled,
    DicomServerCallingAeTitle,
    DicomServerCalledAeTitle,
    DicomServerCalledHostName,
    DicomServerCalledPortNumber,
    DicomServerVerificationSupported,
    DicomServerVerificationRequired,
    DicomServerModalityWorklistSupported,
    DicomServerQueryRetrieveSupported,
    DicomServerStorageSupported,
    DicomServerInDistributionList,
    DicomServerXRay3DSupported,
    DicomServerVerboseTracing,
    DicomServerDebugTracing,
    DicomServerConnectionTimeout,
    DicomServerResponseTimeout,

    FileRepositoryGuid,
    FileRepositoryUserName,
    FileRepositoryDescription,
    FileRepositoryEnabled,
    FileRepositoryLocation,
    FileRepositoryInDistributionList,
    FileRepositoryXRay3DSupported,

    PatientName,
    PatientID,
    PatientBirthDate,
    PatientSex,
    PatientOtherID,

    StudyUID,
    StudyDate,
    StudyID,
    StudyAccessionNumber,
    StudyDescription,
    StudyPhysician,

    SeriesModality,
    SeriesUID,
    SeriesNumber,
    SeriesDate,
    SeriesDescription,

    EquipmentManufacturer,
    EquipmentInstitutionName,
    EquipmentInstitutionAddress,
    EquipmentStationName,
    EquipmentDepartmentName,
    EquipmentModelName,
    EquipmentDeviceSerialNumber,
    EquipmentSoftwareVersions,
    EquipmentScDeviceID,
    EquipmentScDeviceManufacturer,
    EquipmentScDeviceModelName,
    EquipmentScDeviceSoftwareVersions,

    InstanceClass,
    InstanceUID,
    InstanceDate,
    InstanceNumber,
    InstanceTransferSyntax,
    InstanceSyntax,
    InstanceStatus,
    InstanceFile,
    InstanceFamily,

    ImageComments,
    ImageNumberOfFrames,
    ImageRepresentativeFrameIndex,
    ImageSamplesPerPixel,
    ImagePhotometricInterpretation,
    ImageRows,
    ImageColumns,
    ImageBitsStored,
    ImageBitsAllocated,
    ImagePatientOrientation,
    ImageKVP,
    ImageXRayTubeCurrent,
    ImageExposureTime,
    ImageRelativeXRayExposure,
    ImageAreaDoseProduct,
    ImageDoseWidthProduct,
    ImageDate,
    ImageProgramNumber,
    ImageFrameType,
    ImageType,
    ImageFamily,
    ImageSubFamily,
    ImageHasAnnotations,
    ImageCaptureMode,
    ImageToothSurface,
    ImageHolderType,
    ImageHolderPosition,
    ImageImagerPixelSpacing,
    ImagePixelSpacing,
    ImageAnatomicRegion,
    ImageAnatomicRegionModifiers,
    ImageLaterality,
    ImageDicomType,

    ProcedureDescriptionProcedureId,
    ProcedureDescriptionStepId,

    ProcedureCodeCodeValue,
    ProcedureCodeCodingSchemeDesignator,
    ProcedureCodeCodingSchemeVersion,
    ProcedureCodeCodeMeaning,

    ProtocolCodeCodeValue,
    ProtocolCodeCodingSchemeDesignator,
    ProtocolCodeCodingSchemeVersion,
    ProtocolCodeCodeMeaning,

    CustomData3DScanObject,
    CustomData3DScanMode,
    CustomData3DFunctionalMode,
    CustomData3DNbVolumesToStitch,
    CustomDataReferencedSeriesUID,
};

// As it stands in the document, in lower case; "unknown" for a number without a name.
std::string GetXmlFieldName(XmlFieldName field);
// Unknown when the row element has no such field. Takes any letter case.
XmlFieldName GetXmlFieldType(XmlElementType row, std::string_view name);

// Adds a field, also for an empty text. The meaning is for people and left out when it is empty.
void WriteXmlField(const VornexTiXmlElement& row, XmlFieldName field, const std::string& value,
                   const std::string& meaning = {});
// The same, but nothing for an empty code.
void WriteXmlCodedValue(const VornexTiXmlElement& row, XmlFieldName field, const std::string& code,
                        const std::string& meaning);

// The text that a field holds for a value.
std::string GetXmlValueText(const WStringDataType& value);
std::string GetXmlValueText(const BooleanDataType& value);
template <class T>
std::string GetXmlValueText(const T& value) {
    return value.ToString();
}

// These write nothing for an empty value.
template <class T>
void WriteXmlValue(const VornexTiXmlElement& row, XmlFieldName field, const T& value,
                   const std::string& meaning = {}) {
    if (!IsItemEmpty(value)) WriteXmlField(row, field, GetXmlValueText(value), meaning);
}
void WriteXmlValue(const VornexTiXmlElement& row, XmlFieldName field, const DateTimeDataType& value);
// The spelling that people read first: ideographic, alphabetic, phonetic.
void WriteXmlValue(const VornexTiXmlElement& row, XmlFieldName field, const PersonNameDataType& value);

// These take the value from a field. A number that cannot be read is 0, and a code that is not known keeps
// its text.
template <class T>
void ReadXmlValue(const VornexTiXmlElement& field, T& value) {
    value.Clear();
    ParseItem(value, field.GetAttribute("value"));
}
void ReadXmlValue(const VornexTiXmlElement& field, BooleanDataType& value);
void ReadXmlValue(const VornexTiXmlElement& field, DateTimeDataType& value);
// All spellings get the name.
void ReadXmlValue(const VornexTiXmlElement& field, PersonNameDataType& value);

}  // namespace BrelmontDental::DataModule::DataAdapterModule
