#include "datamodel/codes/Modality.h"

namespace BrelmontDental::DataModule {
namespace {

constexpr int retired = 1;  // by the standard

// clang-format off
constexpr CodeTerm terms[] = {
    {"??", "Unknown Modality", retired},
    {"CR", "Computed Radiography"},
    {"CT", "Computed Tomography"},
    {"MR", "Magnetic Resonance"},
    {"NM", "Nuclear Medicine"},
    {"US", "Ultrasound"},
    {"OT", "Other"},
    {"BI", "Biomagnetic imaging"},
    {"DG", "Diaphanography"},
    {"ES", "Endoscopy"},
    {"LS", "Laser surface scan"},
    {"PT", "Positron emission tomography (PET)"},
    {"RG", "Radiographic imaging (conventional film/screen)"},
    {"TG", "Thermography"},
    {"XA", "X-Ray Angiography"},
    {"RF", "Radio Fluoroscopy"},
    {"RTIMAGE", "Radiotherapy Image"},
    {"RTDOSE", "Radiotherapy Dose"},
    {"RTSTRUCT", "Radiotherapy Structure Set"},
    {"RTPLAN", "Radiotherapy Plan"},
    {"RTRECORD", "RT Treatment Record"},
    {"HC", "Hard Copy"},
    {"DX", "Digital Radiography"},
    {"MG", "Mammography"},
    {"IO", "Intra_oral Radiography"},
    {"PX", "Panoramic X-Ray"},
    {"GM", "General Microscopy"},
    {"SM", "Slide Microscopy"},
    {"XC", "External-camera Photography"},
    {"PR", "Presentation State"},
    {"AU", "Audio"},
    {"ECG", "Electrocardiography"},
    {"EPS", "Cardiac Electrophysiology"},
    {"HD", "Hemodynamic Waveform"},
    {"SR", "SR Document"},
    {"IVUS", "Intravascular Ultrasound"},
    {"OP", "Ophthalmic Photography"},
    {"SMR", "Stereometric Relationship"},
    {"AR", "Autorefraction"},
    {"KER", "Keratometry"},
    {"VA", "Visual Acuity"},
    {"SRF", "Subjective Refraction"},
    {"OCT", "Optical Coherence Tomography (non-Ophthalmic)"},
    {"LEN", "Lensometry"},
    {"OPV", "Ophthalmic Visual Field"},
    {"OPM", "Ophthalmic Mapping"},
    {"OAM", "Ophthalmic Axial Measurements"},
    {"RESP", "Respiratory Waveform"},
    {"KO", "Key Object Selection"},
    {"SEG", "Segmentation"},
    {"REG", "Registration"},
    {"OPT", "Ophthalmic Tomography"},
    {"BDUS", "Bone Densitometry (ultrasound)"},
    {"BMD", "Bone Densitometry (X-Ray)"},
    {"DOC", "Document"},
    {"FID", "Fiducials"},
    {"PLAN", "Plan"},
    {"IOL", "Intraocular Lens Data"},
    {"IVOCT", "Intravascular Optical Coherence Tomography"},
    {"DS", "Digital Substraction Angiography (retired)", retired},
    {"CF", "Cinefluorography (retired)", retired},
    {"DF", "Digital fluoroscopy (retired)", retired},
    {"VF", "Videofluorography (retired)", retired},
    {"AS", "Angioscopy (retired)", retired},
    {"CS", "Cystoscopy (retired)", retired},
    {"EC", "Echocardiography (retired)", retired},
    {"LP", "Laparoscopy (retired)", retired},
    {"FA", "Fluorescein angiography (retired)", retired},
    {"CP", "Culposcopy (retired)", retired},
    {"DM", "Digital microscopy (retired)", retired},
    {"FS", "Fundoscopy (retired)", retired},
    {"MA", "Magnetic resonance angiography (retired)", retired},
    {"MS", "Magnetic resonance spectroscopy (retired)", retired},
    {"CD", "Color flow Doppler (retired)", retired},
    {"DD", "Duplex Doppler (retired)", retired},
    {"ST", "Single-photon emission computed tomography (SPECT) (retired)", retired},
    {"OPR", "Ophthalmic Refraction (retired)", retired},
};
// clang-format on
static_assert(std::size(terms) == 77);

constexpr auto order = OrderByCode(terms);

}  // namespace

constinit const CodeList Modality::Codes{terms, terms[0].description, {}, order};

}  // namespace BrelmontDental::DataModule
