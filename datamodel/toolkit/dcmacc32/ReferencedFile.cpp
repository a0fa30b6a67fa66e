#include "datamodel/toolkit/dcmacc32/ReferencedFile.h"

#include <algorithm>
#include <memory>
#include <string_view>
#include <utility>

#include "datamodel/codes/SopClass.h"
#include "datamodel/dicomcodec/DicomStreamReader.h"
#include "datamodel/dicomcodec/ElementAccess.h"
#include "datamodel/dicomcodec/dicomdir/DirectoryRecordAttributes.h"
#include "datamodel/toolkit/dcmacc32/EvenValues.h"
#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using Type = DirectoryRecordType;
using Element = DicomDataSetElement;

struct StorageClass {
    std::string_view uid;  // behind "1.2.840.10008.5.1.4.1.1."; with a dot at the end, all that begin so
    Type::Enum type;
};

// Storage classes whose files are not listed as images. The first match counts.
constexpr StorageClass storageClasses[] = {
    {"88.59", Type::KeyObjectDocument},
    {"88.", Type::SrDocument},
    {"78.6", Type::SrDocument},
    {"79.1", Type::SrDocument},
    {"78.", Type::Measurement},
    {"80.1", Type::Measurement},
    {"9.", Type::Waveform},
    {"11.", Type::Presentation},
    {"131", Type::Presentation},
    {"104.", Type::EncapsulatedDocument},
    {"4.2", Type::Spectroscopy},
    {"66", Type::RawData},
    {"66.1", Type::Registration},
    {"66.2", Type::Fiducial},
    {"66.3", Type::Registration},
    {"66.5", Type::Surface},
    {"67", Type::ValueMap},
    {"77.1.5.3", Type::Stereometric},
    {"481.2", Type::RtDose},
    {"481.3", Type::RtStructureSet},
    {"481.4", Type::RtTreatmentRecord},
    {"481.5", Type::RtPlan},
    {"481.6", Type::RtTreatmentRecord},
    {"481.7", Type::RtTreatmentRecord},
    {"481.8", Type::RtPlan},
    {"481.9", Type::RtTreatmentRecord},
};

// Values that lie in the file would keep it open.
bool Detach(Element& element) {
    for (const auto& item : element.GetItems())
        for (const auto& child : item->GetElements())
            if (!Detach(*child)) return false;
    if (!element.IsStored()) return true;
    const std::string* const bytes = element.GetBytes();
    if (bytes) element.SetBytes(std::string(*bytes));
    return bytes;
}

// A document's record has only those parts of the content that say more about its title.
void KeepConceptModifiers(std::unique_ptr<Element>& content) {
    auto kept = std::make_unique<Element>(content->GetTag(), content->GetVr(), Element::Form::Sequence);
    for (const auto& item : content->GetItems()) {
        StringDataType relationship;
        ReadValue(*item, AttributeId::RelationshipType, relationship);
        if (relationship.GetValue() == "HAS CONCEPT MOD") kept->AddItem() = std::move(*item);
    }
    content = std::move(kept);
}

bool IsEmpty(const Element& element) {
    return element.IsSequence() ? element.GetItemCount() == 0 : element.GetLength() == 0;
}

// An image whose pixels are all there is good, whatever follows them.
bool IsWhole(const DicomReadResult& result, const DicomDataSet& dataSet) {
    if (result.status == DicomReadResult::Complete) return true;
    const Element* const pixels = dataSet.Find(Tag::PixelData);
    return pixels && !pixels->IsEncapsulated() && pixels->GetAvailableSize() == pixels->GetLength();
}

}  // namespace

ReferencedFile::ReferencedFile(const std::string& path) {
    m_kind = Kind::Unreadable;
    const std::shared_ptr<const IDataStream> stream = FileInputDataStream::Open(path);
    if (!stream) return;
    const bool isMarked = CheckDicomFile(*stream, false);
    const DicomReadResult result = ReadDicomDataSet(stream, m_dataSet);
    // Without the mark other files may look like a damaged DICOM file.
    if (!isMarked && !m_dataSet.FindAttribute(AttributeId::SOPClassUID)) {
        m_kind = Kind::NotDicom;
        return;
    }
    if (!IsWhole(result, m_dataSet)) return;
    m_isExplicitLittleEndian = result.encoding == DicomEncoding::ExplicitLittleEndian;
    m_transferSyntax = GetText(AttributeId::TransferSyntaxUID);
    if (m_transferSyntax.empty())
        m_transferSyntax = TransferSyntax::ToUID(
            m_isExplicitLittleEndian ? TransferSyntax::ExplicitVRLittleEndian : TransferSyntax::Default);
    ReadValue(m_dataSet, AttributeId::SpecificCharacterSet, m_charSets);

    constexpr int required[] = {AttributeId::SOPClassUID, AttributeId::SOPInstanceUID,
                                AttributeId::StudyInstanceUID, AttributeId::SeriesInstanceUID};
    if (m_dataSet.FindAttribute(AttributeId::DirectoryRecordSequence))
        m_kind = Kind::Directory;
    else if (std::none_of(std::begin(required), std::end(required),
                          [this](int attributeId) { return GetText(attributeId).empty(); }))
        m_kind = Kind::Instance;
    else
        m_kind = Kind::Unidentified;
}

std::string ReferencedFile::GetText(int attributeId) const {
    const Element* const element = m_dataSet.FindAttribute(attributeId);
    const std::string* const bytes = element ? element->GetBytes() : nullptr;
    return bytes ? Trim(*bytes, std::string_view("\0 ", 2)) : std::string();
}

std::string ReferencedFile::GetPatientKey() const {
    WStringDataType id;
    PersonNameDataType name;
    ReadValue(m_dataSet, AttributeId::PatientID, id, m_charSets);
    ReadValue(m_dataSet, AttributeId::PatientsName, name, m_charSets);
    return id.ToDisplayString() + "\n" + TrimRight(name.ToDisplayString(), "^= ");
}

DirectoryRecordType::Enum ReferencedFile::GetRecordType() const {
    const std::string sopClass = GetText(AttributeId::SOPClassUID);
    constexpr std::string_view prefix = "1.2.840.10008.5.1.4.1.1.";
    if (StartsWith(sopClass, prefix)) {
        const std::string_view uid = std::string_view(sopClass).substr(prefix.size());
        for (const StorageClass& storageClass : storageClasses)
            if (uid == storageClass.uid ||
                (storageClass.uid.back() == '.' && StartsWith(uid, storageClass.uid)))
                return storageClass.type;
    }
    const bool isImage = m_dataSet.FindAttribute(AttributeId::Rows) ||
                         !SOPClass::IsNonImageStorage(SOPClass::FromUID(sopClass));
    return isImage ? Type::Image : Type::Private;
}

bool ReferencedFile::FillRecord(Type::Enum type, DicomDataSet& values) {
    for (const RecordAttribute& attribute : GetRecordAttributes()) {
        if (!attribute.BelongsTo(type) || attribute.presence == RecordAttribute::Extension) continue;
        std::unique_ptr<Element> element = m_dataSet.Take(attribute.tag);
        if (!element) continue;
        if (attribute.tag == GetAttributeTag(AttributeId::ContentSequence)) KeepConceptModifiers(element);
        if (attribute.presence != RecordAttribute::Always && IsEmpty(*element)) continue;
        const ValueRepresentation vr =
            GetKnownVr(*element, DicomDictionary::GetAttributeByTag(attribute.tag));
        if (vr != element->GetVr()) element->SetVr(vr);
        if (!Detach(*element)) return false;
        values.Replace(std::move(element));
    }
    const std::string charSets = GetText(AttributeId::SpecificCharacterSet);
    if (!charSets.empty())
        WriteValue(values, AttributeId::SpecificCharacterSet, StringDataType(charSets),
                   MultiCharSetDataType());
    return MakeValuesEven(values);
}

void ReferencedFile::FillReference(const std::vector<std::string>& pathParts, DicomDataSet& values) const {
    const auto write = [&values](int attributeId, const std::string& text) {
        WriteValue(values, attributeId, StringDataType(text), MultiCharSetDataType());
    };
    write(AttributeId::ReferencedFileID, Join(pathParts, std::string(1, valueSeparator)));
    write(AttributeId::ReferencedSOPClassUIDInFile, GetText(AttributeId::SOPClassUID));
    write(AttributeId::ReferencedSOPInstanceUIDInFile, GetText(AttributeId::SOPInstanceUID));
    write(AttributeId::ReferencedTransferSyntaxUIDInFile, m_transferSyntax);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
