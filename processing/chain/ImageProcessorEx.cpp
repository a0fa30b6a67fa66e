#include "processing/chain/ImageProcessorEx.h"

#include <algorithm>
#include <filesystem>

#include "datamodel/codes/DeviceFamilies.h"
#include "imaging/bdcodec/BDCodecUtils.h"
#include "processing/chain/ConfigureImageProcessor.h"
#include "processing/chain/XMLIOHelper.h"
#include "processing/filters/CrioV2Lut.h"

namespace {

constexpr const char* kPresentationState = "TAVISKPRESENTATIONSTATE";

AlgorithmDescription Describe(int algorithmId) {
    return {algorithmId, AlgorithmIdToString(algorithmId, {}), AlgorithmIdToLabel(algorithmId)};
}

bool CanBeChosen(int id) {
    return (id < AlgorithmId::SOFTENSHARPENFILTER || id > AlgorithmId::SATURATION) &&
           id != AlgorithmId::CONTRASTENHANCEMENT && id != AlgorithmId::DXFILTER;
}

}  // namespace

std::string DefaultProfilePath(int deviceFamily) {
    switch (deviceFamily) {
        case DeviceFamily::CEPHV1:
            return "DefaultProfile_CEPHV1.xml";
        case DeviceFamily::CEPHV2:
        case DeviceFamily::CEPHV3:
        case DeviceFamily::CRCEPH:
            return "DefaultProfile_CEPHV2.xml";
        case DeviceFamily::PANO:
        case DeviceFamily::CRPANO:
            return "DefaultProfile_PANO.xml";
        default:
            const bool intraOral = deviceFamily == DeviceFamily::CRIO ||
                                   deviceFamily == DeviceFamily::CRIOV2 ||
                                   DeviceFamilyToSensorClass(deviceFamily) >= 0;
            return intraOral ? "DefaultProfile_IO.xml" : "";
    }
}

void ImageProcessorEx::Reset() {
    m_settings.clear();
    m_keptOverrides.clear();
    ImageProcessor::Reset();
}

bool ImageProcessorEx::LoadSettingsFolder(const std::string& folder, std::vector<std::string>& paths) const {
    paths.clear();
    std::error_code error;
    for (std::filesystem::directory_iterator entry(folder, error), end; !error && entry != end;
         entry.increment(error)) {
        if (entry->path().filename().string().find(".xml") != std::string::npos)
            paths.push_back(entry->path());
    }
    // A later setting replaces an earlier one, and folders list their files in any order.
    std::ranges::sort(paths);
    return !paths.empty();
}

bool ImageProcessorEx::ApplySettings(const std::vector<std::string>& paths, AlgorithmInfosGallery& gallery) {
    m_settings.clear();
    XMLIOHelperEx document;
    for (const std::string& path : paths) {
        if (document.LoadSettingsFile(path)) document.ReadSettings(m_settings);
    }
    RegisterSettings(gallery);
    return true;
}

void ImageProcessorEx::FillGallery() const { RegisterSettings(AlgorithmInfosGallery::GetInstance()); }

void ImageProcessorEx::RegisterSettings(AlgorithmInfosGallery& gallery) const {
    const auto isOwnFamily = [this](int family) { return family == GetDeviceFamily(); };
    AlgorithmInfosFactory::ApplySettingItems(m_settings, gallery, isOwnFamily, true);
}

bool ImageProcessorEx::LoadProfile(const std::string& path, int deviceFamily) {
    return LoadStepsFile(path) || LoadDefaultProfile(deviceFamily);
}

bool ImageProcessorEx::SaveProfile(const std::string& path, int deviceFamily, bool asDefault) {
    return asDefault ? SaveDefaultProfile(deviceFamily) : SaveStepsFile(path);
}

bool ImageProcessorEx::LoadStepsFile(const std::string& path) {
    std::string text;
    if (!XMLIOHelper::ReadFile(path, text) || !LoadStepsFromText(text)) return false;
    // The external processing reads its own settings from the same document.
    if (GetDeviceFamily() == DeviceFamily::CRIOV2 && CheckTaviskSettingsText(text) &&
        ApplyStepOverride(ProcessingStepId::LUTJOBS, kPresentationState, text) > 0) {
        InvalidateStepsFrom(ProcessingStepId::FILTERING, true);
    }
    return true;
}

bool ImageProcessorEx::LoadStepsFromText(const std::string& text) {
    XMLIOHelper document;
    return GetStepManager() && document.LoadText(text) && document.ReadSteps(*GetStepManager()) &&
           ApplyPostProcessing();
}

bool ImageProcessorEx::SaveStepsFile(const std::string& path) {
    std::string text;
    return SaveStepsToText(text) && WriteStringToFile(path, text);
}

bool ImageProcessorEx::SaveStepsToText(std::string& text) {
    XMLIOHelper document;
    document.New(m_comment);
    if (!ApplyPostProcessing() || !document.WriteSteps(*GetStepManager())) return false;
    text = document.ToText();
    return true;
}

// Mirrors and turns count as enabled only once they are applied.
bool ImageProcessorEx::ApplyPostProcessing() {
    return GetStepManager() && GetStepManager()->PostProcess(false) >= 0;
}

int ImageProcessorSdk::GetAlgorithmCount(int stepId) const {
    return GetStepManager() ? GetStepManager()->GetAlgorithmCount(stepId) : 0;
}

int ImageProcessorSdk::GetAlgorithmIdAt(int stepId, int index) const {
    return GetStepManager() ? GetStepManager()->GetAlgorithmIdAt(stepId, index) : 0;
}

bool ImageProcessorSdk::GetAlgorithmValue(int stepId, int algorithmId, int& value) const {
    return GetStepManager() && GetStepManager()->GetAlgorithmValue(stepId, algorithmId, value);
}

bool ImageProcessorSdk::GetParameterRange(int stepId, int algorithmId, int& minimum, int& maximum) const {
    return GetStepManager() && GetStepManager()->GetParameterRange(stepId, algorithmId, minimum, maximum);
}

bool ImageProcessorSdk::GetStepIdAt(int position, int& stepId) const {
    const StepInfo* step = GetStepAt(position);
    if (step) stepId = step->GetStepId();
    return step != nullptr;
}

bool ImageProcessorSdk::IsStepExclusive(int stepId, bool& exclusive) const {
    const StepInfo* step = FindStep(stepId);
    if (step) exclusive = step->IsExclusive();
    return step != nullptr;
}

bool ImageProcessorSdk::RestoreDefaults() {
    if (!IsReady() || !GetStepManager()->DisableAllAlgorithms() || !ApplyDefaultSelections()) return false;
    // What a profile told the external processing would otherwise stay with all jobs but the default one.
    ApplyStepOverride(ProcessingStepId::LUTJOBS, kPresentationState, {});
    return ApplyOverridesToProcessor(m_keptOverrides, *this);
}

bool ImageProcessorFree::ListAlgorithmDescriptions(std::vector<AlgorithmDescription>& list) const {
    list.clear();
    for (int id = AlgorithmId::FirstFilter; IsValidAlgorithmId(id); id = NextAlgorithmId(id)) {
        if (CanBeChosen(id)) list.push_back(Describe(id));
    }
    return true;
}

bool ImageProcessorFree::ListStepAlgorithmDescriptions(std::vector<AlgorithmDescription>& list) const {
    if (!IsReady()) return false;
    for (const auto& step : GetStepManager()->GetSteps()) {
        for (const AlgoInfo& entry : step->GetAlgorithms()) {
            AlgorithmDescription& description = list.emplace_back(Describe(entry.GetAlgorithmId()));
            description.stepId = step->GetStepId();
            description.stepName = ProcessingStepIdToString(step->GetStepId(), {});
            description.stepLabel = ProcessingStepIdToLabel(step->GetStepId());
        }
    }
    return true;
}
