#pragma once

// The rows of the XML stores: the implant library, the transfer queue, and the destinations of transfers.
// Their member lists give the names under which the stores keep the members, in the order of the files.

#include <string>

#include "datamodel/codes/CodedValue.h"
#include "datamodel/codes/FilterTerms.h"
#include "datamodel/core/rows/RowLevel.h"
#include "datamodel/core/rows/RowValues.h"

namespace BrelmontDental::DataModule {

class DataSet;

// The identifiers of the implant library have no default: a cleared row has none until the store gives it
// one.

class ImplantManufacturerDataRow
    : public RowLevel<ImplantManufacturerDataRow, DataRow, DataRowType::ImplantManufacturer> {
  public:
    ImplantManufacturerDataRow();
    ~ImplantManufacturerDataRow() override;

    StringDataType Id{GenerateUID(UidKind::ImplantManufacturer)};
    WStringDataType Name;
    WStringDataType Version;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&ImplantManufacturerDataRow::Id, "id");
        visit(&ImplantManufacturerDataRow::Name, "name");
        visit(&ImplantManufacturerDataRow::Version, "version");
    }
};

class ImplantBrandDataRow : public RowLevel<ImplantBrandDataRow, DataRow, DataRowType::ImplantBrand> {
  public:
    ImplantBrandDataRow();
    ~ImplantBrandDataRow() override;

    StringDataType Id{GenerateUID(UidKind::ImplantBrand)};
    WStringDataType Name;
    NumberDataType<unsigned char> Red;
    NumberDataType<unsigned char> Green;
    NumberDataType<unsigned char> Blue;
    WStringDataType Model;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&ImplantBrandDataRow::Id, "id");
        visit(&ImplantBrandDataRow::Name, "name");
        visit(&ImplantBrandDataRow::Red, "r");
        visit(&ImplantBrandDataRow::Green, "g");
        visit(&ImplantBrandDataRow::Blue, "b");
        visit(&ImplantBrandDataRow::Model, "model");
    }
};

class ImplantModelDataRow : public RowLevel<ImplantModelDataRow, DataRow, DataRowType::ImplantModel> {
  public:
    ImplantModelDataRow();
    ~ImplantModelDataRow() override;

    StringDataType Id{GenerateUID(UidKind::ImplantModel)};
    WStringDataType Name;
    NumberDataType<double> UpperDiameter;
    NumberDataType<double> LowerDiameter;
    NumberDataType<double> Length;
    NumberDataType<unsigned char> Red;
    NumberDataType<unsigned char> Green;
    NumberDataType<unsigned char> Blue;
    WStringDataType Model;
    NumberDataType<double> ScaleX;
    NumberDataType<double> ScaleY;
    NumberDataType<double> ScaleZ;
    WStringDataType Version;
    WStringDataType Status;
    // The model came with the system's own library.
    CoreDataType<bool> IsSystem{false};

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&ImplantModelDataRow::Id, "id");
        visit(&ImplantModelDataRow::Name, "name");
        visit(&ImplantModelDataRow::UpperDiameter, "upperdiameter");
        visit(&ImplantModelDataRow::LowerDiameter, "lowerdiameter");
        visit(&ImplantModelDataRow::Length, "lenght");  // spelled so in the files
        visit(&ImplantModelDataRow::Red, "r");
        visit(&ImplantModelDataRow::Green, "g");
        visit(&ImplantModelDataRow::Blue, "b");
        visit(&ImplantModelDataRow::Model, "model");
        visit(&ImplantModelDataRow::ScaleX, "sx");
        visit(&ImplantModelDataRow::ScaleY, "sy");
        visit(&ImplantModelDataRow::ScaleZ, "sz");
        visit(&ImplantModelDataRow::Version, "version");
        visit(&ImplantModelDataRow::Status, "status");
        visit(&ImplantModelDataRow::IsSystem, "");
    }
};

// A request to send instances or a series to a destination.
class TransferDataRow : public RowLevel<TransferDataRow, DataRow, DataRowType::Transfer> {
  public:
    TransferDataRow();
    ~TransferDataRow() override;

    UIDDataType Guid{UidKind::Transfer, {}};
    WStringDataType UserID;
    WStringDataType HostName;
    WStringDataType Description;
    DateTimeDataType SubmissionDate{date_time::Now()};
    CodedStringDataType<TransferStatus::Enum> Status{TransferStatus::New};
    NumberDataType<int> Code;
    WStringDataType Message;
    DateTimeDataType LastAttemptDate;
    NumberDataType<int> Count;
    NumberDataType<int> Success;
    NumberDataType<int> Warning;
    NumberDataType<int> Error;
    StringDataType FileName;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&TransferDataRow::Guid, "Guid");
        visit(&TransferDataRow::UserID, "UserID");
        visit(&TransferDataRow::HostName, "HostName");
        visit(&TransferDataRow::Description, "Description");
        visit(&TransferDataRow::SubmissionDate, "SubmissionDate");
        visit(&TransferDataRow::Status, "Status");
        visit(&TransferDataRow::Code, "Code");
        visit(&TransferDataRow::Message, "Message");
        visit(&TransferDataRow::LastAttemptDate, "LastAttemptDate");
        visit(&TransferDataRow::Count, "Count");
        visit(&TransferDataRow::Success, "Success");
        visit(&TransferDataRow::Warning, "Warning");
        visit(&TransferDataRow::Error, "Error");
        visit(&TransferDataRow::FileName, "");
    }
};

class DestinationDataRow : public RowLevel<DestinationDataRow, DataRow, DataRowType::None> {
  public:
    enum Type : int { Any = 0, DicomServer = 1, FileRepository = 2 };

    explicit DestinationDataRow(int type = Any) : DestinationType(type) {}
    ~DestinationDataRow() override;

    // The table that makes the row sets it.
    int DestinationType;

    virtual std::string ToDisplayString() const { return {}; }
};

class DicomServerDataRow : public RowLevel<DicomServerDataRow, DestinationDataRow, DataRowType::DicomServer> {
  public:
    DicomServerDataRow();
    ~DicomServerDataRow() override;

    UIDDataType Guid{UidKind::Destination, {}};
    WStringDataType UserName;
    WStringDataType Description;
    BooleanDataType Enabled{BooleanDataType::TrueFalse};
    StringDataType CallingAeTitle;
    StringDataType CalledAeTitle;
    WStringDataType CalledHostName;
    NumberDataType<int> CalledPortNumber;
    BooleanDataType VerificationSupported{BooleanDataType::TrueFalse};
    BooleanDataType VerificationRequired{BooleanDataType::TrueFalse};
    BooleanDataType ModalityWorklistSupported{BooleanDataType::TrueFalse};
    BooleanDataType QueryRetrieveSupported{BooleanDataType::TrueFalse};
    BooleanDataType StorageSupported{BooleanDataType::TrueFalse};
    BooleanDataType InDistributionList{BooleanDataType::TrueFalse};
    BooleanDataType XRay3DSupported{BooleanDataType::TrueFalse};
    BooleanDataType VerboseTracing{BooleanDataType::TrueFalse};
    BooleanDataType DebugTracing{BooleanDataType::TrueFalse};
    NumberDataType<int> ConnectionTimeout;
    NumberDataType<int> ResponseTimeout;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&DicomServerDataRow::Guid, "Guid");
        visit(&DicomServerDataRow::UserName, "UserName");
        visit(&DicomServerDataRow::Description, "Description");
        visit(&DicomServerDataRow::Enabled, "Enabled");
        visit(&DicomServerDataRow::CallingAeTitle, "CallingAeTitle");
        visit(&DicomServerDataRow::CalledAeTitle, "CalledAeTitle");
        visit(&DicomServerDataRow::CalledHostName, "CalledHostName");
        visit(&DicomServerDataRow::CalledPortNumber, "CalledPortNumber");
        visit(&DicomServerDataRow::VerificationSupported, "VerificationSupported");
        visit(&DicomServerDataRow::VerificationRequired, "VerificationRequired");
        visit(&DicomServerDataRow::ModalityWorklistSupported, "ModalityWorklistSupported");
        visit(&DicomServerDataRow::QueryRetrieveSupported, "QueryRetrieveSupported");
        visit(&DicomServerDataRow::StorageSupported, "StorageSupported");
        visit(&DicomServerDataRow::InDistributionList, "InDistributionList");
        visit(&DicomServerDataRow::XRay3DSupported, "XRay3DSupported");
        visit(&DicomServerDataRow::VerboseTracing, "VerboseTracing");
        visit(&DicomServerDataRow::DebugTracing, "DebugTracing");
        visit(&DicomServerDataRow::ConnectionTimeout, "ConnectionTimeout");
        visit(&DicomServerDataRow::ResponseTimeout, "ResponseTimeout");
    }

    std::string ToDisplayString() const override;
};

class FileRepositoryDataRow
    : public RowLevel<FileRepositoryDataRow, DestinationDataRow, DataRowType::FileRepository> {
  public:
    FileRepositoryDataRow();
    ~FileRepositoryDataRow() override;

    UIDDataType Guid{UidKind::Destination, {}};
    WStringDataType UserName;
    WStringDataType Description;
    BooleanDataType Enabled{BooleanDataType::TrueFalse};
    StringDataType Location;
    BooleanDataType InDistributionList{BooleanDataType::TrueFalse};
    BooleanDataType XRay3DSupported{BooleanDataType::TrueFalse};

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&FileRepositoryDataRow::Guid, "Guid");
        visit(&FileRepositoryDataRow::UserName, "UserName");
        visit(&FileRepositoryDataRow::Description, "Description");
        visit(&FileRepositoryDataRow::Enabled, "Enabled");
        visit(&FileRepositoryDataRow::Location, "Location");
        visit(&FileRepositoryDataRow::InDistributionList, "InDistributionList");
        visit(&FileRepositoryDataRow::XRay3DSupported, "XRay3DSupported");
    }

    std::string ToDisplayString() const override;
};

extern template class RowLevel<ImplantManufacturerDataRow, DataRow, DataRowType::ImplantManufacturer>;
extern template class RowLevel<ImplantBrandDataRow, DataRow, DataRowType::ImplantBrand>;
extern template class RowLevel<ImplantModelDataRow, DataRow, DataRowType::ImplantModel>;
extern template class RowLevel<TransferDataRow, DataRow, DataRowType::Transfer>;
extern template class RowLevel<DestinationDataRow, DataRow, DataRowType::None>;
extern template class RowLevel<DicomServerDataRow, DestinationDataRow, DataRowType::DicomServer>;
extern template class RowLevel<FileRepositoryDataRow, DestinationDataRow, DataRowType::FileRepository>;

// The data set of the transfer queue that holds the row, or null.
DataSet* GetTransferDataSet(const DataRow* row);

}  // namespace BrelmontDental::DataModule
