#include "datamodel/core/rows/EquipmentDataRow.h"

#include "datamodel/core/rows/RowLevelDefinitions.h"

namespace BrelmontDental::DataModule {

template class RowLevel<EquipmentDataRow, DataRow, DataRowType::Equipment>;
EquipmentDataRow::EquipmentDataRow() = default;
EquipmentDataRow::~EquipmentDataRow() = default;

template class RowLevel<DxEquipmentDataRow, EquipmentDataRow, DataRowType::DxEquipment>;
DxEquipmentDataRow::DxEquipmentDataRow() = default;
DxEquipmentDataRow::~DxEquipmentDataRow() = default;

template class RowLevel<ScEquipmentDataRow, EquipmentDataRow, DataRowType::ScEquipment>;
ScEquipmentDataRow::ScEquipmentDataRow() = default;
ScEquipmentDataRow::~ScEquipmentDataRow() = default;

template class RowLevel<EncapsulatedPDFEquipmentDataRow, ScEquipmentDataRow,
                        DataRowType::EncapsulatedPDFEquipment>;
EncapsulatedPDFEquipmentDataRow::EncapsulatedPDFEquipmentDataRow() = default;
EncapsulatedPDFEquipmentDataRow::~EncapsulatedPDFEquipmentDataRow() = default;

}  // namespace BrelmontDental::DataModule
