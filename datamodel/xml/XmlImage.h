#pragma once

// The element "image" that the element of an image's instance holds.

#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/xml/XmlElement.h"

namespace BrelmontDental::DataModule::DataAdapterModule {

void WriteXmlImage(const ImageDataRow& row, const VornexTiXmlElement& instance);

// What describes the pixels is read back; the row is not cleared.
void ReadXmlImage(const VornexTiXmlElement& image, ImageDataRow& row);

// The part of the body that an image or raw data shows, with what qualifies it; nothing when it is unknown.
void WriteXmlRegion(const InstanceDataRow& row, const VornexTiXmlElement& element);

}  // namespace BrelmontDental::DataModule::DataAdapterModule
