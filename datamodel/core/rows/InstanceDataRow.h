#pragma once

// What every DICOM object has, whatever it holds. Objects without a row class of their own have this one.

#include "datamodel/codes/CodedValue.h"
#include "datamodel/codes/FilterTerms.h"
#include "datamodel/core/SOPClassValue.h"
#include "datamodel/core/rows/RowLevel.h"
#include "datamodel/core/rows/RowValues.h"
#include "datamodel/values/CharSets.h"
#include "datamodel/values/FileMetaInformation.h"
#include "datamodel/values/PointerData.h"

namespace BrelmontDental::DataModule {

// New from the start, and again when it is cleared.
class InstanceTransferStatus : public CodedStringDataType<TransferStatus::Enum> {
  public:
    InstanceTransferStatus() {
        SetDefault(TransferStatus::New);
        ResetToDefault();
    }
};

class InstanceDataRow : public RowLevel<InstanceDataRow, DataRow, DataRowType::Instance> {
  public:
    InstanceDataRow();
    ~InstanceDataRow() override;

    SOPClassValue SOPClassUID;
    UIDDataType SOPInstanceUID{UidKind::Instance, {}};
    MultiCharSetDataType SpecificCharacterSet;
    DateTimeDataType InstanceCreationDateAndTime;
    NumberDataType<int> InstanceNumber;
    // The maker's own data, by key; copies of the row share the bytes
    CoreMultiDataType<PointerDataType, std::string> CustomData;
    // Path of the file that the row was read from
    StringDataType SourceFile;
    DicomFileMetaInformationDataType FileMetaInformation;
    // Path of the file in its DICOMDIR, relative to the folder of the DICOMDIR
    StringDataType ReferencedFileID;
    InstanceTransferStatus TransferStatus;
    NumberDataType<int> TransferCode;
    WStringDataType TransferMessage;
    NumberDataType<int> TransferCount;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&InstanceDataRow::SOPClassUID, Id::SOPClassUID);
        visit(&InstanceDataRow::SOPInstanceUID, Id::SOPInstanceUID);
        visit(&InstanceDataRow::SpecificCharacterSet, Id::SpecificCharacterSet);
        visit(&InstanceDataRow::InstanceCreationDateAndTime,
              {Id::InstanceCreationDate, Id::InstanceCreationTime});
        visit(&InstanceDataRow::InstanceNumber, Id::InstanceNumber);
        visit(&InstanceDataRow::CustomData, Id::Vornex_CustomDataSequence);
        visit(&InstanceDataRow::SourceFile, 0);
        visit(&InstanceDataRow::FileMetaInformation, 0);
        visit(&InstanceDataRow::ReferencedFileID, 0);
        visit(&InstanceDataRow::TransferStatus, 0);
        visit(&InstanceDataRow::TransferCode, 0);
        visit(&InstanceDataRow::TransferMessage, 0);
        visit(&InstanceDataRow::TransferCount, 0);
    }
};

extern template class RowLevel<InstanceDataRow, DataRow, DataRowType::Instance>;

}  // namespace BrelmontDental::DataModule
