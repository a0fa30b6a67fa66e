#pragma once

// Elements of instances: the whole description of one, with an element "image" when it is one, and the list
// of a transfer request, which says where the files are and what became of them.

#include <string>

#include "datamodel/core/DataCollection.h"
#include "datamodel/core/rows/InstanceDataRow.h"
#include "datamodel/xml/XmlElement.h"

namespace BrelmontDental::DataModule {
class CorePatientDataSet;
}

namespace BrelmontDental::DataModule::DataAdapterModule {

void WriteXmlInstance(const InstanceDataRow& row, const VornexTiXmlElement& parent);

// Reads both forms, after clearing the row. False for an image when the row is none.
bool ReadXmlInstance(const VornexTiXmlElement& element, InstanceDataRow& row);

// The class that an element "instance" names, to make the right row for it; empty when it names none.
SOPClassValue GetXmlInstanceSopClass(const VornexTiXmlElement& instance);

void WriteXmlInstances(const DataCollection<InstanceDataRow*>& instances, const VornexTiXmlElement& parent);

// Makes pending rows in the data set. With firstOnly it stops after the first instance.
bool ReadXmlInstances(const VornexTiXmlElement& element, CorePatientDataSet& dataSet,
                      DataCollection<InstanceDataRow*>& instances, bool firstOnly = false);

// What people call an image kind (GetImageKind of the image loader): "Volume", "Report", ...
std::string GetImageClassificationText(int imageKind);

}  // namespace BrelmontDental::DataModule::DataAdapterModule
