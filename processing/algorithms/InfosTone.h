#pragma once

// Parameter sets of the tone and colour adjustments. Brightness, contrast and gamma end in one table, hue,
// lightness and saturation in one colour conversion: each trio shares a composite filter, to which the
// processing chain links the three sets.

#include "imaging/buffertools/BufferTools.h"
#include "processing/algorithms/InfosBase.h"

// What the sets and the steps of a trio need of its composite filter. The parameter tells the part:
// BRIGHTNESSVALUE, CONTRASTVALUE, GAMMAVALUE, or HLS_HUEVALUE, HLS_LIGHTNESSVALUE, HLS_SATURATIONVALUE.
class CompositeFilter {
  public:
    virtual ~CompositeFilter() = default;
    virtual void SetPart(ParameterId::Enum parameter, int value) = 0;
    // Sets the part to 0 and takes it out of the processing.
    virtual void ResetPart(ParameterId::Enum parameter) = 0;
    virtual bool Process(const BufferTools* tools, const BDBuffer2D& input, BDBuffer2D& output) = 0;
};

// One adjustment. A set also takes the names of the other two parameters of its trio for its own.
class InfosAdjustment : public InfosBase {
  public:
    bool Validate() override { return SetValid(true); }
    bool IsSameKind(const InfosBase& other) const override;  // of the same trio
    void CopyFrom(const InfosBase& other) override;
    bool IsEqual(const InfosBase& other) const override;
    // Resets the part of the linked filter too.
    bool ClearList() override;
    std::span<const ParameterId::Enum> GetParameters() const override { return {&m_parameter, 1}; }
    std::string GetSummary() const override;

    int GetAdjustment() const { return m_adjustment; }
    void SetAdjustment(int adjustment);  // limited to the range of the trio
    // Not owned; it must outlive the link.
    CompositeFilter* GetLinkedFilter() const { return m_filter; }
    void SetLinkedFilter(CompositeFilter* filter) { m_filter = filter; }

  protected:
    struct Trio {
        ParameterId::Enum first;
        int minimum;
        int maximum;
    };
    InfosAdjustment(const Trio& trio, ParameterId::Enum parameter, int adjustment);

    bool SetFamilyValue(int id, const std::string& text) override;
    bool GetFamilyValue(int id, std::string& text) const override;

  private:
    const InfosAdjustment* FindSameTrio(const InfosBase& other) const;
    bool IsOfTrio(int id) const { return id >= m_trio.first && id < m_trio.first + 3; }

    const Trio m_trio;
    const ParameterId::Enum m_parameter;
    int m_adjustment = 0;
    CompositeFilter* m_filter = nullptr;
};

// -128 .. 127
class InfosBCGEx : public InfosAdjustment {
  protected:
    InfosBCGEx(ParameterId::Enum parameter, int value);
};

class InfosHLS : public InfosAdjustment {
  protected:
    InfosHLS(ParameterId::Enum parameter, int value);
};

struct InfosBrightnessEx : InfosBCGEx {
    explicit InfosBrightnessEx(int value) : InfosBCGEx(ParameterId::BRIGHTNESSVALUE, value) {}
};
struct InfosContrastEx : InfosBCGEx {
    explicit InfosContrastEx(int value) : InfosBCGEx(ParameterId::CONTRASTVALUE, value) {}
};
struct InfosGammaEx : InfosBCGEx {
    explicit InfosGammaEx(int value) : InfosBCGEx(ParameterId::GAMMAVALUE, value) {}
};
struct InfosHue : InfosHLS {
    explicit InfosHue(int value) : InfosHLS(ParameterId::HLS_HUEVALUE, value) {}
};
struct InfosLightness : InfosHLS {
    explicit InfosLightness(int value) : InfosHLS(ParameterId::HLS_LIGHTNESSVALUE, value) {}
};
struct InfosSaturation : InfosHLS {
    explicit InfosSaturation(int value) : InfosHLS(ParameterId::HLS_SATURATIONVALUE, value) {}
};
