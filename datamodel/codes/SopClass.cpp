#include "datamodel/codes/SopClass.h"

namespace BrelmontDental::DataModule {
namespace {

constexpr int image = 1;    // instances of the class carry an image
constexpr int retired = 2;  // by the standard

// clang-format off
constexpr CodeTerm terms[] = {
    {"", "Unknown SOP Class", retired},
    {"1.2.840.10008", "Unknown Image Storage (old DICOM images)", image | retired},
    {"1.2.840.10008.1.1", "Verification SOP Class"},
    {"1.2.840.10008.1.3.10", "Media Storage Directory Storage"},
    {"1.2.840.10008.1.9", "Basic Study Content Notification SOP Class (Retired)", retired},
    {"1.2.840.10008.1.20.1", "Storage Commitment Push Model SOP Class"},
    {"1.2.840.10008.1.20.2", "Storage Commitment Pull Model SOP Class (Retired)", retired},
    {"1.2.840.10008.1.40", "Procedural Event Logging SOP Class"},
    {"1.2.840.10008.1.42", "Substance Administration Logging SOP Class"},
    {"1.2.840.10008.3.1.2.1.1", "Detached Patient Management SOP Class (Retired)", retired},
    {"1.2.840.10008.3.1.2.1.4", "Detached Patient Management Meta SOP Class (Retired)", retired},
    {"1.2.840.10008.3.1.2.2.1", "Detached Visit Management SOP Class (Retired)", retired},
    {"1.2.840.10008.3.1.2.3.1", "Detached Study Management SOP Class (Retired)", retired},
    {"1.2.840.10008.3.1.2.3.2", "Study Component Management SOP Class (Retired)", retired},
    {"1.2.840.10008.3.1.2.3.3", "Modality Performed Procedure Step SOP Class"},
    {"1.2.840.10008.3.1.2.3.4", "Modality Performed Procedure Step Retrieve SOP Class"},
    {"1.2.840.10008.3.1.2.3.5", "Modality Performed Procedure Step Notification SOP Class"},
    {"1.2.840.10008.3.1.2.5.1", "Detached Results Management SOP Class (Retired)", retired},
    {"1.2.840.10008.3.1.2.5.4", "Detached Results Management Meta SOP Class (Retired)", retired},
    {"1.2.840.10008.3.1.2.5.5", "Detached Study Management Meta SOP Class (Retired)", retired},
    {"1.2.840.10008.3.1.2.6.1", "Detached Interpretation Management SOP Class (Retired)", retired},
    {"1.2.840.10008.5.1.1.1", "Basic Film Session SOP Class"},
    {"1.2.840.10008.5.1.1.2", "Basic Film Box SOP Class"},
    {"1.2.840.10008.5.1.1.4", "Basic Grayscale Image Box SOP Class"},
    {"1.2.840.10008.5.1.1.4.1", "Basic Color Image Box SOP Class"},
    {"1.2.840.10008.5.1.1.4.2", "Referenced Image Box SOP Class (Retired)", retired},
    {"1.2.840.10008.5.1.1.9", "Basic Grayscale Print Management Meta SOP Class"},
    {"1.2.840.10008.5.1.1.9.1", "Referenced Grayscale Print Management Meta SOP Class (Retired)", retired},
    {"1.2.840.10008.5.1.1.14", "Print Job SOP Class"},
    {"1.2.840.10008.5.1.1.15", "Basic Annotation Box SOP Class"},
    {"1.2.840.10008.5.1.1.16", "Printer SOP Class"},
    {"1.2.840.10008.5.1.1.16.376", "Printer Configuration Retrieval SOP Class"},
    {"1.2.840.10008.5.1.1.18", "Basic Color Print Management Meta SOP Class"},
    {"1.2.840.10008.5.1.1.18.1", "Referenced Color Print Management Meta SOP Class (Retired)", retired},
    {"1.2.840.10008.5.1.1.22", "VOI LUT Box SOP Class"},
    {"1.2.840.10008.5.1.1.23", "Presentation LUT SOP Class"},
    {"1.2.840.10008.5.1.1.24", "Image Overlay Box SOP Class (Retired)", retired},
    {"1.2.840.10008.5.1.1.24.1", "Basic Print Image Overlay Box SOP Class (Retired)", retired},
    {"1.2.840.10008.5.1.1.26", "Print Queue Management SOP Class (Retired)", retired},
    {"1.2.840.10008.5.1.1.27", "Stored Print Storage SOP Class (Retired)", retired},
    {"1.2.840.10008.5.1.1.29", "Hardcopy Grayscale Image Storage SOP Class (Retired)", retired},
    {"1.2.840.10008.5.1.1.30", "Hardcopy Color Image Storage SOP Class (Retired)", retired},
    {"1.2.840.10008.5.1.1.31", "Pull Print Request SOP Class (Retired)", retired},
    {"1.2.840.10008.5.1.1.32", "Pull Stored Print Management Meta SOP Class (Retired)", retired},
    {"1.2.840.10008.5.1.1.33", "Media Creation Management SOP Class UID"},
    {"1.2.840.10008.5.1.4.1.1.1", "Computed Radiography Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.1.1", "Digital X-Ray Image Storage - For Presentation", image},
    {"1.2.840.10008.5.1.4.1.1.1.1.1", "Digital X-Ray Image Storage - For Processing", image},
    {"1.2.840.10008.5.1.4.1.1.1.2", "Digital Mammography X-Ray Image Storage - For Presentation", image},
    {"1.2.840.10008.5.1.4.1.1.1.2.1", "Digital Mammography X-Ray Image Storage - For Processing", image},
    {"1.2.840.10008.5.1.4.1.1.1.3", "Digital Intra-oral X-Ray Image Storage - For Presentation", image},
    {"1.2.840.10008.5.1.4.1.1.1.3.1", "Digital Intra-oral X-Ray Image Storage - For Processing", image},
    {"1.2.840.10008.5.1.4.1.1.2", "CT Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.2.1", "Enhanced CT Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.3", "Ultrasound Multi-frame Image Storage (Retired)", image | retired},
    {"1.2.840.10008.5.1.4.1.1.3.1", "Ultrasound Multi-frame Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.4", "MR Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.4.1", "Enhanced MR Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.4.2", "MR Spectroscopy Storage", image},
    {"1.2.840.10008.5.1.4.1.1.5", "Nuclear Medicine Image Storage (Retired)", image | retired},
    {"1.2.840.10008.5.1.4.1.1.6", "Ultrasound Image Storage (Retired)", image | retired},
    {"1.2.840.10008.5.1.4.1.1.6.1", "Ultrasound Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.7", "Secondary Capture Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.7.1", "Multi-frame Single Bit Secondary Capture Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.7.2", "Multi-frame Grayscale Byte Secondary Capture Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.7.3", "Multi-frame Grayscale Word Secondary Capture Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.7.4", "Multi-frame True Color Secondary Capture Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.8", "Standalone Overlay Storage (Retired)", retired},
    {"1.2.840.10008.5.1.4.1.1.9", "Standalone Curve Storage (Retired)", retired},
    {"1.2.840.10008.5.1.4.1.1.9.1", "Waveform Storage - Trial (Retired)", retired},
    {"1.2.840.10008.5.1.4.1.1.9.1.1", "12-lead ECG Waveform Storage"},
    {"1.2.840.10008.5.1.4.1.1.9.1.2", "General ECG Waveform Storage"},
    {"1.2.840.10008.5.1.4.1.1.9.1.3", "Ambulatory ECG Waveform Storage"},
    {"1.2.840.10008.5.1.4.1.1.9.2.1", "Hemodynamic Waveform Storage"},
    {"1.2.840.10008.5.1.4.1.1.9.3.1", "Cardiac Electrophysiology Waveform Storage"},
    {"1.2.840.10008.5.1.4.1.1.9.4.1", "Basic Voice Audio Waveform Storage"},
    {"1.2.840.10008.5.1.4.1.1.10", "Standalone Modality LUT Storage (Retired)", retired},
    {"1.2.840.10008.5.1.4.1.1.11", "Standalone VOI LUT Storage (Retired)", retired},
    {"1.2.840.10008.5.1.4.1.1.11.1", "Grayscale Softcopy Presentation State Storage SOP Class"},
    {"1.2.840.10008.5.1.4.1.1.11.2", "Color Softcopy Presentation State Storage SOP Class"},
    {"1.2.840.10008.5.1.4.1.1.11.3", "Pseudo-Color Softcopy Presentation State Storage SOP Class"},
    {"1.2.840.10008.5.1.4.1.1.11.4", "Blending Softcopy Presentation State Storage SOP Class"},
    {"1.2.840.10008.5.1.4.1.1.12.1", "X-Ray Angiographic Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.12.1.1", "Enhanced XA Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.12.2", "X-Ray Radiofluoroscopic Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.12.2.1", "Enhanced XRF Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.13.1.1", "X-Ray 3D Angiographic Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.13.1.2", "X-Ray 3D Craniofacial Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.12.3", "X-Ray Angiographic Bi-Plane Image Storage (Retired)", image | retired},
    {"1.2.840.10008.5.1.4.1.1.20", "Nuclear Medicine Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.66", "Raw Data Storage"},
    {"1.2.840.10008.5.1.4.1.1.66.1", "Spatial Registration Storage"},
    {"1.2.840.10008.5.1.4.1.1.66.2", "Spatial Fiducials Storage"},
    {"1.2.840.10008.5.1.4.1.1.66.3", "Deformable Spatial Registration Storage"},
    {"1.2.840.10008.5.1.4.1.1.66.4", "Segmentation Storage"},
    {"1.2.840.10008.5.1.4.1.1.67", "Real World Value Mapping Storage"},
    {"1.2.840.10008.5.1.4.1.1.77.1", "VL Image Storage - Trial (Retired)", image | retired},
    {"1.2.840.10008.5.1.4.1.1.77.2", "VL Multi-frame Image Storage - Trial (Retired)", image | retired},
    {"1.2.840.10008.5.1.4.1.1.77.1.1", "VL Endoscopic Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.77.1.1.1", "Video Endoscopic Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.77.1.2", "VL Microscopic Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.77.1.2.1", "Video Microscopic Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.77.1.3", "VL Slide-Coordinates Microscopic Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.77.1.4", "VL Photographic Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.77.1.4.1", "Video Photographic Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.77.1.5.1", "Ophthalmic Photography 8 Bit Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.77.1.5.2", "Ophthalmic Photography 16 Bit Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.77.1.5.3", "Stereometric Relationship Storage"},
    {"1.2.840.10008.5.1.4.1.1.77.1.5.4", "Ophthalmic Tomography Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.88.1", "Text SR Storage - Trial (Retired)", retired},
    {"1.2.840.10008.5.1.4.1.1.88.2", "Audio SR Storage - Trial (Retired)", retired},
    {"1.2.840.10008.5.1.4.1.1.88.3", "Detail SR Storage - Trial (Retired)", retired},
    {"1.2.840.10008.5.1.4.1.1.88.4", "Comprehensive SR Storage - Trial (Retired)", retired},
    {"1.2.840.10008.5.1.4.1.1.88.11", "Basic Text SR Storage"},
    {"1.2.840.10008.5.1.4.1.1.88.22", "Enhanced SR Storage"},
    {"1.2.840.10008.5.1.4.1.1.88.33", "Comprehensive SR Storage"},
    {"1.2.840.10008.5.1.4.1.1.88.40", "Procedure Log Storage"},
    {"1.2.840.10008.5.1.4.1.1.88.50", "Mammography CAD SR Storage"},
    {"1.2.840.10008.5.1.4.1.1.88.59", "Key Object Selection Document Storage"},
    {"1.2.840.10008.5.1.4.1.1.88.65", "Chest CAD SR Storage"},
    {"1.2.840.10008.5.1.4.1.1.88.67", "X-Ray Radiation Dose SR Storage"},
    {"1.2.840.10008.5.1.4.1.1.104.1", "Encapsulated PDF Storage"},
    {"1.2.840.10008.5.1.4.1.1.104.2", "Encapsulated CDA Storage"},
    {"1.2.840.10008.5.1.4.1.1.128", "Positron Emission Tomography Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.129", "Standalone PET Curve Storage (Retired)", retired},
    {"1.2.840.10008.5.1.4.1.1.481.1", "RT Image Storage", image},
    {"1.2.840.10008.5.1.4.1.1.481.2", "RT Dose Storage"},
    {"1.2.840.10008.5.1.4.1.1.481.3", "RT Structure Set Storage"},
    {"1.2.840.10008.5.1.4.1.1.481.4", "RT Beams Treatment Record Storage"},
    {"1.2.840.10008.5.1.4.1.1.481.5", "RT Plan Storage"},
    {"1.2.840.10008.5.1.4.1.1.481.6", "RT Brachy Treatment Record Storage"},
    {"1.2.840.10008.5.1.4.1.1.481.7", "RT Treatment Summary Record Storage"},
    {"1.2.840.10008.5.1.4.1.1.481.8", "RT Ion Plan Storage"},
    {"1.2.840.10008.5.1.4.1.1.481.9", "RT Ion Beams Treatment Record Storage"},
    {"1.2.840.10008.5.1.4.1.2.1.1", "Patient Root Query/Retrieve Information Model - FIND"},
    {"1.2.840.10008.5.1.4.1.2.1.2", "Patient Root Query/Retrieve Information Model - MOVE"},
    {"1.2.840.10008.5.1.4.1.2.1.3", "Patient Root Query/Retrieve Information Model - GET"},
    {"1.2.840.10008.5.1.4.1.2.2.1", "Study Root Query/Retrieve Information Model - FIND"},
    {"1.2.840.10008.5.1.4.1.2.2.2", "Study Root Query/Retrieve Information Model - MOVE"},
    {"1.2.840.10008.5.1.4.1.2.2.3", "Study Root Query/Retrieve Information Model - GET"},
    {"1.2.840.10008.5.1.4.1.2.3.1", "Patient/Study Only Query/Retrieve Information Model - FIND (Retired)", retired},
    {"1.2.840.10008.5.1.4.1.2.3.2", "Patient/Study Only Query/Retrieve Information Model - MOVE (Retired)", retired},
    {"1.2.840.10008.5.1.4.1.2.3.3", "Patient/Study Only Query/Retrieve Information Model - GET (Retired)", retired},
    {"1.2.840.10008.5.1.4.31", "Modality Worklist Information Model - FIND"},
    {"1.2.840.10008.5.1.4.32.1", "General Purpose Worklist Information Model - FIND"},
    {"1.2.840.10008.5.1.4.32.2", "General Purpose Scheduled Procedure Step SOP Class"},
    {"1.2.840.10008.5.1.4.32.3", "General Purpose Performed Procedure Step SOP Class"},
    {"1.2.840.10008.5.1.4.32", "General Purpose Worklist Management Meta SOP Class"},
    {"1.2.840.10008.5.1.4.33", "Instance Availability Notification SOP Class"},
    {"1.2.840.10008.5.1.4.34.1", "RT Beams Delivery Instruction Storage (Supp 74 Frozen Draft)"},
    {"1.2.840.10008.5.1.4.34.2", "RT Conventional Machine Verification (Supp 74 Frozen Draft)"},
    {"1.2.840.10008.5.1.4.34.3", "RT Ion Machine Verification (Supp 74 Frozen Draft)"},
    {"1.2.840.10008.5.1.4.34.4.1", "Unified Procedure Step - Push SOP Class"},
    {"1.2.840.10008.5.1.4.34.4.2", "Unified Procedure Step - Watch SOP Class"},
    {"1.2.840.10008.5.1.4.34.4.3", "Unified Procedure Step - Pull SOP Class"},
    {"1.2.840.10008.5.1.4.34.4.4", "Unified Procedure Step - Event SOP Class"},
    {"1.2.840.10008.5.1.4.37.1", "General Relevant Patient Information Query"},
    {"1.2.840.10008.5.1.4.37.2", "Breast Imaging Relevant Patient Information Query"},
    {"1.2.840.10008.5.1.4.37.3", "Cardiac Relevant Patient Information Query"},
    {"1.2.840.10008.5.1.4.38.1", "Hanging Protocol Storage"},
    {"1.2.840.10008.5.1.4.38.2", "Hanging Protocol Information Model - FIND"},
    {"1.2.840.10008.5.1.4.38.3", "Hanging Protocol Information Model - MOVE"},
    {"1.2.840.10008.5.1.4.41", "Product Characteristics Query SOP Class"},
    {"1.2.840.10008.5.1.4.42", "Substance Approval Query SOP Class"},
    {"2.999.3.41.6.20.1", "Vornex Private Report SOP Class"},
};
// clang-format on
static_assert(std::size(terms) == 165);

constexpr auto order = OrderByCode(terms);

}  // namespace

constinit const CodeList SOPClass::Codes{terms, terms[0].description, {}, order};

bool SOPClass::IsNonImageStorage(int value) { return (GetEntryOrUnknown(value).detail & image) == 0; }

SOPClass::Enum SOPClass::FromModality(Modality::Enum modality) {
    switch (modality) {
        case Modality::CR:
            return ComputedRadiographyImageStorage;
        case Modality::CT:
            return CTImageStorage;
        case Modality::MR:
            return MRImageStorage;
        case Modality::NM:
            return NuclearMedicineImageStorage;
        case Modality::US:
            return UltrasoundImageStorage;
        case Modality::OT:
            return SecondaryCaptureImageStorage;
        case Modality::XA:
            return XRayAngiographicImageStorage;
        default:
            return UnknownImageStorage;
    }
}

}  // namespace BrelmontDental::DataModule
