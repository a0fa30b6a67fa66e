#pragma once

// What the tests of the chain share.

#include <gtest/gtest.h>

#include "datamodel/codes/DeviceFamilies.h"
#include "processing/algorithms/TestImages.h"
#include "processing/chain/ImageProcessorEx.h"

using Step = ProcessingStepId;
using Id = AlgorithmId;

// A processor that has its image.
class TestProcessor : public ImageProcessorSdk {
  public:
    TestProcessor(const BDBuffer2D& image, int family, std::string settingsFolder = {})
        : ImageProcessorSdk(GetBufferTools()), m_settingsFolder(std::move(settingsFolder)) {
        EXPECT_TRUE(SetImage(&image, family));
    }

    void Enable(int algorithmId, bool enabled = true) {
        EXPECT_TRUE(SetStepParameter(FindStepOfAlgorithm(algorithmId), algorithmId, enabled, nullptr));
    }
    void Set(int algorithmId, int value) {
        EXPECT_TRUE(SetStepParameters(FindStepOfAlgorithm(algorithmId), algorithmId, true, value));
    }
    // A copy of the processed image.
    BDImage Picture() {
        bool unprocessed = true;
        const BDBuffer2D* picture = GetProcessedImage(&unprocessed);
        BDImage copy;
        EXPECT_TRUE(!unprocessed && picture && picture->CloneTo(copy));
        return copy;
    }
    std::string Profile() {
        std::string text;
        EXPECT_TRUE(SaveStepsToText(text));
        return text;
    }

  protected:
    bool LoadSettingsFolder(const std::string& folder, std::vector<std::string>& paths) const override {
        EXPECT_TRUE(folder.ends_with("/processings2DCustomSettings"));
        return ImageProcessorSdk::LoadSettingsFolder(m_settingsFolder, paths);
    }

  private:
    const std::string m_settingsFolder;
};
