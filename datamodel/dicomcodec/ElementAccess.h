#pragma once

// The mapping between the members of rows and the elements of a data set.
//
// A mapping function is written once and serves both directions: the ElementMapper that it gets either reads
// elements into the members or writes the members into elements.
//
//     void MapFrameType(ElementMapper& map, XRay3DFrameTypeDataType& value) {
//         map.Value(AttributeId::FrameType, value.FrameType);
//         map.Value(AttributeId::PixelPresentation, value.PixelPresentation);
//     }
//
// Value takes every type that one element holds. Items and SingleItem take sequences, with a function that
// maps one item; they give it a mapper for that item:
//
//     map.Items(AttributeId::SourceImageSequence, row.SourceImageSequence, MapInstanceReference);
//
// For rows there is also MapMembers, in mapping/RowMapping.h.
//
// What differs between the directions asks IsReading.
//
// Presence: after reading, the modified flag of a member says whether its element was there, even without a
// value. Writing leaves out members that are empty and not modified; a member that is empty and modified gets
// an element without a value, unless there is one already, which keeps its value. An element whose value says
// the same as the member is left as it is, byte for byte.

#include <algorithm>
#include <cstddef>
#include <memory>
#include <string>
#include <type_traits>
#include <utility>

#include "datamodel/dicomcodec/DicomDataElementCodec.h"
#include "datamodel/dicomcodec/DicomDataSet.h"
#include "datamodel/dictionary/DicomDictionary.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// Empties a value and forgets that it was read.
template <typename T>
void ResetValue(T& value) {
    ClearItem(value);
    if constexpr (requires { value.SetModified(false); }) value.SetModified(false);
}

template <typename T>
void MarkPresent(T& value) {
    if constexpr (requires { value.SetModified(true); }) value.SetModified(true);
}

template <typename T>
bool IsModifiedValue(const T& value) {
    if constexpr (requires { value.IsModified(); })
        return value.IsModified();
    else
        return false;
}

// The representation of an element's bytes: its own, or the dictionary's when the file does not know it.
ValueRepresentation GetKnownVr(const DicomDataSetElement& element, const DicomAttribute& attribute);

// The same, but numbers that are signed where the pixels are get that sign.
ValueRepresentation GetValueVr(const DicomDataSetElement& element, const DicomAttribute& attribute,
                               const DicomDataSet& dataSet);

// Reads an element of a data set. False, and the value is empty and not modified, when there is none.
template <typename T>
bool ReadValue(const DicomDataSet& dataSet, int attributeId, T& value,
               const MultiCharSetDataType& charSets = MultiCharSetDataType()) {
    ResetValue(value);
    const DicomAttribute& attribute = DicomDictionary::GetAttribute(attributeId);
    const DicomDataSetElement* const element = dataSet.FindAttribute(attributeId);
    if (!element || element->GetForm() != DicomDataSetElement::Form::Value) return false;
    if (const std::string* const bytes = element->GetBytes())
        DicomDataElementCodec(GetValueVr(*element, attribute, dataSet), charSets).Decode(*bytes, value);
    MarkPresent(value);
    return true;
}

// The representation to write numbers with, from the lowest and the highest of them: one that exists already
// stays when it can hold them.
ValueRepresentation ChooseNumberVr(ValueRepresentation dictionary, ValueRepresentation existing,
                                   double lowest, double highest);

template <typename T>
ValueRepresentation ChooseNumberVrFor(const T& value, ValueRepresentation dictionary,
                                      ValueRepresentation existing) {
    double lowest = 0;
    double highest = 0;
    const auto include = [&](double number) {
        lowest = std::min(lowest, number);
        highest = std::max(highest, number);
    };
    if constexpr (IsNumber<T>) {
        include(static_cast<double>(value.GetValue()));
    } else {
        for (const auto& [index, item] : value)
            if (!item.IsEmpty()) include(static_cast<double>(item.GetValue()));
    }
    return ChooseNumberVr(dictionary, existing, lowest, highest);
}

// Writes an element of a data set. False, and nothing is written, when the character sets cannot hold the
// text. A representation other than Unknown takes the place of the dictionary's.
template <typename T>
bool WriteValue(DicomDataSet& dataSet, int attributeId, const T& value, const MultiCharSetDataType& charSets,
                ValueRepresentation vr = ValueRepresentation::Unknown) {
    using VR = ValueRepresentation;
    const bool empty = IsItemEmpty(value);
    if (empty && !IsModifiedValue(value)) return true;
    const DicomAttribute& attribute = DicomDictionary::GetAttribute(attributeId);
    if (attribute.id == 0) return true;

    DicomDataSetElement* element = dataSet.Find(attribute.GetTag());
    if (element && element->GetForm() != DicomDataSetElement::Form::Value) element = nullptr;
    const VR existing = element ? GetValueVr(*element, attribute, dataSet) : VR::Unknown;
    VR chosen = vr != VR::Unknown ? vr : element ? existing : attribute.vr;
    if constexpr (IsNumber<T> || IsNumber<MultiStringItem<T>>) {
        if (vr == VR::Unknown) chosen = ChooseNumberVrFor(value, attribute.vr, existing);
    } else if constexpr (std::is_same_v<T, PointerDataType>) {
        if (chosen != VR::UN) chosen = value.IsWordData() ? VR::OW : VR::OB;
    }

    std::string bytes;
    if (!empty) {
        const DicomDataElementCodec codec(chosen, charSets);
        if (!codec.Encode(value, bytes)) return false;
        if (element && existing == chosen) {
            T current = value;
            std::string same;
            if (ReadValue(dataSet, attributeId, current, charSets) && !IsItemEmpty(current) &&
                codec.Encode(current, same) && same == bytes)
                return true;
        }
    }
    if (element && empty) return true;
    if (!element)
        element = &dataSet.Replace(std::make_unique<DicomDataSetElement>(attribute.GetTag(), chosen));
    if (element->GetVr() != chosen) element->SetVr(chosen);
    element->SetBytes(std::move(bytes));
    return true;
}

class ElementMapper {
  public:
    // Write fills a new object. Update writes into one that came from a file: nothing is added to it that no
    // member asks for.
    enum class Direction { Read, Write, Update };

    // The character sets must live as long as the mapper.
    ElementMapper(Direction direction, DicomDataSet& dataSet, const MultiCharSetDataType& charSets)
        : m_direction(direction), m_dataSet(dataSet), m_charSets(charSets) {}

    bool IsReading() const { return m_direction == Direction::Read; }
    bool IsWriting() const { return !IsReading(); }
    bool IsUpdating() const { return m_direction == Direction::Update; }
    DicomDataSet& GetDataSet() const { return m_dataSet; }
    const MultiCharSetDataType& GetCharSets() const { return m_charSets; }

    bool HasElement(int attributeId) const { return m_dataSet.FindAttribute(attributeId) != nullptr; }

    // One element. When reading, gives whether it is there.
    template <typename T>
    bool Value(int attributeId, T& value, ValueRepresentation vr = ValueRepresentation::Unknown);

    // For reading: an element that may say the same as the one that left the value empty. Gives whether it is
    // there.
    template <typename T>
    bool Substitute(int attributeId, T& value);

    // A date and the time that goes with it. A value that knows only one of them writes only that one into a
    // file that it changes; a new object has the other as well, without a value.
    void DateAndTime(int dateId, int timeId, DateTimeDataType& value);
    // The same for a time that is read, but never written.
    void DateWithoutTime(int dateId, int timeId, DateTimeDataType& value);

    // A sequence with an item for each value of a list. A list without items removes the sequence.
    template <typename List, typename MapItem>
    void Items(int sequenceId, List& list, MapItem mapItem);

    // A sequence whose only item is one value. An empty value leaves the sequence without items.
    template <typename T, typename MapItem>
    void SingleItem(int sequenceId, T& value, MapItem mapItem);

    // For writing: goes into one item of a sequence and leaves what it holds besides. A missing item is made.
    template <typename MapItem>
    void ExistingItem(int sequenceId, std::size_t index, MapItem mapItem);

    // A sequence without items, which a new object has to have.
    void EmptySequence(int sequenceId);

    // A text was left out because the character sets cannot hold it.
    bool HasLostText() const { return m_lostText; }
    // Something went wrong that makes the whole file useless. The mapping may go on.
    void Fail() { m_failed = true; }
    bool HasFailed() const { return m_failed; }

  private:
    // Items are always written anew.
    ElementMapper Enter(DicomDataSet& item) const {
        return {IsReading() ? Direction::Read : Direction::Write, item, m_charSets};
    }
    void Leave(const ElementMapper& item) {
        m_lostText = m_lostText || item.m_lostText;
        m_failed = m_failed || item.m_failed;
    }
    const DicomDataSetElement* FindSequence(int sequenceId) const;
    // Puts the sequence in place of the old one, unless both say the same. The old one is read back and
    // written again for that, because a row keeps less than a file does.
    template <typename T, typename Read, typename Write>
    void ReplaceSequence(int sequenceId, T& value, Read read, Write write);

    template <typename List, typename MapItem>
    void ReadItems(const DicomDataSetElement& sequence, List& list, MapItem mapItem);
    template <typename List, typename MapItem>
    void WriteItems(DicomDataSetElement& sequence, List& list, MapItem mapItem);
    template <typename T, typename MapItem>
    void ReadSingleItem(const DicomDataSetElement& sequence, T& value, MapItem mapItem);
    template <typename T, typename MapItem>
    void WriteSingleItem(DicomDataSetElement& sequence, T& value, MapItem mapItem);

    Direction m_direction;
    DicomDataSet& m_dataSet;
    const MultiCharSetDataType& m_charSets;
    bool m_lostText = false;
    bool m_failed = false;
};

template <typename T>
bool ElementMapper::Value(int attributeId, T& value, ValueRepresentation vr) {
    static_assert(IsElementValue<T>, "use Items or SingleItem for sequences");
    if (IsReading()) return ReadValue(m_dataSet, attributeId, value, m_charSets);
    if (!WriteValue(m_dataSet, attributeId, std::as_const(value), m_charSets, vr)) m_lostText = true;
    return true;
}

template <typename T>
bool ElementMapper::Substitute(int attributeId, T& value) {
    return IsReading() && IsItemEmpty(value) && HasElement(attributeId) && Value(attributeId, value);
}

template <typename List, typename MapItem>
void ElementMapper::Items(int sequenceId, List& list, MapItem mapItem) {
    const auto read = [this, mapItem](const DicomDataSetElement& sequence, List& items) {
        ReadItems(sequence, items, mapItem);
    };
    if (IsReading()) {
        ResetValue(list);
        if (const DicomDataSetElement* const sequence = FindSequence(sequenceId)) read(*sequence, list);
        return;
    }
    ReplaceSequence(sequenceId, list, read, [this, mapItem](DicomDataSetElement& sequence, List& items) {
        WriteItems(sequence, items, mapItem);
    });
}

template <typename T, typename MapItem>
void ElementMapper::SingleItem(int sequenceId, T& value, MapItem mapItem) {
    const auto read = [this, mapItem](const DicomDataSetElement& sequence, T& item) {
        ReadSingleItem(sequence, item, mapItem);
    };
    if (IsReading()) {
        ResetValue(value);
        if (const DicomDataSetElement* const sequence = FindSequence(sequenceId)) read(*sequence, value);
        return;
    }
    ReplaceSequence(sequenceId, value, read, [this, mapItem](DicomDataSetElement& sequence, T& item) {
        WriteSingleItem(sequence, item, mapItem);
    });
}

template <typename MapItem>
void ElementMapper::ExistingItem(int sequenceId, std::size_t index, MapItem mapItem) {
    DicomDataSetElement* sequence = m_dataSet.FindAttribute(sequenceId);
    if (!sequence || !sequence->IsSequence())
        sequence = &m_dataSet.Replace(std::make_unique<DicomDataSetElement>(
            GetAttributeTag(sequenceId), ValueRepresentation::SQ, DicomDataSetElement::Form::Sequence));
    const Direction direction = index < sequence->GetItemCount() ? m_direction : Direction::Write;
    while (sequence->GetItemCount() <= index) sequence->AddItem();
    ElementMapper item(direction, *sequence->GetItem(index), m_charSets);
    mapItem(item);
    Leave(item);
}

template <typename T, typename Read, typename Write>
void ElementMapper::ReplaceSequence(int sequenceId, T& value, Read read, Write write) {
    if (IsItemEmpty(value) && !IsModifiedValue(value)) return;
    const std::uint32_t tag = GetAttributeTag(sequenceId);
    const auto build = [&](T& source) {
        auto sequence = std::make_unique<DicomDataSetElement>(tag, ValueRepresentation::SQ,
                                                              DicomDataSetElement::Form::Sequence);
        write(*sequence, source);
        return sequence;
    };
    DicomDataSet wanted;
    wanted.Insert(build(value));
    const DicomDataSetElement* const existing = FindSequence(sequenceId);
    if (existing) {
        T current = value;
        ResetValue(current);
        const Direction direction = std::exchange(m_direction, Direction::Read);
        read(*existing, current);
        m_direction = direction;
        DicomDataSet again;
        again.Insert(build(current));
        if (IsEqual(wanted, again)) return;
    }
    if constexpr (requires { value.GetCount(); }) {
        if (value.GetCount() == 0) {
            m_dataSet.Remove(tag);
            return;
        }
    }
    m_dataSet.Replace(wanted.Take(tag));
}

template <typename List, typename MapItem>
void ElementMapper::ReadItems(const DicomDataSetElement& sequence, List& list, MapItem mapItem) {
    for (std::size_t i = 0; i < sequence.GetItemCount(); ++i) {
        ElementMapper item = Enter(*sequence.GetItem(i));
        mapItem(item, list.Item(static_cast<typename List::IndexType>(i)));
        Leave(item);
    }
    MarkPresent(list);
}

template <typename List, typename MapItem>
void ElementMapper::WriteItems(DicomDataSetElement& sequence, List& list, MapItem mapItem) {
    for (auto& [index, value] : list) {
        ElementMapper item = Enter(sequence.AddItem());
        mapItem(item, value);
        Leave(item);
    }
}

template <typename T, typename MapItem>
void ElementMapper::ReadSingleItem(const DicomDataSetElement& sequence, T& value, MapItem mapItem) {
    // The item's own elements have the last word.
    MarkPresent(value);
    if (DicomDataSet* const first = sequence.GetItem(0)) {
        ElementMapper item = Enter(*first);
        mapItem(item, value);
        Leave(item);
    }
}

template <typename T, typename MapItem>
void ElementMapper::WriteSingleItem(DicomDataSetElement& sequence, T& value, MapItem mapItem) {
    if (IsItemEmpty(value)) return;
    ElementMapper item = Enter(sequence.AddItem());
    mapItem(item, value);
    Leave(item);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
