#pragma once

// A set of rows that belong to somebody else, in the order in which the rows were made, so that lists,
// dumps and directories come out the same on every run.
//
//     DataCollection<InstanceDataRow*> images;
//     dataSet.GetInstancesOfPatient(patient, images);
//     for (InstanceDataRow* image : images) ...

#include <cstddef>
#include <cstdint>
#include <iterator>
#include <map>
#include <memory>
#include <utility>

namespace BrelmontDental::DataModule {

// Walks the rows of a map from running number to a pointer of any kind.
template <class MapIterator>
class RowIterator {
  public:
    using iterator_category = std::input_iterator_tag;
    using value_type = decltype(std::to_address(std::declval<MapIterator>()->second));
    using difference_type = std::ptrdiff_t;
    using pointer = const value_type*;
    using reference = value_type;

    RowIterator() = default;
    explicit RowIterator(MapIterator place) : m_place(place) {}

    value_type operator*() const { return std::to_address(m_place->second); }
    RowIterator& operator++() { return ++m_place, *this; }
    RowIterator operator++(int) { return RowIterator(m_place++); }
    bool operator==(const RowIterator&) const = default;

  private:
    MapIterator m_place;
};

template <class T>
class DataCollection;

template <class Row>
class DataCollection<Row*> {
  public:
    // False when the row is null or already there.
    bool Insert(Row* row) { return row && m_rows.emplace(row->GetNumber(), row).second; }
    bool Remove(const Row* row) { return row && m_rows.erase(row->GetNumber()) == 1; }
    void Clear() { m_rows.clear(); }

    bool Contains(const Row* row) const { return row && m_rows.contains(row->GetNumber()); }
    bool IsEmpty() const { return m_rows.empty(); }
    std::size_t GetCount() const { return m_rows.size(); }

    // Null when there is none.
    Row* First() const { return m_rows.empty() ? nullptr : m_rows.begin()->second; }
    // Calls visit(row) until it answers false; gives the last answer, true when there are no rows.
    template <class Visitor>
    bool ForEach(Visitor&& visit) const {
        for (Row* row : *this) {
            if (!visit(row)) return false;
        }
        return true;
    }

    auto begin() const { return RowIterator(m_rows.begin()); }
    auto end() const { return RowIterator(m_rows.end()); }

  private:
    std::map<std::uint64_t, Row*> m_rows;
};

}  // namespace BrelmontDental::DataModule
