#include "datamodel/dicomcodec/dicomdir/DirectoryRecords.h"

#include <algorithm>
#include <limits>
#include <span>
#include <unordered_map>
#include <unordered_set>
#include <utility>

#include "datamodel/codes/SopClass.h"
#include "datamodel/core/rows/RowValues.h"
#include "datamodel/dicomcodec/DicomStreamWriter.h"
#include "datamodel/dicomcodec/ElementAccess.h"
#include "datamodel/dicomcodec/ElementEncoding.h"
#include "datamodel/dicomcodec/dicomdir/DirectoryRecordAttributes.h"
#include "datamodel/dicomcodec/mapping/RowMapping.h"
#include "datamodel/values/FileMetaInformation.h"
#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using Type = DirectoryRecordType;
using Number = NumberDataType<unsigned int>;

const MultiCharSetDataType& GetDefaultRepertoire() {
    static const MultiCharSetDataType defaultRepertoire;
    return defaultRepertoire;
}

unsigned int ReadOffset(const DicomDataSet& dataSet, int attributeId) {
    Number offset;
    ReadValue(dataSet, attributeId, offset);
    return offset.IsEmpty() ? 0 : offset.GetValue();
}

Type::Enum ReadType(const DicomDataSet& item) {
    StringDataType type;
    ReadValue(item, AttributeId::DirectoryRecordType, type);
    return Type::FromCode(Trim(type.GetValue()));
}

class DirectoryReader {
  public:
    explicit DirectoryReader(const DicomDataSetElement& sequence) {
        m_items.reserve(sequence.GetItemCount());
        for (const auto& item : sequence.GetItems()) m_items.emplace(item->GetItemOffset(), item.get());
    }

    // The records linked to the one at the offset. No record is given twice, so that links that go round in
    // circles come to an end.
    std::vector<DirectoryRecord> ReadLevel(std::uint64_t offset, std::span<const Type::Enum> levels) {
        std::vector<DirectoryRecord> records;
        while (offset != 0) {
            const auto found = m_items.find(offset);
            if (found == m_items.end() || !found->second) {
                (found == m_items.end() ? m_metDeadEnd : m_metCircle) = true;
                break;
            }
            DicomDataSet& item = *std::exchange(found->second, nullptr);
            AddRecord(records, item, levels);
            offset = ReadOffset(item, AttributeId::OffsetOfTheNextDirectoryRecord);
        }
        return records;
    }

    void AddRecord(std::vector<DirectoryRecord>& records, DicomDataSet& item,
                   std::span<const Type::Enum> levels) {
        const Type::Enum type = ReadType(item);
        if (!levels.empty() && type != levels.front()) return;
        std::vector<DirectoryRecord> lower;
        if (!levels.empty())
            lower = ReadLevel(ReadOffset(item, AttributeId::OffsetOfReferencedLowerLevelDirectoryEntity),
                              levels.subspan(1));
        records.push_back({type, &item, std::move(lower)});
    }

    // A link has led to where no record is, or back to an earlier one while others were never reached.
    bool HasLostRecords() const {
        const auto isUnread = [](const auto& entry) { return entry.second != nullptr; };
        return m_metDeadEnd || (m_metCircle && std::ranges::any_of(m_items, isUnread));
    }

  private:
    // By their offsets; null once they are read.
    std::unordered_map<std::uint64_t, DicomDataSet*> m_items;
    bool m_metDeadEnd = false;
    bool m_metCircle = false;
};

template <typename T>
void SetValue(DicomDataSet& dataSet, int attributeId, const T& value) {
    dataSet.Remove(GetAttributeTag(attributeId));
    WriteValue(dataSet, attributeId, value, GetDefaultRepertoire());
}

void SetText(DicomDataSet& dataSet, int attributeId, std::string_view text) {
    SetValue(dataSet, attributeId, StringDataType(std::string(text)));
}

void AddMissingAttributes(DicomDataSet& values, Type::Enum type) {
    for (const RecordAttribute& attribute : GetRecordAttributes()) {
        if (attribute.presence != RecordAttribute::Always || !attribute.BelongsTo(type) ||
            values.Find(attribute.tag))
            continue;
        const ValueRepresentation vr = GetImplicitVr(attribute.tag);
        const bool isSequence = vr == ValueRepresentation::SQ;
        values.Insert(std::make_unique<DicomDataSetElement>(
            attribute.tag, vr,
            isSequence ? DicomDataSetElement::Form::Sequence : DicomDataSetElement::Form::Value));
    }
}

void AddRecordHeader(DicomDataSet& values, Type::Enum type) {
    constexpr unsigned int inUse = 0xFFFF;
    SetValue(values, AttributeId::OffsetOfTheNextDirectoryRecord, Number(0));
    SetValue(values, AttributeId::RecordInUseFlag, Number(inUse));
    SetValue(values, AttributeId::OffsetOfReferencedLowerLevelDirectoryEntity, Number(0));
    SetText(values, AttributeId::DirectoryRecordType, Type::ToCode(type));
    if (type == Type::Private) SetText(values, AttributeId::PrivateRecordUID, GenerateUID(UidKind::Creator));
}

class DirectoryWriter {
  public:
    explicit DirectoryWriter(const FileSetDescription& fileSet) {
        const CodedStringDataType<SOPClass::Enum> sopClass(SOPClass::MediaStorageDirectoryStorage);
        DicomFileMetaInformationDataType meta(sopClass, UIDDataType(GenerateUID(UidKind::Instance)),
                                              TransferSyntax::ExplicitVRLittleEndian);
        ElementMapper map(ElementMapper::Direction::Write, m_root, GetDefaultRepertoire());
        MapFileMetaInformation(map, meta);
        SetText(m_root, AttributeId::FileSetID, fileSet.id);
        if (!fileSet.descriptorFileId.empty()) {
            SetText(m_root, AttributeId::FileSetDescriptorFileID, fileSet.descriptorFileId);
            SetText(m_root, AttributeId::SpecificCharacterSetOfFileSetDescriptorFile,
                    fileSet.descriptorCharacterSet);
        }
        SetRootOffsets(0, 0);
        SetValue(m_root, AttributeId::FileSetConsistencyFlag, Number(0));
        m_sequence = &m_root.Replace(std::make_unique<DicomDataSetElement>(
            GetAttributeTag(AttributeId::DirectoryRecordSequence), ValueRepresentation::SQ,
            DicomDataSetElement::Form::Sequence));
    }

    bool Write(const std::string& path, NewDirectoryRecord& root) {
        // Everything up to the first item
        std::uint64_t offset = GetEncodedHeadSize(m_root) + GetEncodedSize(m_root, encoding);
        AddItems(root);
        if (m_sequence->GetItemCount() == 0) return false;
        for (const auto& item : m_sequence->GetItems()) {
            item->SetItemOffset(offset);
            offset += itemHeaderSize + GetEncodedSize(*item, encoding);
        }
        if (offset > std::numeric_limits<std::uint32_t>::max()) return false;
        const LevelOffsets patients = LinkItems(root);
        SetRootOffsets(patients.first, patients.last);
        return SaveDicomFile(path, m_root, encoding);
    }

  private:
    static constexpr DicomEncoding encoding = DicomEncoding::ExplicitLittleEndian;
    static constexpr std::uint64_t itemHeaderSize = 8;

    struct LevelOffsets {
        std::uint64_t first = 0;
        std::uint64_t last = 0;
    };

    void SetRootOffsets(std::uint64_t first, std::uint64_t last) {
        SetOffset(m_root, AttributeId::OffsetOfTheFirstDirectoryRecordOfTheRootDirectoryEntity, first);
        SetOffset(m_root, AttributeId::OffsetOfTheLastDirectoryRecordOfTheRootDirectoryEntity, last);
    }
    static void SetOffset(DicomDataSet& dataSet, int attributeId, std::uint64_t offset) {
        SetValue(dataSet, attributeId, Number(static_cast<unsigned int>(offset)));
    }

    // Each record stands before those below it.
    void AddItems(NewDirectoryRecord& parent) {
        for (NewDirectoryRecord& record : parent.lower) {
            AddRecordHeader(record.values, record.type);
            AddMissingAttributes(record.values, record.type);
            m_sequence->AddItem() = std::move(record.values);
            AddItems(record);
        }
    }

    // Goes through the records in the same order. The links have the same size whatever they say, so that no
    // item moves.
    LevelOffsets LinkItems(const NewDirectoryRecord& parent) {
        LevelOffsets offsets;
        DicomDataSet* previous = nullptr;
        for (const NewDirectoryRecord& record : parent.lower) {
            DicomDataSet& item = *m_sequence->GetItem(m_nextItem++);
            offsets.last = item.GetItemOffset();
            if (previous)
                SetOffset(*previous, AttributeId::OffsetOfTheNextDirectoryRecord, offsets.last);
            else
                offsets.first = offsets.last;
            previous = &item;
            SetOffset(item, AttributeId::OffsetOfReferencedLowerLevelDirectoryEntity,
                      LinkItems(record).first);
        }
        return offsets;
    }

    DicomDataSet m_root;
    DicomDataSetElement* m_sequence = nullptr;
    std::size_t m_nextItem = 0;
};

}  // namespace

std::vector<DirectoryRecord> ReadDirectoryRecords(const DicomDataSet& root) {
    constexpr Type::Enum levels[] = {Type::Patient, Type::Study, Type::Series};
    const DicomDataSetElement* const sequence = root.FindAttribute(AttributeId::DirectoryRecordSequence);
    if (!sequence || !sequence->IsSequence()) return {};
    DirectoryReader reader(*sequence);
    const unsigned int first =
        ReadOffset(root, AttributeId::OffsetOfTheFirstDirectoryRecordOfTheRootDirectoryEntity);
    std::vector<DirectoryRecord> patients = reader.ReadLevel(first, levels);
    if (first == 0) {
        for (const auto& item : sequence->GetItems()) reader.AddRecord(patients, *item, levels);
    }
    if (reader.HasLostRecords()) return {};
    return patients;
}

bool AreAllLinksSound(const DicomDataSet& root) {
    const DicomDataSetElement* const sequence = root.FindAttribute(AttributeId::DirectoryRecordSequence);
    if (!sequence) return false;
    std::unordered_set<std::uint64_t> places = {0};
    for (const auto& item : sequence->GetItems()) places.insert(item->GetItemOffset());
    const auto isSound = [&places](const DicomDataSet& from, int link) {
        return places.contains(ReadOffset(from, link));
    };
    return isSound(root, AttributeId::OffsetOfTheFirstDirectoryRecordOfTheRootDirectoryEntity) &&
           std::ranges::all_of(sequence->GetItems(), [&](const auto& item) {
               return isSound(*item, AttributeId::OffsetOfTheNextDirectoryRecord) &&
                      isSound(*item, AttributeId::OffsetOfReferencedLowerLevelDirectoryEntity);
           });
}

NewDirectoryRecord& NewDirectoryRecord::FindOrAdd(const std::string& key,
                                                  DirectoryRecordType::Enum lowerType) {
    const auto [found, isNew] = m_keys.try_emplace(key, nullptr);
    if (isNew) {
        found->second = &lower.emplace_back();
        found->second->type = lowerType;
    }
    return *found->second;
}

bool WriteDicomDir(const std::string& path, NewDirectoryRecord& root, const FileSetDescription& fileSet) {
    return DirectoryWriter(fileSet).Write(path, root);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
