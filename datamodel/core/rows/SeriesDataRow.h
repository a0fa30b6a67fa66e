#pragma once

// A series: images of one kind that one device made. All but the plain class begin with their modality.

#include "datamodel/codes/BodyPart.h"
#include "datamodel/codes/CodedValue.h"
#include "datamodel/codes/DentalTerms.h"
#include "datamodel/codes/Modality.h"
#include "datamodel/codes/PatientTerms.h"
#include "datamodel/core/SOPClassValue.h"
#include "datamodel/core/rows/RowLevel.h"
#include "datamodel/core/rows/RowValues.h"
#include "datamodel/values/References.h"

namespace BrelmontDental::DataModule {

class SeriesDataRow : public RowLevel<SeriesDataRow, DataRow, DataRowType::Series> {
  public:
    SeriesDataRow();
    ~SeriesDataRow() override;

    CodedStringDataType<DataModule::Modality::Enum> Modality;
    UIDDataType SeriesInstanceUID{UidKind::Series, {}};
    NumberDataType<int> SeriesNumber;
    CodedStringDataType<DataModule::Laterality::Enum> Laterality;
    DateTimeDataType SeriesDate;
    PersonNameList PerformingPhysiciansName;
    WStringDataType ProtocolName;
    WStringDataType SeriesDescription;
    PersonNameList OperatorsName;
    CodedStringDataType<BodyPart::Enum> BodyPartExamined;
    CodedStringDataType<DataModule::PatientPosition::Enum> PatientPosition;
    CoreMultiDataType<RelatedSeriesDataType, unsigned int> RelatedSeriesSequence;
    // That of the instances; it stays when the row is cleared.
    SOPClassValue SOPClassUID;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&SeriesDataRow::Modality, Id::Modality);
        visit(&SeriesDataRow::SeriesInstanceUID, Id::SeriesInstanceUID);
        visit(&SeriesDataRow::SeriesNumber, Id::SeriesNumber);
        visit(&SeriesDataRow::Laterality, Id::Laterality);
        visit(&SeriesDataRow::SeriesDate, {Id::SeriesDate, Id::SeriesTime});
        visit(&SeriesDataRow::PerformingPhysiciansName, Id::PerformingPhysiciansName);
        visit(&SeriesDataRow::ProtocolName, Id::ProtocolName);
        visit(&SeriesDataRow::SeriesDescription, Id::SeriesDescription);
        visit(&SeriesDataRow::OperatorsName, Id::OperatorsName);
        visit(&SeriesDataRow::BodyPartExamined, Id::BodyPartExamined);
        visit(&SeriesDataRow::PatientPosition, Id::PatientPosition);
        visit(&SeriesDataRow::RelatedSeriesSequence, Id::RelatedSeriesSequence);
        visit(&SeriesDataRow::SOPClassUID, Fixed(0));
    }
};

class DxSeriesDataRow : public RowLevel<DxSeriesDataRow, SeriesDataRow, DataRowType::DxSeries> {
  public:
    DxSeriesDataRow();
    ~DxSeriesDataRow() override;

    CodedStringDataType<DataModule::PresentationIntentType::Enum> PresentationIntentType;
    UIDDataType FrameOfReferenceUID;
    WStringDataType PositionReferenceIndicator;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&DxSeriesDataRow::PresentationIntentType, Id::PresentationIntentType);
        visit(&DxSeriesDataRow::FrameOfReferenceUID, Id::FrameOfReferenceUID);
        visit(&DxSeriesDataRow::PositionReferenceIndicator, Id::PositionReferenceIndicator);
    }
};

class IoSeriesDataRow : public RowLevel<IoSeriesDataRow, DxSeriesDataRow, DataRowType::IoSeries> {
  public:
    IoSeriesDataRow();
    ~IoSeriesDataRow() override;
};

class CtSeriesDataRow : public RowLevel<CtSeriesDataRow, SeriesDataRow, DataRowType::CtSeries> {
  public:
    CtSeriesDataRow();
    ~CtSeriesDataRow() override;

    UIDDataType FrameOfReferenceUID;
    WStringDataType PositionReferenceIndicator;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&CtSeriesDataRow::FrameOfReferenceUID, Id::FrameOfReferenceUID);
        visit(&CtSeriesDataRow::PositionReferenceIndicator, Id::PositionReferenceIndicator);
    }
};

class CrSeriesDataRow : public RowLevel<CrSeriesDataRow, SeriesDataRow, DataRowType::CrSeries> {
  public:
    CrSeriesDataRow();
    ~CrSeriesDataRow() override;

    CodedStringDataType<DataModule::ViewPosition::Enum> ViewPosition;
    WStringDataType FilterType;
    WStringDataType PlateType;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&CrSeriesDataRow::ViewPosition, Id::ViewPosition);
        visit(&CrSeriesDataRow::FilterType, Id::FilterType);
        visit(&CrSeriesDataRow::PlateType, Id::PlateType);
    }
};

class ScSeriesDataRow : public RowLevel<ScSeriesDataRow, SeriesDataRow, DataRowType::ScSeries> {
  public:
    ScSeriesDataRow();
    ~ScSeriesDataRow() override;

    UIDDataType FrameOfReferenceUID;
    WStringDataType PositionReferenceIndicator;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&ScSeriesDataRow::FrameOfReferenceUID, Id::FrameOfReferenceUID);
        visit(&ScSeriesDataRow::PositionReferenceIndicator, Id::PositionReferenceIndicator);
    }
};

class XRay3DCraniofacialSeriesDataRow
    : public RowLevel<XRay3DCraniofacialSeriesDataRow, SeriesDataRow, DataRowType::XRay3DCraniofacialSeries> {
  public:
    XRay3DCraniofacialSeriesDataRow();
    ~XRay3DCraniofacialSeriesDataRow() override;

    UIDDataType FrameOfReferenceUID;
    WStringDataType PositionReferenceIndicator;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&XRay3DCraniofacialSeriesDataRow::FrameOfReferenceUID, Id::FrameOfReferenceUID);
        visit(&XRay3DCraniofacialSeriesDataRow::PositionReferenceIndicator, Id::PositionReferenceIndicator);
    }
};

class PresentationStateSeriesDataRow
    : public RowLevel<PresentationStateSeriesDataRow, SeriesDataRow, DataRowType::PresentationStateSeries> {
  public:
    PresentationStateSeriesDataRow();
    ~PresentationStateSeriesDataRow() override;
};

class EncapsulatedPDFSeriesDataRow
    : public RowLevel<EncapsulatedPDFSeriesDataRow, SeriesDataRow, DataRowType::EncapsulatedPDFSeries> {
  public:
    EncapsulatedPDFSeriesDataRow();
    ~EncapsulatedPDFSeriesDataRow() override;
};

extern template class RowLevel<SeriesDataRow, DataRow, DataRowType::Series>;
extern template class RowLevel<DxSeriesDataRow, SeriesDataRow, DataRowType::DxSeries>;
extern template class RowLevel<IoSeriesDataRow, DxSeriesDataRow, DataRowType::IoSeries>;
extern template class RowLevel<CtSeriesDataRow, SeriesDataRow, DataRowType::CtSeries>;
extern template class RowLevel<CrSeriesDataRow, SeriesDataRow, DataRowType::CrSeries>;
extern template class RowLevel<ScSeriesDataRow, SeriesDataRow, DataRowType::ScSeries>;
extern template class RowLevel<XRay3DCraniofacialSeriesDataRow, SeriesDataRow,
                               DataRowType::XRay3DCraniofacialSeries>;
extern template class RowLevel<PresentationStateSeriesDataRow, SeriesDataRow,
                               DataRowType::PresentationStateSeries>;
extern template class RowLevel<EncapsulatedPDFSeriesDataRow, SeriesDataRow,
                               DataRowType::EncapsulatedPDFSeries>;

}  // namespace BrelmontDental::DataModule
