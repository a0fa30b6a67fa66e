#pragma once

// How far apart the pixels of an image are. What files say about it is often missing, and often the distance
// at the detector, which is larger than in the patient.

#include "datamodel/core/rows/RowValues.h"

namespace BrelmontDental::DataModule {
class EquipmentDataRow;
class InstanceDataRow;
}  // namespace BrelmontDental::DataModule
namespace DataModule = BrelmontDental::DataModule;

// The distance to measure with, as far as the family of the device lets us know it. False when there is
// nothing to rely on.
bool ResolvePixelSpacing(const DataModule::InstanceDataRow* row,
                         const DataModule::EquipmentDataRow* equipment,
                         DataModule::PixelSpacingValue& spacing);
