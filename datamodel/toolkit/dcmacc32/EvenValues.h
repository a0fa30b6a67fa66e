#pragma once

// DICOM files hold only values of even length.

#include "datamodel/dicomcodec/DicomDataSet.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// Pads values of odd length, in items too. False when one of them cannot be read.
bool MakeValuesEven(DicomDataSet& dataSet);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
