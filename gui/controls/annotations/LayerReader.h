#pragma once

// Reads the annotations of an image from the XML file beside it, whose name is the image's with ".ovl.xml":
//
//     <vornex type="standardannotations">   <!-- may be left out -->
//       <Layers version="1.1">
//         <Layer id="1" name="Findings">
//           <GraphicObjects>
//             <GraphicObject type="line" unit="pixel" color="#FFFF00" penwidth="2">
//               <Point x="10" y="10"/> <Point x="80.5" y="40"/>
//
// The reader is lenient about objects and strict about structure: an object that cannot be built is left out,
// but a layer without "id", or an object without "type", "unit" or "color", ends the reading with false. The
// layers before that one are then in the container. What it held before the call is gone.

#include <string>

#include "gui/controls/annotations/ObjectReader.h"

bool LoadLayersFromFile(const std::string& path, GraphicLayers& layers);
// From a "Layers" element.
bool LoadLayersFromNode(const LayerElement& element, GraphicLayers& layers);
