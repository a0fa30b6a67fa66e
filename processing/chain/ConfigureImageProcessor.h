#pragma once

// Sets up a processor for an image from a file. Some parameters of the LUT jobs come from neither user nor
// settings but from the image's own attributes: its polarity, the corners and the dark value of its sensor,
// the zones of a panoramic image, the size of its pixels. They travel as step overrides.
//
//     std::vector<StepOverrider> overrides;
//     ApplyStepOverrides(family, *row, overrides, ProcessingStepId::LUTJOBS, infos);
//     AppendPixelSizeOverrides(infos, overrides, ProcessingStepId::LUTJOBS);
//     ConfigureImageProcessor(processor, image, family, nullptr, "", overrides);
//
// ReprocessImage does all that for the first instance of a data set.

#include <string>
#include <vector>

#include "loading/ImageInfos.h"
#include "processing/chain/ImageProcessorEx.h"

namespace BrelmontDental::DataModule {
class PatientDataSet;
}

// Both append to the list. A row that is no image has only a polarity.
void ApplyStepOverrides(int deviceFamily, const DataModule::InstanceDataRow& row,
                        std::vector<StepOverrider>& overrides, int stepId, const ImageInfos& infos);
void AppendPixelSizeOverrides(const ImageInfos& infos, std::vector<StepOverrider>& overrides, int stepId);

// The image is one for the external intra-oral processing.
bool StepOverridesNeedTavisk(const std::vector<StepOverrider>& overrides);
// Before the steps run, and only once: zones and corners add up.
bool ApplyOverridesToProcessor(const std::vector<StepOverrider>& overrides, ImageProcessor& processor);

// Sets image, notifier (if any), profile and overrides; runs nothing. The profile is the text of a steps
// document or a path for LoadProfile, so a missing file stands for the family's default profile. Without any,
// or with one that cannot be read, the image comes up as its makers tuned it.
bool ConfigureImageProcessor(ImageProcessorEx& processor, const BDBuffer2D& image, int deviceFamily,
                             NotifierCallback* notifier, const std::string& profile,
                             const std::vector<StepOverrider>& overrides, bool noDefaults = false,
                             bool useEngine = true);

// The image holds this frame of the data set's first instance.
bool ReprocessImage(const DataModule::PatientDataSet& dataSet, const BDBuffer2D& image,
                    ImageProcessorEx& processor, NotifierCallback* notifier, const std::string& profile,
                    unsigned int frame);
