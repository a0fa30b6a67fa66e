#include "datamodel/xml/XmlImage.h"

#include "datamodel/codes/PanoPrograms.h"
#include "datamodel/core/ImageExposure.h"
#include "datamodel/core/rows/CrImageDataRow.h"
#include "datamodel/core/rows/CtImageDataRow.h"
#include "datamodel/core/rows/DxImageDataRow.h"
#include "datamodel/core/rows/ScImageDataRow.h"
#include "datamodel/core/rows/XRay3DCraniofacialImageDataRow.h"
#include "datamodel/xml/XmlRowFields.h"

namespace BrelmontDental::DataModule::DataAdapterModule {
namespace {

using Field = XmlFieldName;

constexpr const char* listSeparator = "\\";

template <class Row, class Visitor>
void VisitPixelFields(Row& row, const Visitor& visit) {
    visit(Field::ImageComments, row.ImageComments);
    visit(Field::ImageColumns, row.ImagePixel.Columns);
    visit(Field::ImageRows, row.ImagePixel.Rows);
    visit(Field::ImageBitsStored, row.ImagePixel.BitsStored);
    visit(Field::ImageBitsAllocated, row.ImagePixel.BitsAllocated);
    visit(Field::ImageSamplesPerPixel, row.ImagePixel.SamplesPerPixel);
    visit(Field::ImagePhotometricInterpretation, row.ImagePixel.PhotometricInterpretation);
}

// Counted from 0 in the document
void WriteRepresentativeFrame(const ImageDataRow& row, const VornexTiXmlElement& image) {
    const auto* const volume = dynamic_cast<const XRay3DCraniofacialImageDataRow*>(&row);
    if (!volume || volume->RepresentativeFrameNumber.IsEmpty()) return;
    const int frame = volume->RepresentativeFrameNumber.GetValue();
    const int count = row.NumberOfFrames.GetValue();
    if (count > 1 && frame >= 1 && frame <= count)
        WriteXmlField(image, Field::ImageRepresentativeFrameIndex, IntToString(frame - 1));
}

const DateTimeDataType& GetImageDate(const ImageDataRow& row) {
    if (!row.AcquisitionDateAndTime.IsEmpty()) return row.AcquisitionDateAndTime;
    const auto* const capture = dynamic_cast<const ScImageDataRow*>(&row);
    return capture && row.ContentDateAndTime.IsEmpty() ? capture->DateTimeOfSecondaryCapture
                                                       : row.ContentDateAndTime;
}

void WriteLaterality(const ImageDataRow& row, const XmlFieldWriter& write) {
    if (const auto* dx = dynamic_cast<const DxImageDataRow*>(&row))
        write(Field::ImageLaterality, dx->ImageLaterality);
    if (const auto* volume = dynamic_cast<const XRay3DCraniofacialImageDataRow*>(&row))
        write(Field::ImageLaterality,
              volume->SharedFunctionalGroupsSequence->FrameAnatomySequence->FrameLaterality);
}

void WriteTeeth(const ImageDataRow& row, const VornexTiXmlElement& image) {
    const TeethValue teeth = GetImageTeeth(&row);
    if (teeth.IsEmpty()) return;
    const VornexTiXmlElement list = image.NewChild(GetXmlTypeName(XmlElementType::Teeth));
    for (const auto& [position, item] : teeth) {
        const ToothNumber::Enum tooth = item.GetValue();
        const VornexTiXmlElement element = list.NewChild(GetXmlTypeName(XmlElementType::Tooth));
        element.SetAttribute("key", ToothNumber::ToCodeValue(tooth));
        element.SetAttribute("iso", ToothNumber::ToIsoText(tooth));
        element.SetAttribute("us", ToothNumber::ToUniversalText(tooth));
        element.SetAttribute("meaning", ToothNumber::ToCodeMeaning(tooth));
    }
}

// Plates and slices keep it as a whole number.
void WriteExposureTime(const ImageDataRow& row, const VornexTiXmlElement& image) {
    constexpr const char* meaning = "Time of X-Ray exposure in milliseconds (ms)";
    if (const auto* ct = dynamic_cast<const CtImageDataRow*>(&row))
        WriteXmlValue(image, Field::ImageExposureTime, ct->ExposureTime, meaning);
    else if (const auto* cr = dynamic_cast<const CrImageDataRow*>(&row))
        WriteXmlValue(image, Field::ImageExposureTime, cr->ExposureTime, meaning);
    else
        WriteXmlValue(image, Field::ImageExposureTime, GetExposureTime(&row), meaning);
}

void WriteExposure(const ImageDataRow& row, const VornexTiXmlElement& image) {
    const auto* const dx = dynamic_cast<const DxImageDataRow*>(&row);
    WriteXmlValue(image, Field::ImageKVP, GetTubeVoltage(&row),
                  "Peak kilo voltage output of the x-ray generator used");
    WriteXmlValue(image, Field::ImageXRayTubeCurrent, GetTubeCurrent(&row),
                  "X-Ray Tube Current in microamperes (uA)");
    WriteExposureTime(row, image);
    if (dx)
        WriteXmlValue(image, Field::ImageRelativeXRayExposure, dx->RelativeXRayExposure,
                      "Indication of the applied dose, in manufacturer specific units");
    WriteXmlValue(image, Field::ImageAreaDoseProduct, GetAreaDoseProduct(&row),
                  "X-Ray dose in decigray times square centimeters (dGy*cm*cm)");
    if (dx)
        WriteXmlValue(image, Field::ImageDoseWidthProduct, dx->Vornex_DoseWidthProduct,
                      "X-Ray dose in milligray times millimeters (mGy*mm)");
}

void WriteHolder(const ImageDataRow& row, const VornexTiXmlElement& image) {
    const auto* const plate = dynamic_cast<const CrImageDataRow*>(&row);
    if (!plate) return;
    WriteXmlValue(image, Field::ImageHolderType, plate->Vask_HolderType, "Holder Type");
    WriteXmlValue(image, Field::ImageHolderPosition, plate->Vask_HolderPosition, "Holder Position");
}

}  // namespace

void WriteXmlImage(const ImageDataRow& row, const VornexTiXmlElement& instance) {
    const VornexTiXmlElement image = instance.NewChild(GetXmlTypeName(XmlElementType::Image));
    const XmlFieldWriter write(image);
    VisitPixelFields(row, write);
    const PixelSpacingValue spacing = GetImagerPixelSpacing(&row);
    if (!spacing.IsEmpty())
        WriteXmlField(image, Field::ImageImagerPixelSpacing, spacing.ToDisplayString(" \\ "));
    write(Field::ImageNumberOfFrames, row.NumberOfFrames);
    WriteRepresentativeFrame(row, image);
    write(Field::ImagePatientOrientation, row.PatientOrientation);
    write(Field::ImageDate, GetImageDate(row));
    WriteXmlRegion(row, image);
    WriteLaterality(row, write);
    WriteTeeth(row, image);
    WriteExposure(row, image);
    const NumberDataType<int> program = GetProgramNumber(&row);
    WriteXmlValue(image, Field::ImageProgramNumber, program,
                  PanoProgramIdToName(program.GetValue(), "(n/a)"));
    // Annotations hang on the row while a program works with them.
    WriteXmlField(image, Field::ImageHasAnnotations, row.GetExtension() ? "yes" : "no");
    WriteHolder(row, image);
    write(Field::ImageDicomType, row.ImageType);
}

void ReadXmlImage(const VornexTiXmlElement& image, ImageDataRow& row) {
    const XmlFieldReader read(image, XmlElementType::Image);
    VisitPixelFields(row, read);
    read(Field::ImageNumberOfFrames, row.NumberOfFrames);
    read(Field::ImagePatientOrientation, row.PatientOrientation);
}

void WriteXmlRegion(const InstanceDataRow& row, const VornexTiXmlElement& element) {
    const AnatomicRegionValue region = GetImageRegion(&row);
    if (region.IsEmpty()) return;
    const AnatomicRegion::Enum known = region.GetValue();
    WriteXmlField(element, Field::ImageAnatomicRegion, GetXmlValueText(region.CodeValue),
                  known ? AnatomicRegion::ToMeaning(known) : GetXmlValueText(region.CodeMeaning));
    std::vector<std::string> codes, meanings;
    for (const auto& [position, modifier] : region.Modifiers) {
        codes.push_back(GetXmlValueText(modifier.CodeValue));
        meanings.push_back(GetXmlValueText(modifier.CodeMeaning));
    }
    if (!codes.empty())
        WriteXmlField(element, Field::ImageAnatomicRegionModifiers, Join(codes, listSeparator),
                      Join(meanings, listSeparator));
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule
