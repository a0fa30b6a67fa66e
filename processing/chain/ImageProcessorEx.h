#pragma once

// The image processors that know files (XMLIOHelper.h shows the documents).
//
// Custom settings lie in the folder "processings2DCustomSettings" beside the program. SetImage reads them, in
// the order of their names, and they take the place of the makers' tuning.
//
// A profile says which algorithms are enabled, with which values, and how the picture is turned. Load it
// right after SetImage: its turns add to those that the picture has.

#include "processing/algorithms/AlgorithmInfosFactory.h"
#include "processing/chain/ImageProcessor.h"
#include "processing/chain/StepOverrider.h"

// Where the default profile of a device family is saved and looked for: a bare name, so in the current
// folder. Related families share one. Empty for a family that has none.
std::string DefaultProfilePath(int deviceFamily);

class ImageProcessorEx : public ImageProcessor {
  public:
    using ImageProcessor::ImageProcessor;

    void Reset() override;
    void FillGallery() const override;

    // The file or, when that cannot be read, the family's default profile.
    virtual bool LoadProfile(const std::string& path, int deviceFamily);
    // To the file, or as the family's default profile.
    virtual bool SaveProfile(const std::string& path, int deviceFamily, bool asDefault);

    // A document that cannot be read changes nothing; a file that cannot be written stays as it was.
    bool LoadStepsFile(const std::string& path);
    bool SaveStepsFile(const std::string& path);
    bool LoadDefaultProfile(int deviceFamily) { return LoadStepsFile(DefaultProfilePath(deviceFamily)); }
    bool SaveDefaultProfile(int deviceFamily) { return SaveStepsFile(DefaultProfilePath(deviceFamily)); }
    bool LoadStepsFromText(const std::string& text);
    bool SaveStepsToText(std::string& text);

    // For the head of saved profiles.
    void SetComment(std::string comment) { m_comment = std::move(comment); }
    // The values of the image, which outlast a return to the defaults. SetImage forgets them.
    void KeepStepOverrides(std::vector<StepOverrider> overrides) { m_keptOverrides = std::move(overrides); }

  protected:
    bool LoadSettingsFolder(const std::string& folder, std::vector<std::string>& paths) const override;
    bool ApplySettings(const std::vector<std::string>& paths, AlgorithmInfosGallery& gallery) override;

    std::vector<StepOverrider> m_keptOverrides;

  private:
    bool ApplyPostProcessing();
    void RegisterSettings(AlgorithmInfosGallery& gallery) const;

    std::string m_comment;
    std::vector<AlgorithmSettingItem> m_settings;
};

// For programs that keep their profiles themselves: no default profiles, and answers in plain numbers.
class ImageProcessorSdk : public ImageProcessorEx {
  public:
    using ImageProcessorEx::ImageProcessorEx;

    bool LoadProfile(const std::string& path, int) override { return LoadStepsFile(path); }
    bool SaveProfile(const std::string& path, int, bool) override { return SaveStepsFile(path); }

    // As in StepManager; 0 and false without an image.
    int GetAlgorithmCount(int stepId) const;
    int GetAlgorithmIdAt(int stepId, int index) const;
    bool GetAlgorithmValue(int stepId, int algorithmId, int& value) const;
    bool GetParameterRange(int stepId, int algorithmId, int& minimum, int& maximum) const;
    bool GetStepIdAt(int position, int& stepId) const;
    bool IsStepExclusive(int stepId, bool& exclusive) const;

    // The picture as it is without a profile.
    bool RestoreDefaults();
};

struct AlgorithmDescription {
    int algorithmId = AlgorithmId::None;
    std::string name;  // the code name
    std::string label;
    int stepId = ProcessingStepId::None;
    std::string stepName = "UNKNOWN";
    std::string stepLabel = "UNKNOWN";
};

// For a user who puts a chain together by hand.
class ImageProcessorFree : public ImageProcessorSdk {
  public:
    using ImageProcessorSdk::ImageProcessorSdk;

    // Replaces the list by all algorithms that can be chosen, whatever the image.
    bool ListAlgorithmDescriptions(std::vector<AlgorithmDescription>& list) const;
    // Appends those of the image's steps; false without an image.
    bool ListStepAlgorithmDescriptions(std::vector<AlgorithmDescription>& list) const;
};
