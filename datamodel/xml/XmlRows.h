#pragma once

// Rows as XML elements. WriteXmlRow adds an element for the row ("patient", "study", "transfer", ...) with
// its attributes as fields; ReadXmlRow fills a row from such an element. Both take every row but reports and
// the rows of the implant library. An instance holds an element "image" when it is one.
//
// Not everything that is written is read back: software versions, teeth, exposure and custom data are there
// for people and other programs.

#include <string>

#include "datamodel/codes/SopClass.h"
#include "datamodel/core/DataCollection.h"
#include "datamodel/xml/XmlElement.h"

namespace BrelmontDental::DataModule {
class CorePatientDataSet;
class DataRow;
class InstanceDataRow;
}  // namespace BrelmontDental::DataModule

namespace BrelmontDental::DataModule::DataAdapterModule {

// False for a row that has no element.
bool WriteXmlRow(const DataRow& row, const VornexTiXmlElement& parent);
// Clears the row first. False for a row that has no element, and for an image read into a row that is none.
bool ReadXmlRow(const VornexTiXmlElement& element, DataRow& row);

// The same for an instance of any kind.
void WriteXmlInstance(const InstanceDataRow& row, const VornexTiXmlElement& parent);
bool ReadXmlInstance(const VornexTiXmlElement& element, InstanceDataRow& row);
// The class that an element "instance" names, to make the right row for it; Unknown when there is none.
SOPClass::Enum GetXmlInstanceSopClass(const VornexTiXmlElement& instance);

// The list of a transfer request: where the files are and what became of them.
void WriteXmlInstances(const DataCollection<InstanceDataRow*>& instances, const VornexTiXmlElement& parent);
// Makes pending rows. With firstOnly it stops after the first instance.
bool ReadXmlInstances(const VornexTiXmlElement& element, CorePatientDataSet& dataSet,
                      DataCollection<InstanceDataRow*>& instances, bool firstOnly = false);

// What people call an image kind (GetImageKind of the image loader): "Volume", "Report", ...
std::string GetImageClassificationText(int imageKind);

}  // namespace BrelmontDental::DataModule::DataAdapterModule
