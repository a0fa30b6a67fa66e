#pragma once

// Rows as XML elements. WriteXmlRow adds an element for the row ("patient", "study", "transfer", ...) with
// its attributes as fields; ReadXmlRow fills a row from such an element. Both take every row but reports and
// the rows of the implant library.
//
// Not everything that is written is read back: software versions, teeth, exposure and custom data are there
// for people and other programs.

#include "datamodel/xml/XmlElement.h"

namespace BrelmontDental::DataModule {
class DataRow;
}

namespace BrelmontDental::DataModule::DataAdapterModule {

// False for a row that has no element.
bool WriteXmlRow(const DataRow& row, const VornexTiXmlElement& parent);

// Clears the row first. False for a row that has no element, and for an image read into a row that is none.
bool ReadXmlRow(const VornexTiXmlElement& element, DataRow& row);

}  // namespace BrelmontDental::DataModule::DataAdapterModule
