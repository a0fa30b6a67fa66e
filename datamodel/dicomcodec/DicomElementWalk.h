#pragma once

// The walk through a data set that dumps and element trees are made of.

#include <string>

#include "datamodel/adapters/DataAdapter.h"
#include "datamodel/dicomcodec/DicomDataSet.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// Shows every element to the handler, depth first; false when the handler ends the walk.
bool WalkElements(const DicomDataSet& dataSet, DataAdapter::CallbackHandler& handler);

// What DicomFileDataAdapter::Traverse does, for programs that need nothing else of the adapter and start
// faster without its image codecs. False also for a damaged file, of which the handler sees what can be read.
bool WalkDicomFile(const std::string& path, DataAdapter::CallbackHandler& handler);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
