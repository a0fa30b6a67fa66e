#pragma once

// How an X-ray image was exposed, and what it shows. Each kind of image row keeps these attributes elsewhere
// and in other units; here every row can be asked. The result is empty for a row that does not have the
// attribute, and for null.

#include "datamodel/core/rows/RowValues.h"

namespace BrelmontDental::DataModule {

class DataRow;

// In kV
NumberDataType<double> GetTubeVoltage(const DataRow* row);
// In microamperes
NumberDataType<double> GetTubeCurrent(const DataRow* row);
// In milliseconds; 0 for CT and CR images that do not tell it.
NumberDataType<double> GetExposureTime(const DataRow* row);
// Of the whole acquisition, in dGy cm2. Some programs store the dose of a single slice with their CT images;
// the software versions of the equipment tell which.
NumberDataType<double> GetAreaDoseProduct(const DataRow* row);

// Number of the program that was chosen at the device.
NumberDataType<int> GetProgramNumber(const DataRow* row);
TeethValue GetImageTeeth(const DataRow* row);
AnatomicRegionValue GetImageRegion(const DataRow* row);
// Distance of the pixels at the detector. Sensors keep it with the equipment, phosphor plates with the image.
PixelSpacingValue GetImagerPixelSpacing(const DataRow* row);

}  // namespace BrelmontDental::DataModule
