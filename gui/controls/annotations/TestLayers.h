#pragma once

// Layer documents for tests.

#include <string>
#include <utility>
#include <vector>

#include "gui/controls/DrawingInfos.h"
#include "gui/controls/annotations/LayerReader.h"

namespace Testing {

using PointList = std::vector<std::pair<double, double>>;

// White and in pixels, unless the attributes say otherwise.
inline std::string ObjectXml(const std::string& type, std::string attributes, const PointList& points = {}) {
    attributes = " " + attributes;
    if (attributes.find(" unit=") == std::string::npos) attributes += " unit='pixel'";
    if (attributes.find(" color=") == std::string::npos) attributes += " color='#FFFFFF'";
    std::string xml = "<GraphicObject type='" + type + "'" + attributes + ">";
    for (const auto& [x, y] : points)
        xml += "<Point x='" + std::to_string(x) + "' y='" + std::to_string(y) + "'/>";
    return xml + "</GraphicObject>";
}

inline std::string LayerXml(const std::string& objects, int id = 1) {
    return "<Layer id='" + std::to_string(id) + "'><GraphicObjects>" + objects + "</GraphicObjects></Layer>";
}

inline std::string DocumentXml(const std::string& layers) { return "<Layers>" + layers + "</Layers>"; }

inline bool ReadLayers(const std::string& layersXml, GraphicLayers& layers) {
    using BrelmontDental::DataModule::DataAdapterModule::VornexTiXmlDocument;
    return LoadLayersFromNode(VornexTiXmlDocument::FromText(DocumentXml(layersXml)).GetRoot(), layers);
}

// Throws when the text gives no object of this class.
template <typename Object>
Object ReadObject(const std::string& objectXml) {
    GraphicLayers layers;
    ReadLayers(LayerXml(objectXml), layers);
    return dynamic_cast<const Object&>(*layers.GetObjects().at(0)->GetObjects().at(0));
}

// Of an image of 1000 by 600 pixels that is 30 mm wide.
inline DrawingInfos TestInfos(int orientation = 0, float scale = 1) {
    return {scale, scale, 1000, 600, 0.03f, 0.03f, 96, 96, orientation, nullptr, DrawingInfos::AllParts,
            {},    1,     0,    0,   true};
}

}  // namespace Testing
