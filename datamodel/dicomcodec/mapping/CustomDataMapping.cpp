// Buffers that programs attach to an instance: a private sequence with an item for each key.

#include <algorithm>

#include "datamodel/dicomcodec/mapping/PrivateAttributes.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

std::string ReadKey(const DicomDataSet& item) {
    StringDataType key;
    ReadValue(item, AttributeId::Vornex_CustomDataKey, key);
    return key.IsEmpty() ? std::string() : key.GetValue();
}

void ReadBuffer(const DicomDataSet& item, PointerDataType& buffer) {
    NumberDataType<unsigned int> length;
    ReadValue(item, AttributeId::Vornex_CustomDataLength, length);
    if (!ReadValue(item, AttributeId::Vornex_CustomDataValue, buffer) || length.IsEmpty()) return;
    // The value is padded to an even length; a length beyond it is a mistake.
    if (length.GetValue() < buffer.GetSize()) buffer = buffer.GetPart(0, length.GetValue());
    MarkPresent(buffer);
}

void WriteBuffer(DicomDataSet& item, const std::string& key, const PointerDataType& buffer) {
    const MultiCharSetDataType charSets;
    WriteValue(item, AttributeId::Vornex_PrivateCreatorID, StringDataType(std::string(privateCreator)),
               charSets);
    WriteValue(item, AttributeId::Vornex_CustomDataKey, StringDataType(key), charSets);
    WriteValue(item, AttributeId::Vornex_CustomDataLength,
               NumberDataType<unsigned int>(static_cast<unsigned int>(buffer.GetSize())), charSets);
    WriteValue(item, AttributeId::Vornex_CustomDataValue, buffer, charSets);
}

DicomDataSetElement* FindSequence(const DicomDataSet& dataSet) {
    DicomDataSetElement* const element = dataSet.FindAttribute(AttributeId::Vornex_CustomDataSequence);
    return element && element->IsSequence() ? element : nullptr;
}

void ReadCustomData(const DicomDataSet& dataSet, CustomDataMap& customData, bool loadValues) {
    ResetValue(customData);
    const DicomDataSetElement* const sequence = FindSequence(dataSet);
    if (!sequence) return;
    for (const auto& item : sequence->GetItems()) {
        const std::string key = ReadKey(*item);
        if (key.empty()) return ResetValue(customData);
        PointerDataType& buffer = customData.Item(key);
        if (loadValues) ReadBuffer(*item, buffer);
    }
    customData.SetModified(true);
}

void WriteCustomData(ElementMapper& map, const CustomDataMap& customData) {
    DicomDataSet& dataSet = map.GetDataSet();
    const bool hasBuffers = std::any_of(customData.begin(), customData.end(), [](const auto& entry) {
        return !entry.second.IsNull() || entry.second.IsModified();
    });
    if (!hasBuffers) return;

    using Form = DicomDataSetElement::Form;
    auto written = std::make_unique<DicomDataSetElement>(
        GetAttributeTag(AttributeId::Vornex_CustomDataSequence), ValueRepresentation::SQ, Form::Sequence);
    const auto isWritten = [&customData](const std::string& key) {
        const PointerDataType& buffer = customData.GetAt(key);
        return !buffer.IsNull() || buffer.IsModified();
    };
    if (DicomDataSetElement* const old = FindSequence(dataSet)) {
        for (std::size_t i = 0; i < old->GetItemCount(); ++i)
            if (!isWritten(ReadKey(*old->GetItem(i)))) written->AddItem(old->TakeItem(i));
    }
    for (const auto& [key, buffer] : customData) {
        if (!isWritten(key)) continue;
        if (key.empty()) return map.Fail();
        WriteBuffer(written->AddItem(), key, buffer);
    }
    dataSet.Replace(std::move(written));
    WritePrivateCreator(map);
}

}  // namespace

void MapCustomData(ElementMapper& map, CustomDataMap& customData, bool loadValues) {
    if (map.IsReading())
        ReadCustomData(map.GetDataSet(), customData, loadValues);
    else
        WriteCustomData(map, customData);
}

bool LoadCustomDataValues(const DicomDataSet& dataSet, CustomDataMap& customData, const std::string& key) {
    if (customData.GetCount() == 0 || (!key.empty() && !customData.Contains(key))) return false;
    for (auto& [entryKey, buffer] : customData)
        if (key.empty() || key == entryKey) buffer.Reset();
    const DicomDataSetElement* const sequence = FindSequence(dataSet);
    if (!sequence) return false;
    bool found = false;
    for (const auto& item : sequence->GetItems()) {
        const std::string itemKey = ReadKey(*item);
        if (itemKey.empty()) return false;
        if (!key.empty() && key != itemKey) continue;
        ReadBuffer(*item, customData.Item(itemKey));
        found = true;
    }
    return found;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
