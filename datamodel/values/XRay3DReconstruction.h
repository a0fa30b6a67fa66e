#pragma once

// Which program made a 3D image out of its projections, and how: one item of the X-Ray 3D Reconstruction
// Sequence. Beside it two terms that only such images have.

#include "datamodel/codes/CodedValue.h"
#include "datamodel/codes/FilterTerms.h"
#include "datamodel/values/SequenceItem.h"
#include "datamodel/values/WStringDataType.h"

namespace BrelmontDental::DataModule {

struct EquipmentCoordinateSystemIdentification : CodedTerms<EquipmentCoordinateSystemIdentification> {
    enum Enum : int { Unknown, Isocenter };
    static const CodeList Codes;
    friend EquipmentCoordinateSystemIdentification CodeScope(Enum);
};

struct ContentQualification : CodedTerms<ContentQualification> {
    enum Enum : int { Unknown, Product, Research, Service };
    static const CodeList Codes;
    friend ContentQualification CodeScope(Enum);
};

class XRay3DReconstructionDataType : public SequenceItemDataType {
  public:
    WStringDataType ReconstructionDescription;
    WStringDataType ApplicationName;
    WStringDataType ApplicationVersion;
    WStringDataType ApplicationManufacturer;
    CodedStringDataType<DataModule::AlgorithmType::Enum> AlgorithmType;
    WStringDataType AlgorithmDescription;
    // Items of the acquisition sequence that the reconstruction used
    MultiCodedStringDataType<NumberDataType<int>, unsigned int> AcquisitionIndex;

    void Clear();
    // Neither program nor algorithm is named; descriptions do not count.
    bool IsEmpty() const;
};

extern template class CoreMultiDataType<XRay3DReconstructionDataType, unsigned int>;

}  // namespace BrelmontDental::DataModule
