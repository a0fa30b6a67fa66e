#pragma once

// The engine LUT jobs (...ZEPHANE) give a panoramic or cephalometric image one of the looks of the outside
// engine. Each device family has a looks mapping (EngineConfig.h), beside the program or else in the common
// folder, and the value of the job's parameter set picks the look.
//
// Marks in the corners tell a reader what happened: a notice when no engine is installed, a warning when it
// failed, a spanner when the size of the pixels is outside what the looks were made for.

#include <memory>
#include <string>

#include "processing/algorithms/AlgorithmWithAdapter.h"
#include "processing/algorithms/InfosEnhance.h"
#include "processing/engines/EngineConfig.h"

class Algorithm_ZephaneFilter;

// Null for any other job. Without an enabled mapping of the job's family: the fallback if allowed, else null.
std::unique_ptr<Algorithm_ZephaneFilter> CreateEngineAlgorithm(int algorithmId, const BufferTools* tools,
                                                               bool allowFallback);
bool IsEngineLutJobSupported(int algorithmId);
// The looks of the job's mapping, enabled or not; false, with the outputs left alone, without one.
bool GetEngineParameterRange(int algorithmId, int& minimum, int& maximum);

// The device family of an engine LUT job; false for any other job.
bool EngineLutJobToImageType(int algorithmId, int& deviceFamily);
// The linear job of a family that has an engine LUT job, else 0.
int FirstLutJobOfFamily(int deviceFamily);

// A looks mapping as it is installed.
class ZephaneProcessingBox {
  public:
    // The paths in the file count from its folder, and must both name files.
    bool Load(const std::string& folder, const std::string& fileName);

    // It is for a known device, and the files are still there. Everything below is false otherwise.
    bool IsValid() const;
    bool IsEnabled() const { return m_mapping.header.enabled && !m_mapping.looks.empty() && IsValid(); }
    bool GetMapping(ZephaneLooksMapping& mapping) const;

  private:
    ZephaneLooksMapping m_mapping;
};

// Has no table and no window, and refuses SetParameter.
class Algorithm_ZephaneFilter : public AlgorithmLut {
  public:
    explicit Algorithm_ZephaneFilter(const BufferTools* tools, ZephaneLooksMapping mapping = {})
        : AlgorithmLut(tools), m_mapping(std::move(mapping)) {}

    // False when the mapping has no look for the set's value.
    bool Init(const BDBuffer2D& input) override;
    bool SetInput(const BDBuffer2D& input) override;
    bool Process(BDBuffer2D& output) override;
    // An InfosZephane: the look, the monochrome type and the imager's pixel size.
    bool SetInfos(const InfosBase& infos) override;

    bool GetValueRange(const BDBuffer2D& input, int& low, int& high, unsigned channel) override;
    bool FillLutChannel(int value, int value2, BDLut& lut, unsigned channel) override;

    int GetLookCount() const { return static_cast<int>(m_mapping.looks.size()); }
    bool GetParameterRange(int& minimum, int& maximum) const;
    bool SelectLook(int value, ZephaneLookMapping& look) const;
    // Which of its body part's ready-made looks is selected, counted from 1; the kind is how many there are.
    // For a look that is none of them the result is false, and only variant and kind are written.
    bool GetCurrentLook(int& program, int& variant, int& kind) const;

  protected:
    bool StampCorners(const BDBuffer2D& input, BDBuffer2D& output, int stampId) const;

  private:
    float LimitPixelSize(float millimetres);

    const ZephaneLooksMapping m_mapping;
    // Not the set that GetInfos gives: the chain would take the fallback's look 0 for the user's choice.
    InfosZephane m_choice{0};
    std::unique_ptr<AlgorithmLutWithAdapter> m_engineAlgorithm;  // null unless initialised
    bool m_inputSet = false;
    bool m_pixelSizeClamped = false;
};

// The input as it is, with the notice.
class Algorithm_FallbackZephaneFilter : public Algorithm_ZephaneFilter {
  public:
    using Algorithm_ZephaneFilter::Algorithm_ZephaneFilter;

    bool Init(const BDBuffer2D& input) override { return AlgorithmLut::Init(input); }
    bool SetInput(const BDBuffer2D& input) override { return AlgorithmLut::SetInput(input); }
    bool Process(BDBuffer2D& output) override;
    bool SetInfos(const InfosBase&) override { return true; }

    bool GetValueRange(const BDBuffer2D& input, int& low, int& high, unsigned channel) override;
    bool FillLutChannel(int value, int value2, BDLut& lut, unsigned channel) override;
};
