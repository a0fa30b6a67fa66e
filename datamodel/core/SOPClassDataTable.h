#pragma once

// The tables whose rows are of many classes: the SOP class of the file decides which class of row receives
// its attributes.

#include "datamodel/core/DataTable.h"
#include "datamodel/core/SOPClassValue.h"

namespace BrelmontDental::DataModule {

class SeriesDataRow;
class EquipmentDataRow;
class InstanceDataRow;

// Row is SeriesDataRow, EquipmentDataRow or InstanceDataRow.
template <class Row>
class SOPClassDataTable : public DataTable {
  public:
    using DataTable::DataTable;

    // Never null: a SOP class without a class of its own gets a plain row.
    Row* NewRow(const SOPClassValue& sopClass);
    Row* NewRowFrom(const Row& source);
};

extern template class SOPClassDataTable<SeriesDataRow>;
extern template class SOPClassDataTable<EquipmentDataRow>;
extern template class SOPClassDataTable<InstanceDataRow>;

using SeriesDataTable = SOPClassDataTable<SeriesDataRow>;
using EquipmentDataTable = SOPClassDataTable<EquipmentDataRow>;
using InstanceDataTable = SOPClassDataTable<InstanceDataRow>;

}  // namespace BrelmontDental::DataModule
