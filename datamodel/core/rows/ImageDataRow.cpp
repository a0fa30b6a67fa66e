#include "datamodel/core/rows/ImageDataRow.h"

#include "datamodel/core/rows/RowLevelDefinitions.h"

namespace BrelmontDental::DataModule {

template class RowLevel<ImageDataRow, InstanceDataRow, DataRowType::Image>;
ImageDataRow::ImageDataRow() { IconImage.IsIconImage = true; }
ImageDataRow::~ImageDataRow() = default;

}  // namespace BrelmontDental::DataModule
