#pragma once

// Clear and CopyFrom of all row classes, for the sources that instantiate them.

#include "datamodel/core/rows/RowLevel.h"
#include "datamodel/values/MultiDataType.h"
#include "datamodel/values/Uid.h"

namespace BrelmontDental::DataModule {

template <class Value>
void CopyValue(Value& value, const Value& source) {
    value = source;
}

inline void CopyValue(UIDDataType& value, const UIDDataType& source) {
    if (source.IsEmpty())
        value.Clear();
    else
        value = source;
}

template <class Row, class Base, DataRowType::Enum Type>
void RowLevel<Row, Base, Type>::Clear(bool deep) {
    Row& row = static_cast<Row&>(*this);
    Row::VisitMembers([&row](auto member, RowAttribute attribute) {
        if (!attribute.isFixed) ClearItem(row.*member);
    });
    if (deep) Base::Clear(true);
}

template <class Row, class Base, DataRowType::Enum Type>
void RowLevel<Row, Base, Type>::CopyFrom(const DataRow& source) {
    Base::CopyFrom(source);
    const auto* const sameClass = dynamic_cast<const Row*>(&source);
    if (!sameClass) return;
    Row& row = static_cast<Row&>(*this);
    Row::VisitMembers([&row, sameClass](auto member, RowAttribute attribute) {
        if (!attribute.isFixed) CopyValue(row.*member, sameClass->*member);
    });
}

}  // namespace BrelmontDental::DataModule
