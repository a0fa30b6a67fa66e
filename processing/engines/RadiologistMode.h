#pragma once

// In radiologist mode the outside engine does the work of the devices' own LUT jobs, each with the look that
// a mapping gives it. The mode is on where a configuration (EngineConfig.h) says so, beside the program or
// else in the common folder.

#include <memory>
#include <string>

#include "processing/algorithms/AlgorithmWithAdapter.h"
#include "processing/engines/EngineConfig.h"
#include "processing/engines/ZephaneEngine.h"

// Null unless the mode is on and maps the job. The algorithm needs a parameter set with the image's
// monochrome type and pixel size; without them, or when the engine fails, it shows the input with a warning.
std::unique_ptr<AlgorithmLut> CreateRadiologistAlgorithm(int algorithmId, const BufferTools* tools);
bool IsRadiologistAlgorithmAvailable(int algorithmId);

// A configuration with its mapping.
class RadiologistProcessingBox {
  public:
    // The paths in the file count from its folder, and must all name files.
    bool Load(const std::string& folder, const std::string& fileName);

    // The files are still there. Everything below is false otherwise.
    bool IsValid() const;
    bool IsEnabled() const { return m_configuration.enabled && IsValid(); }
    bool GetConfiguration(RadiologistConfiguration& configuration) const;
    bool FindMapping(const std::string& algorithmName, EngineLookMapping& mapping) const;

  private:
    RadiologistConfiguration m_configuration;
    RadiologistMappings m_mappings;
};

// Hands a grey image of 9 to 14 bits to the engine. It has no table and no window, and refuses SetParameter.
class Algorithm_RadiologistFilter : public AlgorithmLut {
  public:
    // The job that it stands for decides whether the picture gets L and R.
    Algorithm_RadiologistFilter(const BufferTools* tools, const EngineRunConfiguration& configuration,
                                int lutJob);

    // Loads the engine; false without one, and for a configuration that is not valid.
    bool Init(const BDBuffer2D& input) override;
    bool SetInput(const BDBuffer2D& input) override;
    bool Process(BDBuffer2D& output) override;
    // Takes the monochrome type and the pixel size from any set.
    bool SetInfos(const InfosBase& infos) override;

    bool GetValueRange(const BDBuffer2D& input, int& low, int& high, unsigned channel) override;
    bool FillLutChannel(int value, int value2, BDLut& lut, unsigned channel) override;

    // These refuse what a valid configuration cannot hold.
    bool SetEnginePath(const std::string& path) { return SetText(m_configuration.enginePath, path); }
    bool SetDatabasePath(const std::string& path) { return SetText(m_configuration.databasePath, path); }
    bool SetLook(const std::string& name) { return SetText(m_configuration.look, name); }
    bool SetBodyPart(const std::string& name) { return SetText(m_configuration.bodyPart, name); }
    bool SetProjection(const std::string& name) { return SetText(m_configuration.projection, name); }
    bool SetMonochromeType(int type);
    bool SetPixelSize(float x, float y);
    bool SetConfiguration(const EngineRunConfiguration& configuration);

  protected:
    virtual std::unique_ptr<Zephane_Engine> CreateEngine(const std::string& enginePath) const;

  private:
    static bool SetText(std::string& field, const std::string& text);

    EngineRunConfiguration m_configuration;
    const int m_lutJob;
    std::unique_ptr<Zephane_Engine> m_engine;  // null unless initialised
};

// The same with the engine parameters of the engine LUT jobs.
class Algorithm_RadiologistFilterEx : public Algorithm_RadiologistFilter {
  public:
    using Algorithm_RadiologistFilter::Algorithm_RadiologistFilter;

  protected:
    std::unique_ptr<Zephane_Engine> CreateEngine(const std::string& enginePath) const override;
};

// The filter for images of any depth.
std::unique_ptr<AlgorithmLutWithAdapter> WrapAtEngineDepth(
    const BufferTools* tools, std::unique_ptr<Algorithm_RadiologistFilter> filter);
