#pragma once

// The adapter for a kind of store. Nothing else in the suite knows all of them: who opens a file asks
// DetectDataAdapterType what it is, and gets the adapter here.

#include <memory>
#include <string>

#include "datamodel/adapters/DataAdapter.h"

namespace BrelmontDental::DataModule::DataAdapterModule {

// The path of a file, a folder or a database, as the kind wants it. Null for a kind without an adapter, and
// for an adapter that cannot work here, because a library that it needs is missing.
std::unique_ptr<DataAdapter> CreateDataAdapter(int type, const std::string& path);

}  // namespace BrelmontDental::DataModule::DataAdapterModule
