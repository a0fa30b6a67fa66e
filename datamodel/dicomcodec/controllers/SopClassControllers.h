#pragma once

// The controllers of the SOP classes that have rules of their own. CreateFileDataController chooses.

#include <memory>

#include "datamodel/dicomcodec/DicomFileDataController.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

using ControllerPointer = std::unique_ptr<DicomFileDataController>;

ControllerPointer MakeDxImageController();
ControllerPointer MakeIoImageController();
ControllerPointer MakeCtImageController();
ControllerPointer MakeCrImageController();
ControllerPointer MakeScImageController();
ControllerPointer MakeEndoscopicImageController();
ControllerPointer MakePhotographicImageController();
ControllerPointer MakeRawDataController();
ControllerPointer MakeEncapsulatedPDFController();

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
