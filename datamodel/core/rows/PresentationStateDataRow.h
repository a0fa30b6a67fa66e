#pragma once

// How images are to be shown: an object of its own that names the images, or frames of them, by their series.

#include "datamodel/core/rows/InstanceDataRow.h"
#include "datamodel/core/rows/RowLevel.h"
#include "datamodel/core/rows/RowValues.h"
#include "datamodel/values/References.h"

namespace BrelmontDental::DataModule {

using FrameNumbers = MultiCodedStringDataType<NumberDataType<unsigned int>, unsigned int>;

// The images of one series.
class SeriesReferenceDataType {
  public:
    UIDDataType SeriesInstanceUID;
    CoreMultiDataType<InstanceReferenceDataType, unsigned int> ReferencedImageSequence;

    bool IsEmpty() const { return SeriesInstanceUID.IsEmpty() && ReferencedImageSequence.IsEmpty(); }
    void Clear();
    bool IsModified() const { return SeriesInstanceUID.IsModified() && ReferencedImageSequence.IsModified(); }
    void SetModified(bool modified);
    std::string ToDisplayString() const { return "WIP...."; }

    // Null when the image is not there.
    const InstanceReferenceDataType* FindInstance(const UIDDataType& instance) const;
    // False for a reference without SOP class or UID, and for an image that is there already.
    bool AddInstanceReference(const InstanceReferenceDataType& reference);
};

// The plain row cannot name images: everything that adds or looks up one is false.
class PresentationStateDataRow
    : public RowLevel<PresentationStateDataRow, InstanceDataRow, DataRowType::PresentationState> {
  public:
    PresentationStateDataRow();
    ~PresentationStateDataRow() override;

    DateTimeDataType PresentationCreationDateAndTime;
    StringDataType ContentLabel;
    WStringDataType ContentDescription;
    PersonNameDataType ContentCreatorsName;

    // Without frame numbers the whole image is meant. False when the image has no UID or is named already.
    virtual bool AddReferencedImage(const UIDDataType& series, const UIDDataType& instance,
                                    SOPClass::Enum sopClass, const FrameNumbers& frames = {});
    // The same for an image in a patient data set, where its series is found.
    bool AddReferencedInstance(const InstanceDataRow& instance, const FrameNumbers& frames = {});

    virtual bool IsImageReferenced(const UIDDataType& instance) const;
    // The frame is named by its number; an image that is named as a whole does not count.
    virtual bool IsImageFrameReferenced(const UIDDataType& instance, unsigned int frame) const;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&PresentationStateDataRow::PresentationCreationDateAndTime,
              {Id::PresentationCreationDate, Id::PresentationCreationTime});
        visit(&PresentationStateDataRow::ContentLabel, Id::ContentLabel);
        visit(&PresentationStateDataRow::ContentDescription, Id::ContentDescription);
        visit(&PresentationStateDataRow::ContentCreatorsName, Id::ContentCreatorsName);
    }
};

class GrayscalePresentationStateDataRow
    : public RowLevel<GrayscalePresentationStateDataRow, PresentationStateDataRow,
                      DataRowType::GrayscalePresentationState> {
  public:
    GrayscalePresentationStateDataRow();
    ~GrayscalePresentationStateDataRow() override;

    CoreMultiDataType<SeriesReferenceDataType, unsigned int> ReferencedSeriesSequence;

    bool AddReferencedImage(const UIDDataType& series, const UIDDataType& instance, SOPClass::Enum sopClass,
                            const FrameNumbers& frames = {}) override;
    bool IsImageReferenced(const UIDDataType& instance) const override;
    bool IsImageFrameReferenced(const UIDDataType& instance, unsigned int frame) const override;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&GrayscalePresentationStateDataRow::ReferencedSeriesSequence, Id::ReferencedSeriesSequence);
    }

  private:
    SeriesReferenceDataType& GetOrAddSeries(const UIDDataType& series);
};

extern template class RowLevel<PresentationStateDataRow, InstanceDataRow, DataRowType::PresentationState>;
extern template class RowLevel<GrayscalePresentationStateDataRow, PresentationStateDataRow,
                               DataRowType::GrayscalePresentationState>;

}  // namespace BrelmontDental::DataModule
