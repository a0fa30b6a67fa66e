#pragma once

// What the page "Image informations" says of an image: whose it is, when it was taken, how it was exposed.

#include <wx/string.h>

#include <optional>
#include <string>

#include "datamodel/core/PatientDataSet.h"

// One line for each fact, with translated labels. Nothing when the first instance is no image of a patient.
std::optional<wxString> BuildInformationText(const BrelmontDental::DataModule::PatientDataSet& dataSet);

// At most two decimals, without zeros at their end: 1.5, 2, 12.25.
std::string FormatDecimal(double value);
