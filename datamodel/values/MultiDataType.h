#pragma once

// Attributes with several values and sequences of items: items by their position in the file, which may
// have gaps. A missing position is a missing value and an empty item keeps its place. Positions are numbers
// (unsigned int), or an enumeration of ValuePositions.h where they have meanings.
//
//     for (const auto& [position, window] : windows) ...
//
// The modified flag tells that the attribute was in the file or was generated for it; Clear leaves it alone.

#include <cstddef>
#include <map>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "datamodel/values/CoreDataType.h"
#include "datamodel/values/Numbers.h"
#include "datamodel/values/TextUtils.h"
#include "datamodel/values/ValuePositions.h"

namespace BrelmontDental::DataModule {

// What a list shows for an item that has no text of its own.
inline constexpr const char* SequenceItemDisplayText = "...";

// What a list needs of its items. Items differ in the names: some are incomplete rather than empty, and
// some have a Clear that leaves a part of them.
template <typename T>
bool IsItemEmpty(const T& item) {
    if constexpr (requires { item.IsEmpty(); })
        return item.IsEmpty();
    else
        return item.IsIncomplete();
}

template <typename T>
void ClearItem(T& item) {
    if constexpr (requires { item.ClearAll(); })
        item.ClearAll();
    else
        item.Clear();
}

template <typename T>
std::string GetItemDisplayText(const T& item) {
    if constexpr (requires { item.ToDisplayString(); })
        return item.ToDisplayString();
    else
        return SequenceItemDisplayText;
}

// A text without a number makes an integer 0, but leaves a double empty.
template <typename T>
void ParseItem(T& item, const std::string& text) {
    if constexpr (requires { item.FromString(text); }) {
        item.FromString(text);
    } else if constexpr (std::is_same_v<typename T::ValueType, std::string>) {
        item.SetValue(text);
    } else {
        typename T::ValueType number{};
        bool parsed = false;
        if constexpr (std::is_floating_point_v<typename T::ValueType>)
            parsed = StringToDouble(text, number);
        else if constexpr (std::is_signed_v<typename T::ValueType>)
            parsed = StringToInt(text, number);
        else
            parsed = StringToUInt(text, number);
        if (parsed) item.SetValue(number);
    }
}

template <typename T, typename Index>
class CoreMultiDataType {
  public:
    using ItemType = T;
    using IndexType = Index;

    // Defined outside the class, so that an instance that is compiled once has them too.
    CoreMultiDataType();
    CoreMultiDataType(const CoreMultiDataType&);
    CoreMultiDataType(CoreMultiDataType&&) noexcept;
    CoreMultiDataType& operator=(const CoreMultiDataType&);
    CoreMultiDataType& operator=(CoreMultiDataType&&) noexcept;
    virtual ~CoreMultiDataType();

    // Removes all items.
    virtual void Clear() { m_items.clear(); }
    // The items' texts for people, with one separator for each step from position to position. Items with
    // keys instead of positions are shown as [key] [text].
    virtual std::string ToDisplayString(const std::string& separator) const;

    // The item for writing; a missing one is put there first, empty.
    T& Item(const Index& index) { return m_items[index]; }
    // The item for reading, or an empty one that everybody shares.
    const T& GetAt(const Index& index) const {
        const auto found = m_items.find(index);
        return found == m_items.end() ? EmptyItem() : found->second;
    }
    // Also true for an empty item.
    bool Contains(const Index& index) const { return m_items.contains(index); }
    bool IsEmpty() const {
        for (const auto& [index, item] : m_items)
            if (!IsItemEmpty(item)) return false;
        return true;
    }

    // Number of items, empty ones included.
    std::size_t GetCount() const { return m_items.size(); }
    // The highest position plus one, so the number of values with the gaps.
    std::size_t GetLength() const requires(!std::is_same_v<Index, std::string>) {
        return m_items.empty() ? 0 : static_cast<std::size_t>(m_items.rbegin()->first) + 1;
    }

    auto begin() { return m_items.begin(); }
    auto end() { return m_items.end(); }
    auto begin() const { return m_items.begin(); }
    auto end() const { return m_items.end(); }

    bool IsModified() const { return m_modified; }
    void SetModified(bool modified) { m_modified = modified; }

  private:
    static const T& EmptyItem() {
        static const T empty{};
        return empty;
    }

    std::map<Index, T> m_items;
    bool m_modified = false;
};

// Items joined as in a DICOM text. Empty ones keep their places at the start and in the middle, but not at
// the end.
template <typename T, typename Index>
std::string JoinItems(const CoreMultiDataType<T, Index>& items, const std::string& separator) {
    std::string text;
    std::size_t last = 0;
    for (const auto& [index, item] : items) {
        if (IsItemEmpty(item)) continue;
        for (const auto position = static_cast<std::size_t>(index); last < position; ++last)
            text += separator;
        text += item.ToString();
    }
    return text;
}

// Several values that DICOM stores as one text.
template <typename T, typename Index>
class MultiCodedStringDataType : public CoreMultiDataType<T, Index> {
  public:
    virtual std::string ToString(const std::string& separator) const { return JoinItems(*this, separator); }
    std::string ToString() const { return ToString(std::string(1, valueSeparator)); }

    // Gives the number of pieces. An empty piece leaves its position without an item.
    virtual std::size_t FromString(const std::string& text, const std::string& separator);
    std::size_t FromString(const std::string& text) {
        return FromString(text, std::string(1, valueSeparator));
    }
};

// The same for items that write themselves but are never read from a text.
template <typename T, typename Index>
class CoreMultiCodedStringDataType : public CoreMultiDataType<T, Index> {
  public:
    std::string ToString(const std::string& separator) const { return JoinItems(*this, separator); }
};

// Rows x Columns numbers, row by row.
template <typename T, int Rows, int Columns>
class MatrixDataType : public MultiCodedStringDataType<T, unsigned int> {
  public:
    static constexpr int GetRows() { return Rows; }
    static constexpr int GetColumns() { return Columns; }
};

// A sequence that has one item at most, as every functional group is.
template <typename T>
struct SingleSequenceItemDataType {
    T Item;
    // The sequence is in the data set, even if its item is empty.
    bool Present = false;

    bool IsEmpty() const { return Item.IsEmpty(); }
    // Leaves Present alone.
    void Clear() { ClearItem(Item); }

    T* operator->() { return &Item; }
    const T* operator->() const { return &Item; }
};

template <typename T, typename Index>
CoreMultiDataType<T, Index>::CoreMultiDataType() = default;
template <typename T, typename Index>
CoreMultiDataType<T, Index>::CoreMultiDataType(const CoreMultiDataType&) = default;
template <typename T, typename Index>
CoreMultiDataType<T, Index>::CoreMultiDataType(CoreMultiDataType&&) noexcept = default;
template <typename T, typename Index>
CoreMultiDataType<T, Index>& CoreMultiDataType<T, Index>::operator=(const CoreMultiDataType&) = default;
template <typename T, typename Index>
CoreMultiDataType<T, Index>& CoreMultiDataType<T, Index>::operator=(CoreMultiDataType&&) noexcept = default;
template <typename T, typename Index>
CoreMultiDataType<T, Index>::~CoreMultiDataType() = default;

template <typename T, typename Index>
std::string CoreMultiDataType<T, Index>::ToDisplayString(const std::string& separator) const {
    std::string text;
    if constexpr (std::is_same_v<Index, std::string>) {
        for (const auto& [key, item] : m_items) {
            if (!text.empty()) text += separator;
            text += "[" + key + "] [" + (IsItemEmpty(item) ? std::string() : GetItemDisplayText(item)) + "]";
        }
    } else {
        std::size_t last = 0;
        for (const auto& [index, item] : m_items) {
            for (const auto position = static_cast<std::size_t>(index); last < position; ++last)
                text += separator;
            if (!IsItemEmpty(item)) text += GetItemDisplayText(item);
        }
    }
    return text;
}

template <typename T, typename Index>
std::size_t MultiCodedStringDataType<T, Index>::FromString(const std::string& text,
                                                           const std::string& separator) {
    this->Clear();
    std::vector<std::string> pieces;
    const std::size_t count = Split(text, separator, pieces);
    for (std::size_t i = 0; i < count; ++i)
        if (!pieces[i].empty()) ParseItem(this->Item(static_cast<Index>(i)), pieces[i]);
    return count;
}

// Compiled once, in the source beside this header.
extern template class CoreMultiDataType<NumberDataType<unsigned char>, unsigned int>;
extern template class CoreMultiDataType<NumberDataType<int>, unsigned int>;
extern template class MultiCodedStringDataType<NumberDataType<int>, unsigned int>;
extern template class CoreMultiDataType<NumberDataType<int>, PixelAxes::Enum>;
extern template class MultiCodedStringDataType<NumberDataType<int>, PixelAxes::Enum>;
extern template class CoreMultiDataType<NumberDataType<unsigned int>, unsigned int>;
extern template class MultiCodedStringDataType<NumberDataType<unsigned int>, unsigned int>;
extern template class CoreMultiDataType<NumberDataType<double>, unsigned int>;
extern template class MultiCodedStringDataType<NumberDataType<double>, unsigned int>;
extern template class CoreMultiDataType<NumberDataType<double>, PixelAxes::Enum>;
extern template class MultiCodedStringDataType<NumberDataType<double>, PixelAxes::Enum>;
extern template class CoreMultiDataType<NumberDataType<double>, PositionCoordinates::Enum>;
extern template class MultiCodedStringDataType<NumberDataType<double>, PositionCoordinates::Enum>;
extern template class CoreMultiDataType<NumberDataType<double>, DirectionCosines::Enum>;
extern template class MultiCodedStringDataType<NumberDataType<double>, DirectionCosines::Enum>;

}  // namespace BrelmontDental::DataModule
