#include "tools/filetools/DicomFileUpdateHelper.h"

#include "datamodel/adapters/AddPatientRows.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/dicomcodec/DicomFileDataAdapter.h"
#include "platform/FileIo.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

constexpr int mostLossyBits = 12;

TransferSyntax::Enum ChooseLossySyntax(const DicomFileDataAdapter& file) {
    NumberDataType<int> allocated, stored;
    CodedStringDataType<PhotometricInterpretation::Enum> colours;
    file.ReadElement(AttributeId::BitsAllocated, allocated);
    file.ReadElement(AttributeId::BitsStored, stored);
    file.ReadElement(AttributeId::PhotometricInterpretation, colours);
    // Neighbours in a palette need not look alike.
    if (allocated.IsEmpty() || stored.IsEmpty() || stored.GetValue() > mostLossyBits ||
        colours.HasValue(PhotometricInterpretation::PaletteColor))
        return TransferSyntax::Unknown;
    return allocated.GetValue() <= 8 ? TransferSyntax::JPEGBaseline_Process1
                                     : TransferSyntax::JPEGExtended_Process2_4;
}

// The Image Type of the file, but derived. Empty values keep their places.
void SetDerivedImageType(const DicomFileDataAdapter& file, ImageDataRow& image) {
    StringDataType text;
    file.ReadElement(AttributeId::ImageType, text);
    const std::size_t count = image.ImageType.FromString(text.GetValue());
    for (std::size_t i = 0; i < count; ++i) {
        auto& value = image.ImageType.Item(static_cast<ImageTypeCharacteristics::Enum>(i));
        if (value.IsEmpty()) value.SetValue(ImageType::Empty);
    }
    image.ImageType.Item(ImageTypeCharacteristics::PixelData).SetValue(ImageType::Derived);
    if (count < 2)
        image.ImageType.Item(ImageTypeCharacteristics::PatientExamination).SetValue(ImageType::Primary);
}

void MarkAsLossy(const DicomFileDataAdapter& file, ImageDataRow& image) {
    image.LossyImageCompression.SetValue(true);
    image.LossyImageCompressionMethod.Item(0).SetValue(LossyCompressionMethod::JPEG);
    image.SOPInstanceUID.SetValue(GenerateUID(UidKind::Instance));
    SetDerivedImageType(file, image);
}

}  // namespace

void DicomFileUpdateHelper::Reset() {
    m_dataSet = std::make_unique<PatientDataSet>();
    const auto rows = AddRowsForChanges(*m_dataSet, SOPClassValue(SOPClass::UnknownImageStorage));
    m_image = static_cast<ImageDataRow*>(rows->instance);
}

bool DicomFileUpdateHelper::Update(const std::string& source, const std::string& destination) {
    return Save(source, destination, TransferSyntax::Unknown);
}

bool DicomFileUpdateHelper::Save(const std::string& source, const std::string& destination,
                                 TransferSyntax::Enum transferSyntax) {
    return source != destination && !Platform::IsSameFile(source, destination) &&
           DicomFileDataAdapter(destination).UpdateFile(*m_image, source, transferSyntax, {});
}

bool DicomFileCompressionHelper::Compress(const std::string& source, const std::string& destination,
                                          bool lossy) {
    Reset();
    DicomFileDataAdapter file(source);
    if (!file.OpenForReading() || !file.HasElement(AttributeId::PixelData)) return false;
    if (!lossy)
        return Save(source, destination,
                    TransferSyntax::JPEGLosslessNonHierarchicalFirstOrderPrediction_Process14);
    const TransferSyntax::Enum transferSyntax = ChooseLossySyntax(file);
    if (transferSyntax == TransferSyntax::Unknown) return false;
    MarkAsLossy(file, GetImageRow());
    return Save(source, destination, transferSyntax);
}

bool DicomFileCompressionHelper::Decompress(const std::string& source, const std::string& destination) {
    Reset();
    DicomFileDataAdapter file(source);
    return file.OpenForReading() && file.HasElement(AttributeId::PixelData) &&
           Save(source, destination, TransferSyntax::ExplicitVRLittleEndian);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
