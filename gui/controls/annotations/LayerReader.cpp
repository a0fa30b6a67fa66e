#include "gui/controls/annotations/LayerReader.h"

#include "datamodel/codes/XmlElementNames.h"
#include "datamodel/values/CharConverter.h"
#include "datamodel/values/TextUtils.h"
#include "gui/controls/annotations/LayerLimits.h"
#include "gui/controls/annotations/LayerText.h"
#include "imaging/bdcodec/BDCodecUtils.h"
#include "platform/FileIo.h"

using namespace BrelmontDental::DataModule;
using namespace BrelmontDental::DataModule::DataAdapterModule;

namespace {

// The parser allows more than one element at the top.
LayerElement FindTopElement(const VornexTiXmlDocument& document, const std::string& name) {
    LayerElement element = document.GetRoot();
    while (element && element.GetName() != name) element = LayerElement().NextChild(element);
    return element;
}

LayerElement FindLayers(const VornexTiXmlDocument& document) {
    const LayerElement root = FindTopElement(document, GetXmlTypeName(XmlElementType::Vornex));
    if (!root) return FindTopElement(document, "Layers");
    if (!EqualsNoCase(root.GetAttribute("type"), ConfigurationTypeName(XmlDocumentType::StandardAnnotations)))
        return {};
    return root.FirstChild("Layers");
}

std::unique_ptr<GraphicObjectContainerSorted> ParseLayer(const LayerElement& element) {
    int id = 0;
    if (!element.GetIntAttribute("id", id)) return nullptr;
    auto layer = std::make_unique<GraphicObjectContainerSorted>(id);
    layer->SetName(element.GetAttribute("name"));
    layer->SetTreatmentFree(ParseBool(element.GetAttribute("treatmentfree")).value_or(false));
    for (const LayerElement& objects : ChildrenNamed(element, "GraphicObjects")) {
        for (const LayerElement& object : ChildrenNamed(objects, "GraphicObject")) {
            if (!ParseObject(object, *layer)) return nullptr;
        }
    }
    return layer;
}

}  // namespace

bool LoadLayersFromFile(const std::string& path, GraphicLayers& layers) {
    if (path.empty()) return false;
    layers.Clear();
    std::uint64_t size = 0;
    std::string bytes;
    if (!Platform::GetFileSize(path, size) || size > kMaxLayerFileBytes || !ReadFileToString(path, bytes))
        return false;
    const auto document = VornexTiXmlDocument::FromText(DecodeUndeclaredText(bytes));
    return LoadLayersFromNode(FindLayers(document), layers);
}

bool LoadLayersFromNode(const LayerElement& element, GraphicLayers& layers) {
    if (!element) return false;
    layers.Clear();
    return std::ranges::all_of(ChildrenNamed(element, "Layer"),
                               [&](const LayerElement& layer) { return layers.Add(ParseLayer(layer)); });
}
