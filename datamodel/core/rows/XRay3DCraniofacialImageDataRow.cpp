#include "datamodel/core/rows/XRay3DCraniofacialImageDataRow.h"

#include "datamodel/core/rows/RowLevelDefinitions.h"

namespace BrelmontDental::DataModule {

template class RowLevel<XRay3DCraniofacialImageDataRow, ImageDataRow, DataRowType::XRay3DCraniofacialImage>;
XRay3DCraniofacialImageDataRow::XRay3DCraniofacialImageDataRow() {
    SharedFunctionalGroupsSequence.Item.SetShared(true);
}
XRay3DCraniofacialImageDataRow::~XRay3DCraniofacialImageDataRow() = default;

}  // namespace BrelmontDental::DataModule
