#include "processing/engines/EngineConfig.h"

#include <algorithm>

#include "datamodel/codes/DeviceFamilies.h"
#include "datamodel/values/TextUtils.h"
#include "processing/algorithms/ParameterText.h"
#include "processing/engines/EngineDocument.h"

namespace {

using Element = EngineDocument::Element;

bool IsSwitchedOn(const std::string& text) {
    return text == "1" || BrelmontDental::DataModule::EqualsNoCase(text, "true");
}

// False when the attribute is missing; 0 for one that is no number.
bool GetReal(const Element& element, const char* name, double& value) {
    value = element.GetDoubleAttribute(name, 0);
    return element.HasAttribute(name);
}

LinToLogParameters ReadLinToLog(const Element& mappings) {
    LinToLogParameters read;
    const bool complete = GetReal(mappings, "lintolog_scalefactor", read.scaleFactor) &&
                          GetReal(mappings, "lintolog_offsetcorrection", read.offsetCorrection) &&
                          GetReal(mappings, "lintolog_offsetcorrection2", read.offsetCorrection2);
    return complete ? read : kDefaultLinToLog;
}

ClaheParameters ReadClahe(const Element& entry) {
    ClaheParameters read;
    const bool complete = StringToBool(entry.GetAttribute("clahe_enabled"), read.enabled) &&
                          GetReal(entry, "clahe_tilew", read.tileWidth) &&
                          GetReal(entry, "clahe_tileh", read.tileHeight) &&
                          GetReal(entry, "clahe_cliplimit", read.clipLimit);
    return complete ? read : ClaheParameters();
}

template <class Look>
bool ReadLookNames(const Element& entry, Look& look) {
    return entry.GetAttribute("look", look.look) && entry.GetAttribute("bodypart", look.bodyPart) &&
           entry.GetAttribute("projection", look.projection);
}

template <class Installation>
bool ReadEnginePaths(const Element& element, Installation& installation) {
    return element.GetAttribute("databasepath", installation.databasePath) &&
           element.GetAttribute("enginepath", installation.enginePath);
}

// The looks stay as they are when the ids are out of order.
bool ReadLooks(const Element& mappings, std::map<std::string, ZephaneLookMapping>& looks) {
    std::map<std::string, ZephaneLookMapping> read;
    for (const Element& entry : EngineDocument::GetChildren(mappings, "mapping")) {
        ZephaneLookMapping look;
        if (!entry.GetAttribute("id", look.id) || !ReadLookNames(entry, look)) return false;
        if (ParseIntValue(look.id) != std::ssize(read)) return true;
        look.clahe = ReadClahe(entry);
        read.emplace(look.id, look);
    }
    looks = std::move(read);
    return true;
}

}  // namespace

bool EngineRunConfiguration::HasImageValues() const {
    return (monochromeType == 1 || monochromeType == 2) && pixelSizeX > 0 && pixelSizeY > 0;
}

bool EngineRunConfiguration::IsValid() const {
    return !enginePath.empty() && !databasePath.empty() && !look.empty() && !bodyPart.empty() &&
           !projection.empty() && HasImageValues();
}

void PixelSizeRange::Set(int minimum, int maximum) {
    constexpr PixelSizeRange widest;
    *this = {std::max(minimum, widest.min), std::min(maximum, widest.max)};
    if (max < min) *this = widest;
}

bool ReadLooksMappingFile(const std::string& source, ZephaneLooksMapping& mapping) {
    const EngineDocument document(source);
    const Element mappings = document.GetRoot().FirstChild("mappings");
    ZephaneMappingHeader header;
    std::string family;
    std::string enabled;
    if (document.GetRoot().GetAttribute("type") != "zephanelooksmapping" ||
        !mappings.GetAttribute("imagetype", family) || !mappings.GetAttribute("enabled", enabled) ||
        !ReadEnginePaths(mappings, header) || !ReadLooks(mappings, mapping.looks)) {
        return false;
    }
    header.imageType = DeviceFamilyNameToId(family);
    header.enabled = IsSwitchedOn(enabled);
    mapping.header = header;
    mapping.linToLog = ReadLinToLog(mappings);
    mapping.pixelSizeRange.Set(ParseIntValue(mappings.GetAttribute("pixelsize_min")),
                               ParseIntValue(mappings.GetAttribute("pixelsize_max")));
    return true;
}

bool ReadRadiologistConfigurationFile(const std::string& source, RadiologistConfiguration& configuration) {
    const EngineDocument document(source);
    const Element root = document.GetRoot();
    const Element enabled = root.FirstChild("enabled");
    const Element active = root.FirstChild("activeconfiguration");
    if (root.GetAttribute("type") != "configurationradiologist" || !enabled || !active) return false;

    std::map<std::string, RadiologistConfiguration> all;
    for (const Element& entry :
         EngineDocument::GetChildren(root.FirstChild("configurations"), "configuration")) {
        std::string id;
        RadiologistConfiguration read;
        if (!entry.GetAttribute("id", id) || !ReadEnginePaths(entry, read) ||
            !entry.GetAttribute("mappingpath", read.mappingPath)) {
            return false;
        }
        all.emplace(id, read);
    }
    const auto found = all.find(active.GetText());
    if (found == all.end()) return false;
    configuration = found->second;
    configuration.enabled = IsSwitchedOn(enabled.GetText());
    return true;
}

bool ReadRadiologistMappingFile(const std::string& source, RadiologistMappings& mappings) {
    const EngineDocument document(source);
    const Element list = document.GetRoot().FirstChild("mappings");
    if (!list) return false;

    RadiologistMappings read;
    for (const Element& entry : EngineDocument::GetChildren(list, "mapping")) {
        std::string algorithm;
        std::string enabled;
        EngineLookMapping look;
        if (!entry.GetAttribute("algorithm", algorithm) || !ReadLookNames(entry, look) ||
            !entry.GetAttribute("enabled", enabled)) {
            return false;
        }
        look.enabled = enabled.empty() || IsSwitchedOn(enabled);
        read.emplace(algorithm, look);
    }
    mappings = std::move(read);
    return true;
}
