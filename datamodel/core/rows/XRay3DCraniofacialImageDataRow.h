#pragma once

// A volume in one file, slice by slice.

#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/RowLevel.h"
#include "datamodel/core/rows/RowValues.h"
#include "datamodel/values/FunctionalGroups.h"
#include "datamodel/values/XRay3DAcquisition.h"
#include "datamodel/values/XRay3DReconstruction.h"

namespace BrelmontDental::DataModule {

class XRay3DCraniofacialImageDataRow
    : public RowLevel<XRay3DCraniofacialImageDataRow, ImageDataRow, DataRowType::XRay3DCraniofacialImage> {
  public:
    XRay3DCraniofacialImageDataRow();
    ~XRay3DCraniofacialImageDataRow() override;

    MatrixDataType<NumberDataType<double>, 4, 4> ImageToEquipmentMappingMatrix;
    CodedStringDataType<DataModule::EquipmentCoordinateSystemIdentification::Enum>
        EquipmentCoordinateSystemIdentification;
    CodedStringDataType<DataModule::PixelPresentation::Enum> PixelPresentation;
    CodedStringDataType<DataModule::VolumetricProperties::Enum> VolumetricProperties;
    CodedStringDataType<DataModule::VolumeBasedCalculationTechnique::Enum> VolumeBasedCalculationTechnique;
    CodedStringDataType<DataModule::ContentQualification::Enum> ContentQualification;
    CoreMultiDataType<XRay3DReconstructionDataType, unsigned int> XRay3DReconstructionSequence;
    SingleSequenceItemDataType<XRay3DCraniofacialFunctionalGroupsDataType> SharedFunctionalGroupsSequence;
    CoreMultiDataType<XRay3DCraniofacialFunctionalGroupsDataType, unsigned int>
        PerFrameFunctionalGroupsSequence;
    NumberDataType<int> RepresentativeFrameNumber;
    CoreMultiDataType<XRay3DCraniofacialAcquisitionDataType, unsigned int> XRay3DAcquisitionSequence;

    template <class Visitor>
    static void VisitMembers(Visitor&& visit) {
        visit(&XRay3DCraniofacialImageDataRow::ImageToEquipmentMappingMatrix,
              Id::ImageToEquipmentMappingMatrix);
        visit(&XRay3DCraniofacialImageDataRow::EquipmentCoordinateSystemIdentification,
              Id::EquipmentCoordinateSystemIdentification);
        visit(&XRay3DCraniofacialImageDataRow::PixelPresentation, Id::PixelPresentation);
        visit(&XRay3DCraniofacialImageDataRow::VolumetricProperties, Id::VolumetricProperties);
        visit(&XRay3DCraniofacialImageDataRow::VolumeBasedCalculationTechnique,
              Id::VolumeBasedCalculationTechnique);
        visit(&XRay3DCraniofacialImageDataRow::ContentQualification, Id::ContentQualification);
        visit(&XRay3DCraniofacialImageDataRow::XRay3DReconstructionSequence,
              Id::XRay3DReconstructionSequence);
        visit(&XRay3DCraniofacialImageDataRow::SharedFunctionalGroupsSequence,
              Id::SharedFunctionalGroupsSequence);
        visit(&XRay3DCraniofacialImageDataRow::PerFrameFunctionalGroupsSequence,
              Id::PerFrameFunctionalGroupsSequence);
        visit(&XRay3DCraniofacialImageDataRow::RepresentativeFrameNumber, Id::RepresentativeFrameNumber);
        visit(&XRay3DCraniofacialImageDataRow::XRay3DAcquisitionSequence, Id::XRay3DAcquisitionSequence);
    }
};

extern template class RowLevel<XRay3DCraniofacialImageDataRow, ImageDataRow,
                               DataRowType::XRay3DCraniofacialImage>;

}  // namespace BrelmontDental::DataModule
