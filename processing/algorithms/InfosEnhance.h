#pragma once

// Parameter sets of the enhancement filters, of everything else that one strength drives, and of the jobs
// that need nothing but the values of the image.

#include <array>

#include "processing/algorithms/InfosBase.h"

// One strength. What distinguishes the families is data: the parameter's name, the names of the strengths,
// and whether a text may also be the number.
class InfosWithStrength : public InfosBase {
  public:
    struct Name {
        int strength;
        const char* name;
        bool accepted = true;  // false: shown, but refused as a text
    };
    struct Kind {
        ParameterId::Enum parameter;
        std::span<const Name> names{};  // empty: the strength is just a number
        bool numberAsText = true;       // else the name
    };

    bool Validate() override { return SetValid(true); }
    bool IsSameKind(const InfosBase& other) const override;
    void CopyFrom(const InfosBase& other) override;
    void CopyWithDefaults(const InfosBase& other) override;
    bool IsEqual(const InfosBase& other) const override;
    bool ClearList() override;
    std::span<const ParameterId::Enum> GetParameters() const override { return {&m_kind.parameter, 1}; }
    std::string GetSummary() const override;

    int GetStrength() const { return m_strength; }
    void SetStrength(int strength) { m_strength = strength; }
    // "???" for a strength without a name; the number where strengths have no names.
    std::string GetStrengthText() const;

  protected:
    InfosWithStrength(const Kind& kind, int strength);

    bool SetFamilyValue(int id, const std::string& text) override;
    bool GetFamilyValue(int id, std::string& text) const override;

  private:
    const InfosWithStrength* Find(const InfosBase& other) const;

    const Kind& m_kind;
    int m_strength;
    int m_defaultStrength;
};

class InfosEnhanceFilter : public InfosWithStrength {
  public:
    explicit InfosEnhanceFilter(int mode);
};

class InfosDenoisingFilter : public InfosWithStrength {
  public:
    explicit InfosDenoisingFilter(int strength);
};

class InfosMultiResolutionFilter : public InfosWithStrength {
  public:
    explicit InfosMultiResolutionFilter(int preset);
};

// The look that the engine gives an image, by its place among the looks on offer.
class InfosZephane : public InfosWithStrength {
  public:
    explicit InfosZephane(int look);
};

class InfosSoftenSharpenStrength : public InfosWithStrength {
  public:
    explicit InfosSoftenSharpenStrength(int strength);
};

class InfosEmbossColorStrength : public InfosWithStrength {
  public:
    explicit InfosEmbossColorStrength(int strength);
};

class InfosPanoV1Strength : public InfosWithStrength {
  public:
    explicit InfosPanoV1Strength(int strength);
};

// Gains of the enhancement filter's six bands, 0 to 10 each. As parameter texts they are times 100.
using SubbandGains = std::array<float, 6>;

class InfosTunedEnhanceFilter : public InfosOf<InfosTunedEnhanceFilter, SubbandGains> {
  public:
    explicit InfosTunedEnhanceFilter(const SubbandGains& gains);

    bool Validate() override { return SetValid(true); }
    void CopyWithDefaults(const InfosBase& other) override;
    bool ClearList() override;
    std::span<const ParameterId::Enum> GetParameters() const override;
    std::string GetSummary() const override;

    const SubbandGains& GetSubbands() const { return m_values; }
    // The band counts from 0; the gain is limited to the range.
    void SetSubband(std::size_t band, double gain);

  protected:
    bool SetFamilyValue(int id, const std::string& text) override;
    bool GetFamilyValue(int id, std::string& text) const override;

  private:
    SubbandGains m_defaults;
};

// Only the values of the image. Any parameter may be set and is ignored.
class InfosCommon : public InfosBase {
  public:
    bool Validate() override { return SetValid(true); }
    bool IsSameKind(const InfosBase& other) const override;
    bool ClearList() override { return true; }
    std::span<const ParameterId::Enum> GetParameters() const override;
    std::string GetSummary() const override;

  protected:
    bool SetFamilyValue(int, const std::string&) override { return true; }
    bool GetFamilyValue(int, std::string&) const override { return true; }
};
