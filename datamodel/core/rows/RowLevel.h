#pragma once

// What the row classes are made of. Each lists its attributes once:
//
//     template <class Visitor>
//     static void VisitMembers(Visitor&& visit) {
//         visit(&StudyDataRow::StudyInstanceUID, Id::StudyInstanceUID);
//         visit(&StudyDataRow::StudyDate, {Id::StudyDate, Id::StudyTime});
//         ...
//     }
//
// Clear and CopyFrom walk that list, and whoever maps rows to another form can do the same:
//
//     StudyDataRow::VisitMembers(
//         [&](auto member, RowAttribute attribute) { Write(attribute.id, row.*member); });

#include <string_view>

#include "datamodel/core/DataRow.h"
#include "datamodel/dictionary/AttributeIds.h"

namespace BrelmontDental::DataModule {

// What a member holds.
struct RowAttribute {
    // In the DICOM dictionary; 0 for a member that is no attribute of a data set
    int id = 0;
    // The attribute with the time that goes with a date, or 0
    int timeId = 0;
    // In the XML stores; empty for a member that they do not keep
    std::string_view key;
    // Clear and CopyFrom leave the member alone.
    bool isFixed = false;

    constexpr RowAttribute(int attributeId, int timeAttributeId = 0)
        : id(attributeId), timeId(timeAttributeId) {}
    constexpr RowAttribute(const char* xmlKey) : key(xmlKey) {}
};

constexpr RowAttribute Fixed(RowAttribute attribute) {
    attribute.isFixed = true;
    return attribute;
}

// One class of the row tree, between the class above it and the class itself.
template <class Row, class Base, DataRowType::Enum Type>
class RowLevel : public Base {
  public:
    using Base::Base;

    DataRowType::Enum GetRowType() const override { return Type; }
    void Clear(bool deep) override;
    // A UID that the source only has as its default is not taken over: the row keeps its own.
    void CopyFrom(const DataRow& source) override;

    // For a class without attributes of its own
    template <class Visitor>
    static void VisitMembers(Visitor&&) {}

  protected:
    using Id = DataAdapterModule::DicomCodecModule::AttributeId;
};

}  // namespace BrelmontDental::DataModule
