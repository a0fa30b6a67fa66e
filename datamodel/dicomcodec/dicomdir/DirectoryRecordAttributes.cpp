#include "datamodel/dicomcodec/dicomdir/DirectoryRecordAttributes.h"

#include <algorithm>

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using Type = DirectoryRecordType;

constexpr auto always = RecordAttribute::Always;
constexpr auto whenSet = RecordAttribute::WhenSet;
constexpr auto extension = RecordAttribute::Extension;

// clang-format off
constexpr RecordAttribute attributes[] = {
    {Type::Patient, 0x00100010, always},     // Patient's Name
    {Type::Patient, 0x00100020, always},     // Patient ID
    {Type::Patient, 0x00100030, extension},  // Patient's Birth Date
    {Type::Patient, 0x00100040, extension},  // Patient's Sex

    {Type::Study, 0x00080020, always},  // Study Date
    {Type::Study, 0x00080030, always},  // Study Time
    {Type::Study, 0x00080050, always},  // Accession Number
    {Type::Study, 0x00081030, always},  // Study Description
    {Type::Study, 0x0020000D, always},  // Study Instance UID
    {Type::Study, 0x00200010, always},  // Study ID

    {Type::Series, 0x00080060, always},     // Modality
    {Type::Series, 0x0020000E, always},     // Series Instance UID
    {Type::Series, 0x00200011, always},     // Series Number
    {Type::Series, 0x0008103E, extension},  // Series Description
    {Type::Series, 0x00081050, extension},  // Performing Physician's Name
    {Type::Series, 0x00080070, extension},  // Manufacturer
    {Type::Series, 0x00080080, extension},  // Institution Name
    {Type::Series, 0x00080081, extension},  // Institution Address
    {Type::Series, 0x00081040, extension},  // Institutional Department Name
    {Type::Series, 0x00081010, extension},  // Station Name
    {Type::Series, 0x00081090, extension},  // Manufacturer's Model Name

    {Type::Unknown, 0x00080012, extension},  // Instance Creation Date
    {Type::Unknown, 0x00080013, extension},  // Instance Creation Time
    {Type::Unknown, 0x00200013, always},     // Instance Number

    {Type::Image, 0x00080023, extension},  // Content Date
    {Type::Image, 0x00080033, extension},  // Content Time
    {Type::Image, 0x0008002A, extension},  // Acquisition DateTime
    {Type::Image, 0x00280008, extension},  // Number of Frames
    {Type::Image, 0x00080008, extension},  // Image Type
    {Type::Image, 0x00204000, extension},  // Image Comments
    {Type::Image, 0x00280010, extension},  // Rows
    {Type::Image, 0x00280011, extension},  // Columns
    {Type::Image, 0x00280100, extension},  // Bits Allocated
    {Type::Image, 0x00280101, extension},  // Bits Stored
    {Type::Image, 0x00280004, extension},  // Photometric Interpretation

    {Type::RawData, 0x00080023, always},     // Content Date
    {Type::RawData, 0x00080033, always},     // Content Time
    {Type::RawData, 0x0008002A, extension},  // Acquisition DateTime
    {Type::RawData, 0x00089123, extension},  // Creator-Version UID

    {Type::EncapsulatedDocument, 0x00080023, always},   // Content Date
    {Type::EncapsulatedDocument, 0x00080033, always},   // Content Time
    {Type::EncapsulatedDocument, 0x00420010, always},   // Document Title
    {Type::EncapsulatedDocument, 0x00420012, always},   // MIME Type of Encapsulated Document
    {Type::EncapsulatedDocument, 0x0040A043, always},   // Concept Name Code Sequence
    {Type::EncapsulatedDocument, 0x0040E001, whenSet},  // HL7 Instance Identifier

    {Type::Presentation, 0x00700082, always},   // Presentation Creation Date
    {Type::Presentation, 0x00700083, always},   // Presentation Creation Time
    {Type::Presentation, 0x00700080, always},   // Content Label
    {Type::Presentation, 0x00700081, always},   // Content Description
    {Type::Presentation, 0x00700084, always},   // Content Creator's Name
    {Type::Presentation, 0x00081115, whenSet},  // Referenced Series Sequence
    {Type::Presentation, 0x00700402, whenSet},  // Blending Sequence

    {Type::SrDocument, 0x0040A491, always},   // Completion Flag
    {Type::SrDocument, 0x0040A493, always},   // Verification Flag
    {Type::SrDocument, 0x00080023, always},   // Content Date
    {Type::SrDocument, 0x00080033, always},   // Content Time
    {Type::SrDocument, 0x0040A030, whenSet},  // Verification DateTime
    {Type::SrDocument, 0x0040A043, always},   // Concept Name Code Sequence
    {Type::SrDocument, 0x0040A730, whenSet},  // Content Sequence

    {Type::KeyObjectDocument, 0x00080023, always},   // Content Date
    {Type::KeyObjectDocument, 0x00080033, always},   // Content Time
    {Type::KeyObjectDocument, 0x0040A043, always},   // Concept Name Code Sequence
    {Type::KeyObjectDocument, 0x0040A730, whenSet},  // Content Sequence

    {Type::Waveform, 0x00080023, always},  // Content Date
    {Type::Waveform, 0x00080033, always},  // Content Time

    {Type::Spectroscopy, 0x00080008, always},   // Image Type
    {Type::Spectroscopy, 0x00080023, always},   // Content Date
    {Type::Spectroscopy, 0x00080033, always},   // Content Time
    {Type::Spectroscopy, 0x00089092, whenSet},  // Referenced Image Evidence Sequence
    {Type::Spectroscopy, 0x00280008, always},   // Number of Frames
    {Type::Spectroscopy, 0x00280010, always},   // Rows
    {Type::Spectroscopy, 0x00280011, always},   // Columns
    {Type::Spectroscopy, 0x00289001, always},   // Data Point Rows
    {Type::Spectroscopy, 0x00289002, always},   // Data Point Columns

    {Type::Registration, 0x00080023, always},  // Content Date
    {Type::Registration, 0x00080033, always},  // Content Time
    {Type::Registration, 0x00700080, always},  // Content Label
    {Type::Registration, 0x00700081, always},  // Content Description
    {Type::Registration, 0x00700084, always},  // Content Creator's Name

    {Type::Fiducial, 0x00080023, always},  // Content Date
    {Type::Fiducial, 0x00080033, always},  // Content Time
    {Type::Fiducial, 0x00700080, always},  // Content Label
    {Type::Fiducial, 0x00700081, always},  // Content Description
    {Type::Fiducial, 0x00700084, always},  // Content Creator's Name

    {Type::ValueMap, 0x00080023, always},  // Content Date
    {Type::ValueMap, 0x00080033, always},  // Content Time
    {Type::ValueMap, 0x00700080, always},  // Content Label
    {Type::ValueMap, 0x00700081, always},  // Content Description
    {Type::ValueMap, 0x00700084, always},  // Content Creator's Name

    {Type::Surface, 0x00080023, always},  // Content Date
    {Type::Surface, 0x00080033, always},  // Content Time
    {Type::Surface, 0x00700080, always},  // Content Label
    {Type::Surface, 0x00700081, always},  // Content Description
    {Type::Surface, 0x00700084, always},  // Content Creator's Name

    {Type::Measurement, 0x00080023, always},  // Content Date
    {Type::Measurement, 0x00080033, always},  // Content Time

    {Type::RtDose, 0x3004000A, always},  // Dose Summation Type

    {Type::RtStructureSet, 0x30060002, always},  // Structure Set Label
    {Type::RtStructureSet, 0x30060008, always},  // Structure Set Date
    {Type::RtStructureSet, 0x30060009, always},  // Structure Set Time

    {Type::RtPlan, 0x300A0002, always},  // RT Plan Label
    {Type::RtPlan, 0x300A0006, always},  // RT Plan Date
    {Type::RtPlan, 0x300A0007, always},  // RT Plan Time

    {Type::RtTreatmentRecord, 0x30080250, always},  // Treatment Date
    {Type::RtTreatmentRecord, 0x30080251, always},  // Treatment Time
};
// clang-format on

}  // namespace

std::span<const RecordAttribute> GetRecordAttributes() { return attributes; }

bool IsRecordAttribute(DirectoryRecordType::Enum type, std::uint32_t tag) {
    return std::any_of(std::begin(attributes), std::end(attributes), [=](const RecordAttribute& attribute) {
        return attribute.tag == tag && attribute.BelongsTo(type);
    });
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
