#pragma once

// The tables of the image catalogue. Registering an instance gives values by position, so the order of the
// columns must stay.

#include <string>

namespace BrelmontDental::DataModule::DataAdapterModule::SQLiteModule {

// Makes an empty catalogue. False when the file is one already.
bool CreateCatalogue(const std::string& path);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::SQLiteModule
