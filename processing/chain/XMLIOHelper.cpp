#include "processing/chain/XMLIOHelper.h"

#include "datamodel/codes/DeviceFamilies.h"
#include "datamodel/codes/XmlElementNames.h"
#include "datamodel/values/CharConverter.h"
#include "datamodel/values/TextUtils.h"
#include "imaging/bdcodec/BDCodecUtils.h"
#include "platform/FileIo.h"
#include "processing/algorithms/ParameterText.h"
#include "processing/chain/StepManager.h"

using namespace BrelmontDental::DataModule;
using namespace BrelmontDental::DataModule::DataAdapterModule;

namespace {

constexpr const char* kSettingsType = "processings2dCustomSettings";
constexpr const char* kNoValue = "n/a";
// Real documents have a few thousand.
constexpr std::uint64_t kMostBytes = 1 << 20;

std::string GetStepsType() { return ConfigurationTypeName(XmlDocumentType::Processings2D); }

// The element itself and its later siblings, as far as they have the name.
std::vector<VornexTiXmlElement> Named(VornexTiXmlElement element, const std::string& name) {
    std::vector<VornexTiXmlElement> found;
    for (; element; element = element.NextChild(element)) {
        if (element.GetName() == name) found.push_back(element);
    }
    return found;
}

bool ReadFlag(const std::string& text, bool& flag) {
    flag = text == "1";
    return flag || text == "0" || StringToBool(text, flag);
}

void ReadAlgorithm(const VornexTiXmlElement& element, int stepId, StepManager& manager) {
    int id = 0;
    bool enabled = false;
    if (!element.GetIntAttribute("id", id) || !ReadFlag(element.GetAttribute("enabled"), enabled)) return;

    // With a value outside its range the algorithm would fail, and no picture would come.
    std::string text;
    int minimum = 0;
    int maximum = 0;
    if (element.GetAttribute("value", text) && !EqualsNoCase(text, kNoValue) &&
        manager.HasStepAlgorithm(stepId, id) && manager.GetParameterRange(stepId, id, minimum, maximum)) {
        const int value = ParseIntValue(text);
        if (value >= minimum && value <= maximum) manager.SetAlgorithmValue(stepId, id, value);
    }
    manager.SetAlgorithm(stepId, id, enabled, nullptr);
}

void WriteAlgorithm(const VornexTiXmlElement& element, int stepId, int id, const StepManager& manager) {
    element.SetIntAttribute("id", id);
    element.SetAttribute("name", AlgorithmIdToEngineName(id));
    element.SetAttribute("enabled", BoolToString(manager.IsStepAlgorithmEnabled(stepId, id)));
    int value = 0;
    int minimum = 0;
    int maximum = 0;
    const bool hasValue = manager.GetAlgorithmValueAndRange(stepId, id, value, minimum, maximum);
    element.SetAttribute("value", hasValue ? FormatIntValue(value) : kNoValue);
    element.SetAttribute("minvalue", hasValue ? FormatIntValue(minimum) : kNoValue);
    element.SetAttribute("maxvalue", hasValue ? FormatIntValue(maximum) : kNoValue);
}

}  // namespace

bool XMLIOHelper::ReadFile(const std::string& path, std::string& text) {
    std::uint64_t size = 0;
    return Platform::GetFileSize(path, size) && size <= kMostBytes && ReadFileToString(path, text);
}

bool XMLIOHelper::Parse(const std::string& text, const std::string& type, const std::string& containerName) {
    m_anchor = {};
    if (text.size() > kMostBytes) return false;
    m_document = VornexTiXmlDocument::FromText(DecodeUndeclaredText(text));
    const auto roots = Named(m_document->GetRoot(), GetXmlTypeName(XmlElementType::Vornex));
    if (!roots.empty() && !EqualsNoCase(roots[0].GetAttribute("type"), type)) return false;
    const auto containers =
        Named(roots.empty() ? m_document->GetRoot() : roots[0].NextChild(), containerName);
    if (!containers.empty()) m_anchor = containers[0];
    return !containers.empty();
}

bool XMLIOHelper::LoadText(const std::string& text) { return Parse(text, GetStepsType(), "Steps"); }

bool XMLIOHelper::ReadSteps(StepManager& manager) const {
    if (!m_anchor || !manager.IsReady()) return false;
    for (const Element& step : Named(m_anchor.NextChild(), "Step")) {
        int stepId = 0;
        if (!step.GetIntAttribute("id", stepId) || !manager.FindStep(stepId)) continue;
        for (const Element& algorithm : Named(step.NextChild(), "Algo"))
            ReadAlgorithm(algorithm, stepId, manager);
    }
    return true;
}

void XMLIOHelper::New(const std::string& comment) {
    m_document.emplace(GetStepsType(), "", comment);
    m_anchor = m_document->GetRoot();
}

bool XMLIOHelper::WriteSteps(const StepManager& manager) {
    if (!m_anchor || !manager.IsReady()) return false;
    const Element steps = m_anchor.NewChild("Steps");
    for (const auto& step : manager.GetSteps()) {
        const Element element = steps.NewChild("Step");
        element.SetIntAttribute("id", step->GetStepId());
        element.SetAttribute("name", ProcessingStepIdToString(step->GetStepId(), "???"));
        for (const AlgoInfo& entry : step->GetAlgorithms()) {
            WriteAlgorithm(element.NewChild("Algo"), step->GetStepId(), entry.GetAlgorithmId(), manager);
        }
    }
    return true;
}

std::string XMLIOHelper::ToText() const { return m_document ? m_document->ToText("  ", "\r\n") : ""; }

bool XMLIOHelperEx::LoadSettingsFile(const std::string& path) {
    m_anchor = {};
    std::string text;
    return ReadFile(path, text) && ParseSettingsText(text);
}

bool XMLIOHelperEx::ParseSettingsText(const std::string& text) {
    return Parse(text, kSettingsType, "Settings");
}

bool XMLIOHelperEx::ReadSettings(std::vector<AlgorithmSettingItem>& settings, bool clearFirst) const {
    if (!m_anchor) return false;
    if (clearFirst) settings.clear();
    for (const Element& element : Named(m_anchor.NextChild(), "Setting")) {
        const std::string name = element.GetAttribute("name");
        AlgorithmSettingItem setting;
        setting.deviceFamily = EquipmentNameToDeviceFamily(element.GetAttribute("equipment"));
        setting.algorithmId = FilterNameToId(name) ? FilterNameToId(name) : LutJobNameToId(name);
        if (IsGenericFamily(setting.deviceFamily) || !IsValidAlgorithmId(setting.algorithmId)) continue;

        for (const Element& parameter : Named(element.NextChild(), "Parameter")) {
            const std::string key = parameter.GetAttribute("key");
            const std::string value = parameter.GetAttribute("value");
            if (!key.empty() && !value.empty()) setting.values.emplace_back(key, value);
        }
        settings.push_back(std::move(setting));
    }
    return true;
}
