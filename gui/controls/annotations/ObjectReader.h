#pragma once

// Makes annotation objects, and fills them from the "GraphicObject" elements of a layer file.

#include <memory>

#include "datamodel/xml/XmlElement.h"
#include "gui/controls/annotations/GraphicLayer.h"

using LayerElement = BrelmontDental::DataModule::DataAdapterModule::VornexTiXmlElement;

// The children of this name, in order.
std::vector<LayerElement> ChildrenNamed(const LayerElement& parent, std::string_view name);

// An object with every value at its default; null for a code that is no type.
std::unique_ptr<GraphicObjectBase> CreateObject(int type);

// Adds the element's object to the layer. One of an unknown type or unit, with a point that cannot be
// read, or beyond the limits of LayerLimits.h, is left out. False only for an element without "type", "unit"
// or "color".
bool ParseObject(const LayerElement& element, GraphicObjectContainerSorted& layer);
