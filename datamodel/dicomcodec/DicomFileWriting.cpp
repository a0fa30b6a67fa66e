// The writing half of the adapter: new files of rows, and changed copies of files.

#include <algorithm>
#include <memory>

#include "datamodel/adapters/AddPatientRows.h"
#include "datamodel/adapters/DataTransformer.h"
#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/dicomcodec/DataSetTexts.h"
#include "datamodel/dicomcodec/DicomFileDataAdapter.h"
#include "datamodel/dicomcodec/DicomFileDataController.h"
#include "datamodel/dicomcodec/ElementEncoding.h"
#include "datamodel/dicomcodec/PixelDataAccess.h"
#include "datamodel/dicomcodec/mapping/RowMapping.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using Direction = ElementMapper::Direction;

// An instance and the rows above it.
struct RowChain {
    PatientDataRow* patient = nullptr;
    StudyDataRow* study = nullptr;
    SeriesDataRow* series = nullptr;
    EquipmentDataRow* equipment = nullptr;
    InstanceDataRow* instance = nullptr;

    bool IsComplete() const { return patient && study && series && equipment && instance; }
};

RowChain GetRowChain(InstanceDataRow& instance) {
    SeriesDataRow* const series = GetSeriesOfInstance(&instance);
    if (!series) return {};
    return {GetPatientOfInstance(&instance), GetStudyOfSeries(series), series, GetEquipmentOfSeries(series),
            &instance};
}

// Copies of all rows in another data set, linked to each other; incomplete when one could not be made.
RowChain CopyRowChain(const RowChain& source, PatientDataSet& target) {
    if (!source.IsComplete()) return {};
    const RowChain copies{target.NewPatientRowFrom(*source.patient), target.NewStudyRowFrom(*source.study),
                          target.NewSeriesRowFrom(*source.series),
                          target.NewEquipmentRowFrom(*source.equipment),
                          target.NewInstanceRowFrom(*source.instance)};
    const bool linked = copies.IsComplete() && target.AddPatient(copies.patient, false) &&
                        target.AddStudy(copies.patient, copies.study, false) &&
                        target.AddSeries(copies.study, copies.series, false) &&
                        target.AddEquipment(copies.series, copies.equipment) &&
                        target.AddInstance(copies.series, copies.instance, false);
    return linked ? copies : RowChain();
}

TransferSyntax::Enum GetPlainSyntax(DicomEncoding encoding) {
    if (encoding == DicomEncoding::ImplicitLittleEndian) return TransferSyntax::ImplicitVRLittleEndian;
    if (encoding == DicomEncoding::ExplicitBigEndian) return TransferSyntax::ExplicitVRBigEndian;
    return TransferSyntax::ExplicitVRLittleEndian;
}

int ReadInt(const DicomDataSet& dataSet, int attributeId, int fallback) {
    NumberDataType<int> number;
    ReadValue(dataSet, attributeId, number);
    return number.IsEmpty() ? fallback : number.GetValue();
}

// True when the frames look like those of the file, so that they can only be the file's own.
bool HasShapeOf(const ImagePixelDataType& pixel, const DicomDataSet& dataSet) {
    const auto is = [&dataSet](int attributeId, const NumberDataType<unsigned int>& value) {
        return static_cast<int>(value.GetValue()) == ReadInt(dataSet, attributeId, 1);
    };
    const FrameContainerDataType& frames = pixel.Frames;
    return is(AttributeId::Rows, frames.Rows) && is(AttributeId::Columns, frames.Columns) &&
           is(AttributeId::BitsAllocated, frames.BitsAllocated) &&
           is(AttributeId::SamplesPerPixel, frames.SamplesPerPixel) &&
           static_cast<int>(frames.GetFrameCount()) <= ReadInt(dataSet, AttributeId::NumberOfFrames, 1);
}

// The pixel module whose frames are to replace those of the file; null when the file keeps its own.
const ImagePixelDataType* FindNewFrames(const InstanceDataRow& row, const DicomDataSet& dataSet,
                                        int transferSyntax) {
    const auto* const image = dynamic_cast<const ImageDataRow*>(&row);
    if (!image || image->ImagePixel.Frames.IsIncomplete()) return nullptr;
    const bool asTheyAre =
        transferSyntax == TransferSyntax::Unknown && HasShapeOf(image->ImagePixel, dataSet);
    return asTheyAre ? nullptr : &image->ImagePixel;
}

void MapRows(ElementMapper& map, const RowChain& rows, const PixelTransfer& pixels) {
    MapPatientRow(map, *rows.patient);
    MapStudyRow(map, *rows.study);
    MapSeriesRow(map, *rows.series);
    MapEquipmentRow(map, *rows.equipment);
    MapInstanceRow(map, *rows.instance, pixels);
}

// Writes the rows in the character sets of the data set. When a text needs more than those have, all texts
// become UTF-8.
bool WriteRowsInto(DicomDataSet& dataSet, const RowChain& rows, const PixelTransfer& pixels,
                   Direction direction) {
    const MultiCharSetDataType declared = GetDeclaredCharSets(dataSet);
    ElementMapper map(direction, dataSet, declared);
    MapRows(map, rows, pixels);
    if (map.HasFailed()) return false;
    if (!map.HasLostText()) return true;

    if (!ConvertTextsToUtf8(dataSet)) return false;
    const MultiCharSetDataType utf8(CharSet::Utf8);
    ElementMapper again(direction, dataSet, utf8);
    // The pixels are in place already.
    MapRows(again, rows, {});
    return !again.HasFailed() && !again.HasLostText();
}

using TransferSyntaxValue = CodedStringDataType<TransferSyntax::Enum>;

// Makes the meta group of a file that this program writes. What the group has besides stays.
void WriteFileMetaInformation(DicomDataSet& dataSet, const TransferSyntaxValue& transferSyntax) {
    SOPClassValue sopClass;
    UIDDataType sopInstance;
    ReadValue(dataSet, AttributeId::SOPClassUID, sopClass);
    ReadValue(dataSet, AttributeId::SOPInstanceUID, sopInstance);
    DicomFileMetaInformationDataType meta(sopClass, sopInstance, TransferSyntax::Unknown);
    meta.TransferSyntaxUID = transferSyntax;
    const MultiCharSetDataType defaultRepertoire;
    ElementMapper map(Direction::Write, dataSet, defaultRepertoire);
    MapFileMetaInformation(map, meta);
}

// The label for a copy of a file: the wanted one, else the source's own, also one that no list knows, else
// what the source turned out to be.
TransferSyntaxValue ChooseTransferSyntax(const DicomDataSet& dataSet, const DicomReadResult& read,
                                         int wanted) {
    if (wanted != TransferSyntax::Unknown)
        return TransferSyntaxValue(static_cast<TransferSyntax::Enum>(wanted));
    TransferSyntaxValue own;
    if (ReadValue(dataSet, AttributeId::TransferSyntaxUID, own) && !own.IsEmpty()) return own;
    return TransferSyntaxValue(GetPlainSyntax(read.encoding));
}

// Reads and decodes all pixels of a file. A viewer shows black where some are missing; a copy would look
// whole.
bool LoadPixels(DicomDataSet& dataSet, TransferSyntax::Enum transferSyntax, ImagePixelDataType& pixel) {
    if (!IsEncodedPixelData(dataSet) && !HasAllNativePixels(dataSet)) return false;
    const MultiCharSetDataType defaultRepertoire;
    ElementMapper map(Direction::Read, dataSet, defaultRepertoire);
    PixelTransfer pixels;
    pixels.request.options = FillOption::AllFrames;
    MapImagePixel(map, pixel, pixels, std::max(1, ReadInt(dataSet, AttributeId::NumberOfFrames, 1)));
    const bool byPixel = pixel.SamplesPerPixel.HasValue(3) &&
                         pixel.PhotometricInterpretation.HasValue(PhotometricInterpretation::RGB) &&
                         pixel.PlanarConfiguration.HasValue(PlanarConfiguration::ByPixel);
    const auto decoder = DataTransformerModule::CreateDataTransformerDecoder(
        FindPixelSyntax(dataSet, transferSyntax), 1, byPixel ? Interlacing::Pixels : Interlacing::Planes);
    return !map.HasFailed() && decoder && decoder->Decode(pixel);
}

// Gives the pixels of a file another encoding, unless frames would be left behind.
bool Reencode(DicomDataSet& dataSet, TransferSyntax::Enum source, const TransferSyntaxValue& target) {
    ImagePixelDataType pixel;
    if (HasUncountedFrames(dataSet) || !LoadPixels(dataSet, source, pixel)) return false;
    // Only the pixels change.
    pixel.ModalityLUT = {};
    pixel.VOILUT = {};
    pixel.PaletteLUTs = {};
    const auto encoder =
        DataTransformerModule::CreateDataTransformerEncoder(pixel, GetPixelSyntax(target.GetValue()));
    if (!encoder) return false;
    const MultiCharSetDataType defaultRepertoire;
    ElementMapper map(Direction::Update, dataSet, defaultRepertoire);
    MapImagePixel(map, pixel, {{}, encoder.get()}, 1);
    return !map.HasFailed();
}

// Compressed pixels in items, such as an icon, are in the encoding of the file as well. Under another label
// they have to be plain.
bool UnpackItems(DicomDataSet& dataSet, TransferSyntax::Enum source) {
    const TransferSyntaxValue plain(TransferSyntax::ExplicitVRLittleEndian);
    for (const auto& element : dataSet.GetElements()) {
        for (const auto& item : element->GetItems()) {
            if (IsEncodedPixelData(*item) && !Reencode(*item, source, plain)) return false;
            if (!UnpackItems(*item, source)) return false;
        }
    }
    return true;
}

bool HasUsablePixels(DicomDataSet& dataSet, TransferSyntax::Enum transferSyntax) {
    ImagePixelDataType pixel;
    return IsEncodedPixelData(dataSet) ? LoadPixels(dataSet, transferSyntax, pixel)
                                       : HasAllNativePixels(dataSet);
}

// Sees to it that the pixels of a file are what its new label says, also where they have that form already.
// Frames that will be replaced can stay.
bool RelabelPixels(DicomDataSet& dataSet, TransferSyntax::Enum source, const TransferSyntaxValue& target,
                   bool areReplaced) {
    const bool isSameSyntax = target.GetValue() == source;
    if (!areReplaced && dataSet.Find(Tag::PixelData)) {
        const bool isEncoded = IsEncodedPixelData(dataSet);
        const bool mustBeEncoded = TransferSyntax::IsCompressed(GetPixelSyntax(target.GetValue()));
        const bool fits = isEncoded == mustBeEncoded && (isSameSyntax || !isEncoded);
        if (!(fits ? HasUsablePixels(dataSet, source) : Reencode(dataSet, source, target))) return false;
    }
    return isSameSyntax || UnpackItems(dataSet, source);
}

void WriteLog(DicomFileDataController& controller, const std::string& path) {
    controller.GetErrors().WriteLogFile(path + ".log");
    controller.GetErrors().Trace(path);
}

using Controller = std::unique_ptr<DicomFileDataController>;

Controller CreateUpdateController(SOPClass::Enum sopClass, const DicomDataSet& dataSet) {
    Controller controller = CreateFileDataController(sopClass);
    controller->SetPresenceTest([&dataSet](int attributeId) {
        const DicomDataSetElement* const element = dataSet.FindAttribute(attributeId);
        return element && (element->GetLength() != 0 || element->IsSequence());
    });
    return controller;
}

// Lets a controller look at an instance whose frames are to go into a file; null when it refuses them. It
// works on a copy: what it would fill in is no change that anybody asked for.
Controller CheckNewFrames(const RowChain& rows, const ImagePixelDataType& pixel,
                          const DicomDataSet& dataSet) {
    // Frames that the row does not have would be lost.
    if (pixel.Frames.GetFrameCount() < GetNumberOfFrames(dataSet)) return nullptr;
    PatientDataSet copies;
    const RowChain copy = CopyRowChain(rows, copies);
    Controller controller = CreateUpdateController(rows.instance->SOPClassUID.GetValue(), dataSet);
    return copy.IsComplete() && controller->PrepareInstance(*copy.instance) ? std::move(controller) : nullptr;
}

// Lets a controller look at the instance of a changed file, but not at its pixels. The rows that changed the
// file say too little for that and need not even be of its class.
Controller CheckChangedFile(DicomDataSet& dataSet) {
    SOPClassValue sopClass;
    ReadValue(dataSet, AttributeId::SOPClassUID, sopClass);
    Controller controller = CreateUpdateController(sopClass.GetValue(), dataSet);
    PatientDataSet scratch;
    if (const auto rows = AddRowsForChanges(scratch, sopClass)) {
        const MultiCharSetDataType charSets = GetDeclaredCharSets(dataSet);
        ElementMapper map(Direction::Read, dataSet, charSets);
        MapInstanceRow(map, *rows->instance, {});
        controller->PrepareInstance(*rows->instance);
    }
    return controller;
}

// Rows of other kinds hold too little of their files, and an image may hold only some of its frames.
bool HoldsWholeInstance(const InstanceDataRow& row) {
    if (const auto* const image = dynamic_cast<const ImageDataRow*>(&row)) {
        const FrameContainerDataType& frames = image->ImagePixel.Frames;
        return image->NumberOfFrames.GetValue() <=
               (frames.IsIncomplete() ? 1 : static_cast<int>(frames.GetFrameCount()));
    }
    return row.IsKind(DataRowKind::RawData) || row.IsKind(DataRowKind::EncapsulatedDocument) ||
           row.IsKind(DataRowKind::PresentationState);
}

}  // namespace

bool DicomFileDataAdapter::WriteFile(InstanceDataRow& row, int transferSyntax, unsigned int) {
    return Guard([&] {
        const auto syntax = static_cast<TransferSyntax::Enum>(transferSyntax);
        PatientDataSet copies;
        const RowChain rows = CopyRowChain(GetRowChain(row), copies);
        const auto controller = CreateFileDataController(row.SOPClassUID.GetValue());
        if (!rows.IsComplete() || !HoldsWholeInstance(row)) return false;
        rows.instance->FileMetaInformation = DicomFileMetaInformationDataType(
            rows.instance->SOPClassUID, rows.instance->SOPInstanceUID, syntax);
        const bool prepared =
            controller->PrepareInstance(*rows.instance) && controller->PrepareSeries(*rows.series) &&
            controller->PrepareEquipment(*rows.equipment) && controller->PrepareStudy(*rows.study) &&
            controller->PreparePatient(*rows.patient);
        if (!prepared) return false;
        WriteLog(*controller, m_path);

        const bool hasPixels = row.IsKind(DataRowKind::Image) || row.IsKind(DataRowKind::RawData);
        const auto encoder = DataTransformerModule::CreateImageEncoder(*rows.instance, syntax);
        if (hasPixels ? !encoder : TransferSyntax::IsCompressed(syntax)) return false;

        DicomDataSet dataSet;
        const MultiCharSetDataType defaultRepertoire;
        WriteValue(dataSet, AttributeId::SOPClassUID, rows.instance->SOPClassUID, defaultRepertoire);
        if (row.SpecificCharacterSet.IsWriteNeeded(true))
            WriteValue(dataSet, AttributeId::SpecificCharacterSet, row.SpecificCharacterSet,
                       defaultRepertoire);
        if (!WriteRowsInto(dataSet, rows, {{}, encoder.get()}, Direction::Write)) return false;
        WriteFileMetaInformation(dataSet, TransferSyntaxValue(syntax));
        return Save(dataSet, GetEncoding(syntax));
    });
}

bool DicomFileDataAdapter::UpdateFile(InstanceDataRow& row, const std::string& sourcePath, int transferSyntax,
                                      const std::vector<int>& removedAttributes) {
    return Guard([&] {
        const RowChain rows = GetRowChain(row);
        DicomDataSet dataSet;
        const DicomReadResult read = rows.IsComplete() ? Load(sourcePath, dataSet) : DicomReadResult();
        // A copy of a damaged file would lose what could not be read.
        if (!read.IsSound()) return false;
        // The records of a DICOMDIR find each other by their places in the file, which change in a copy.
        if (dataSet.FindAttribute(AttributeId::DirectoryRecordSequence)) return false;
        const TransferSyntaxValue target = ChooseTransferSyntax(dataSet, read, transferSyntax);

        const ImagePixelDataType* const frames = FindNewFrames(row, dataSet, transferSyntax);
        std::unique_ptr<DataTransformerModule::DataTransformerEncoder> encoder;
        Controller controller;
        if (frames) {
            encoder = DataTransformerModule::CreateDataTransformerEncoder(*frames,
                                                                          GetPixelSyntax(target.GetValue()));
            controller = CheckNewFrames(rows, *frames, dataSet);
            if (!encoder || !controller) return false;
        }
        const auto source = ChooseTransferSyntax(dataSet, read, TransferSyntax::Unknown).GetValue();
        // The plain label that a file without one gets does not fit compressed pixels.
        const bool keepsLabel = transferSyntax == TransferSyntax::Unknown &&
                                (source == read.transferSyntax || !IsEncodedPixelData(dataSet));
        if (!keepsLabel && !RelabelPixels(dataSet, source, target, frames != nullptr)) return false;

        for (const int id : removedAttributes) dataSet.Remove(GetAttributeTag(id));
        if (!WriteRowsInto(dataSet, rows, {{}, encoder.get()}, Direction::Update)) return false;
        UIDDataType sopInstance;
        if (!ReadValue(dataSet, AttributeId::SOPInstanceUID, sopInstance) || sopInstance.IsEmpty()) {
            sopInstance.SetValue(GenerateUID(UidKind::Instance));
            WriteValue(dataSet, AttributeId::SOPInstanceUID, sopInstance, MultiCharSetDataType());
        }
        WriteFileMetaInformation(dataSet, target);
        const bool known = !target.HasValue(TransferSyntax::Unknown);
        if (!controller) controller = CheckChangedFile(dataSet);
        if (!Save(dataSet, known ? GetEncoding(target.GetValue()) : read.encoding)) return false;
        WriteLog(*controller, m_path);
        return true;
    });
}

bool DicomFileDataAdapter::WriteRows(const DataCollection<InstanceDataRow*>& instances) {
    return std::all_of(instances.begin(), instances.end(), [this](InstanceDataRow* row) {
        return !row->IsKind(DataRowKind::Image) || WriteFile(*row, TransferSyntax::ExplicitVRLittleEndian);
    });
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
