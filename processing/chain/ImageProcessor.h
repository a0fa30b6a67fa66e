#pragma once

// Processes one image the way that its device's makers tuned it, and lets a user change that.
//
//     ImageProcessorEx processor(GetBufferTools());
//     processor.SetImage(&image, DeviceFamily::QVT_7);
//     processor.SetStepParameter(ProcessingStepId::FILTERING, AlgorithmId::ENHANCEFILTER, true, nullptr);
//     const BDBuffer2D* picture = processor.GetProcessedImage();
//
// A change costs nothing until the picture is asked for, and then only the steps that it touches run. An
// image from a file is set with ConfigureImageProcessor or ReprocessImage (ConfigureImageProcessor.h).
//
// Steps and algorithms are named by ProcessingStepId and AlgorithmId; StepManager.h says more of the
// operations that have the same name there. Failure is a false, -1 or null. All processors of a program
// belong to one thread.

#include <memory>
#include <string>
#include <vector>

#include "processing/chain/DefaultConfiguration.h"
#include "processing/chain/NotifierCallback.h"
#include "processing/chain/StepManager.h"

class AlgorithmInfosGallery;

class ImageProcessor {
  public:
    explicit ImageProcessor(const BufferTools* tools) : m_tools(tools) {}
    ImageProcessor(const ImageProcessor&) = delete;
    ImageProcessor& operator=(const ImageProcessor&) = delete;
    virtual ~ImageProcessor();

    // Starts afresh with the steps of the device family, and forgets the notifier. The image is borrowed and
    // must not change or end before the processor has done with it. One without pixels changes nothing.
    bool SetImage(const BDBuffer2D* input, int deviceFamily, const ChainOptions& options = {});
    // Back to a processor without an image.
    virtual void Reset();
    bool IsReady() const { return m_tools && m_manager && m_manager->IsReady(); }
    const BDBuffer2D* GetInputImage() const { return m_input; }
    int GetDeviceFamily() const { return m_deviceFamily; }

    // The notifier is borrowed; false for null.
    bool SetNotifier(NotifierCallback* notifier);
    NotifierCallback* GetNotifier() const { return m_notifier; }

    // Runs the steps that are out of date. With notify the notifier gets the table and the window.
    bool Update(bool notify);
    // Updates first where needed. When that fails the picture is a copy of the input, and the flag says so.
    // It may be the input itself, and lasts until the next change or update.
    const BDBuffer2D* GetProcessedImage(bool* unprocessed = nullptr);
    // A copy of the input.
    const BDBuffer2D* GetWorkImage();
    void ReleaseStepOutputs(int stepId);
    void InvalidateStepsFrom(int stepId, bool all);
    // Gives the algorithms of this process the custom settings of this image. Update does it by itself;
    // whoever runs algorithms on the image without the steps calls it first.
    virtual void FillGallery() const;

    // Changes.
    // The algorithm's adjustable value.
    bool SetStepParameter(int stepId, int algorithmId, int value);
    // Without a set the algorithm keeps its values.
    bool SetStepParameter(int stepId, int algorithmId, bool enabled, const InfosBase* infos);
    bool SetStepParameter(int stepId, int algorithmId, bool enabled) = delete;  // would be taken for a value
    bool SetStepParameters(int stepId, int algorithmId, bool enabled, int value);
    // The window of the step's LUT job, after the first update. It lasts until the job has to run anew.
    bool SetStepParameterEx(int stepId, int low, int high);
    bool EnableStepAlgorithms(int stepId, bool enabled);
    // For BRIGHTNESS, CONTRAST and GAMMA.
    bool SetColorParameter(int algorithmId, signed char value);
    // Default values for all algorithms, and the default LUT job.
    bool ApplyDefaultSelections();
    // These two make nothing out of date: they show when the step runs next. The number is that of the
    // algorithms whose family took the parameter; values of the image are stored even when it is 0.
    bool SetStepAlgorithmInfos(int stepId, int algorithmId, const InfosBase& infos);
    int ApplyStepOverride(int stepId, const std::string& parameter, const std::string& value);

    // Steps. Null and -1 without an image.
    StepManager* GetStepManager() const { return m_manager.get(); }
    PostProcessor* GetPostProcessor() const { return m_manager ? &m_manager->GetPostProcessor() : nullptr; }
    int GetStepCount() const { return m_manager ? m_manager->GetStepCount() : -1; }
    static int GetStepIdCount() { return StepManager::MaxSteps; }
    StepInfo* GetStepAt(int index) const { return m_manager ? m_manager->GetStepAt(index) : nullptr; }
    StepInfo* FindStep(int stepId) const { return m_manager ? m_manager->FindStep(stepId) : nullptr; }
    int FindStepOfAlgorithm(int algorithmId) const;

    // Algorithms.
    bool HasStepAlgorithm(int stepId, int algorithmId) const;
    bool IsStepAlgorithmEnabled(int stepId, int algorithmId) const;
    bool HasAdjustableValue(int algorithmId) const;
    InfosBase* GetStepAlgorithmInfos(int stepId, int algorithmId) const;
    // Those that the step has enabled by default, with their default values.
    AlgoInfoList GetDefaultAlgorithms(int stepId) const;
    bool GetColorParameter(int algorithmId, signed char& value) const;
    bool IsRadiologistLutActive() const { return m_manager && m_manager->IsRadiologistLutActive(); }
    bool HasEngineLut(bool engineOnly, int* algorithmId = nullptr) const;

    // Of the last picture: 1 when it is mirrored, else 0; and its clockwise quarter turns after that.
    bool GetFlipState(int& state) const;
    bool GetRotationState(int& state) const;

    // Which of the family's ready-made looks the picture has, counted from 1; 0 for none, -1 without an
    // image. The outputs may be null.
    int GetLookPreset(int* reserved, int* presetCount) const;
    bool GetLookPresetInfo(int* reserved, int* presetCount) const;

  protected:
    // Custom settings, which this class has none of: the files in the folder, and what they say.
    virtual bool LoadSettingsFolder(const std::string& folder, std::vector<std::string>& paths) const;
    virtual bool ApplySettings(const std::vector<std::string>& paths, AlgorithmInfosGallery& gallery);

  private:
    friend class NotifierCallback;

    void EnforceExclusiveSteps();
    void NotifyLutWindow();
    void NotifyReset();
    void ForgetNotifier();
    void Log(const std::string& text);
    bool LogChange(bool done, const std::string& operation, const std::string& success);

    const BufferTools* const m_tools;
    const BDBuffer2D* m_input = nullptr;
    int m_deviceFamily = 0;
    std::vector<StepAlgorithm> m_defaultSelections;
    std::unique_ptr<StepManager> m_manager;
    BDImage m_workImage;
    bool m_needsUpdate = true;
    NotifierCallback* m_notifier = nullptr;
    // By this a notifier knows whether its owner still exists.
    const std::shared_ptr<ImageProcessor*> m_self = std::make_shared<ImageProcessor*>(this);
};
