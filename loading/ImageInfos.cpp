#include "loading/ImageInfos.h"

#include "datamodel/core/ImageExposure.h"
#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/EncapsulatedDocumentDataRow.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "loading/DeviceFamily.h"
#include "loading/PixelSpacing.h"

namespace {

using namespace BrelmontDental::DataModule;

template <typename Value>
void TakeText(const Value& value, std::string& text) {
    if (!value.IsEmpty()) text = value.ToDisplayString();
}

void FillPatient(const PatientDataRow& patient, ImageInfos& infos) {
    if (!patient.PatientsName.IsEmpty()) infos.patientName = patient.PatientsName.Join(" ", " ");
    TakeText(patient.PatientID, infos.patientId);
}

void FillStudy(const StudyDataRow& study, ImageInfos& infos) {
    TakeText(study.StudyID, infos.studyId);
    if (study.StudyDate.IsEmpty()) return;
    infos.studyDateTimeText = study.StudyDate.ToDisplayString();
    infos.studyDate = study.StudyDate.Format(DateTimeKind::Date);
    infos.studyTime = study.StudyDate.Format(DateTimeKind::Time);
    infos.studyDateTime = study.StudyDate.Format(DateTimeKind::DateTime);
}

void FillGeometry(const ImagePixelDataType& pixel, unsigned int frameIndex, ImageInfos& infos) {
    const auto take = [&infos](const auto& source) {
        infos.columns = static_cast<int>(source.Columns.GetValue());
        infos.rows = static_cast<int>(source.Rows.GetValue());
        infos.samplesPerPixel = static_cast<int>(source.SamplesPerPixel.GetValue());
        infos.bitsStored = static_cast<int>(source.BitsStored.GetValue());
    };
    const FrameDataType* const frame = pixel.Frames.GetFrame(frameIndex);
    if (frame && !frame->IsIncomplete())
        take(pixel.Frames);
    else
        take(pixel);
}

void TakeSpacing(const PixelSpacingValue& spacing, float& x, float& y) {
    x = static_cast<float>(spacing.GetAt(PixelAxes::Column).GetValue());
    y = static_cast<float>(spacing.GetAt(PixelAxes::Row).GetValue());
}

void FillImage(const ImageDataRow& image, unsigned int frame, ImageInfos& infos) {
    infos.deviceFamily = GetProcessingFamily(&image);
    infos.path = image.SourceFile.GetValue();
    if (!image.SOPInstanceUID.IsEmpty()) infos.sopInstanceUid = image.SOPInstanceUID.GetValue();
    TakeText(image.ImageComments, infos.comments);
    infos.frameCount = image.NumberOfFrames.GetValue();
    FillGeometry(image.ImagePixel, frame, infos);
    infos.windowing = GetWindowing(image.ImagePixel);
    PixelSpacingValue spacing;
    if (ResolvePixelSpacing(&image, GetEquipmentOfInstance(&image), spacing))
        TakeSpacing(spacing, infos.pixelSpacingX, infos.pixelSpacingY);
    TakeSpacing(GetImagerPixelSpacing(&image), infos.imagerPixelSpacingX, infos.imagerPixelSpacingY);
}

// One of our programs made the instance.
bool IsOwnInstance(const InstanceDataRow& row) {
    return !row.SOPInstanceUID.IsEmpty() && row.SOPInstanceUID.GetValue().starts_with(GetUidRoot());
}

// Volumes of ours can be cuts through a volume, too.
ImageKind::Enum GetCraniofacialKind(const ImageDataRow& image) {
    if (!IsOwnInstance(image)) return ImageKind::Volume;
    if (GetProcessingFamily(&image) == DeviceFamily::PANOV6) return ImageKind::ThinSlices;
    const bool isDerived =
        image.ImageType.GetAt(ImageTypeCharacteristics::PixelData).HasValue(ImageType::Derived);
    const bool isVolume =
        image.ImageType.GetAt(ImageTypeCharacteristics::ModalitySpecific).HasValue(ImageType::Volume);
    return isDerived && !isVolume ? ImageKind::CrossSections : ImageKind::Volume;
}

}  // namespace

bool FillImageInfos(const InstanceDataRow* row, unsigned int frame, ImageInfos& infos) {
    infos = {};
    if (!GetPatientDataSet(row)) return false;
    infos.kind = GetImageKind(row);
    if (const auto* const image = dynamic_cast<const ImageDataRow*>(row)) FillImage(*image, frame, infos);
    if (const PatientDataRow* const patient = GetPatientOfInstance(row)) FillPatient(*patient, infos);
    if (const StudyDataRow* const study = GetStudyOfInstance(row)) FillStudy(*study, infos);
    return true;
}

ImageKind::Enum GetImageKind(const InstanceDataRow* row) {
    if (!row) return ImageKind::None;
    if (const auto* const image = dynamic_cast<const ImageDataRow*>(row)) {
        switch (image->SOPClassUID.GetValue()) {
            case SOPClass::CTImageStorage:
            case SOPClass::EnhancedCTImageStorage:
                return ImageKind::Volume;
            case SOPClass::XRay3DCraniofacialImageStorage:
                return GetCraniofacialKind(*image);
            default:
                return ImageKind::Image;
        }
    }
    if (row->IsKind(DataRowKind::EncapsulatedDocument)) return ImageKind::Report;
    const bool canHoldModel =
        row->IsKind(DataRowKind::RawData) || row->IsKind(DataRowKind::PresentationState);
    const bool isModel =
        canHoldModel && IsOwnInstance(*row) && row->CustomData.Contains("MESH_TREE_DESCRIPTION");
    return isModel ? ImageKind::Model : ImageKind::None;
}
