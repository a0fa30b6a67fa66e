#include "datamodel/values/XRay3DReconstruction.h"

namespace BrelmontDental::DataModule {

namespace {

constexpr CodeTerm coordinateSystemTerms[] = {{"", "Unknown"}, {"ISOCENTER", "Iso Center"}};

constexpr CodeTerm qualificationTerms[] = {
    {"", "Unknown"}, {"PRODUCT", ""}, {"RESEARCH", ""}, {"SERVICE", ""}};

}  // namespace

constinit const CodeList EquipmentCoordinateSystemIdentification::Codes{coordinateSystemTerms, "", ""};
constinit const CodeList ContentQualification::Codes{qualificationTerms, "", ""};

void XRay3DReconstructionDataType::Clear() {
    ClearValues(ReconstructionDescription, ApplicationName, ApplicationVersion, ApplicationManufacturer,
                AlgorithmType, AlgorithmDescription, AcquisitionIndex);
    SetModified(false);
}

bool XRay3DReconstructionDataType::IsEmpty() const {
    return AreEmpty(ApplicationName, ApplicationVersion, ApplicationManufacturer, AlgorithmType);
}

template class CoreMultiDataType<XRay3DReconstructionDataType, unsigned int>;

}  // namespace BrelmontDental::DataModule
