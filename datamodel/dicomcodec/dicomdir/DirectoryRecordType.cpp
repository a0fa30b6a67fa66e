#include "datamodel/dicomcodec/dicomdir/DirectoryRecordType.h"

namespace BrelmontDental::DataModule {
namespace {

// clang-format off
constexpr CodeTerm terms[] = {
    {"??", "Unknown Directory Record Type"},
    {"PATIENT", ""},
    {"STUDY", ""},
    {"SERIES", ""},
    {"IMAGE", ""},
    {"RT DOSE", ""},
    {"RT STRUCTURE SET", ""},
    {"RT PLAN", ""},
    {"RT TREAT RECORD", ""},
    {"PRESENTATION", ""},
    {"WAVEFORM", ""},
    {"SR DOCUMENT", ""},
    {"KEY OBJECT DOC", ""},
    {"SPECTROSCOPY", ""},
    {"RAW DATA", ""},
    {"REGISTRATION", ""},
    {"FIDUCIAL", ""},
    {"HANGING PROTOCOL", ""},
    {"ENCAP DOC", ""},
    {"HL7 STRUC DOC", ""},
    {"VALUE MAP", ""},
    {"STEREOMETRIC", ""},
    {"PALETTE", ""},
    {"IMPLANT", ""},
    {"IMPLANT GROUP", ""},
    {"IMPLANT ASSY", ""},
    {"PLAN", ""},
    {"MEASUREMENT", ""},
    {"SURFACE", ""},
    {"PRIVATE", ""},
    {"PRINT QUEUE", ""},
    {"FILM SESSION", ""},
    {"FILM BOX", ""},
    {"IMAGE BOX", ""},
    {"OVERLAY", ""},
    {"MODALITY LUT", ""},
    {"VOI LUT", ""},
    {"CURVE", ""},
    {"TOPIC", ""},
    {"VISIT", ""},
    {"RESULTS", ""},
    {"INTERPRETATION", ""},
    {"STUDY COMPONENT", ""},
    {"STORED PRINT", ""},
    {"MRDR", ""},
};
// clang-format on
static_assert(std::size(terms) == DirectoryRecordType::Mrdr + 1);

}  // namespace

const CodeList DirectoryRecordType::Codes{terms, ""};

}  // namespace BrelmontDental::DataModule
