#pragma once

// A parameter set says how an algorithm is to run: the values of its family (strength, program, LUT job ...)
// and a few values of the image that every algorithm may need. Settings files and steps read and write the
// values by parameter name, in any letter case; whole numbers are decimal text, reals have a point, flags are
// "true" and "false".
//
//     auto infos = AlgorithmInfosFactory::CreateInfos(AlgorithmId::CEPHV2BONE, 0);
//     infos->SetByName("FILTERSTRENGTH", "5");
//
// A family derives from InfosOf below and describes itself with a handful of functions.

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "imaging/bdcodec/BDBuffer.h"
#include "processing/algorithms/AlgorithmIds.h"

class InfosBase {
  public:
    virtual ~InfosBase() = default;

    // Works out the values that follow from others and tells whether the set makes sense.
    virtual bool Validate() = 0;
    bool IsValid() const { return m_valid; }
    // The same family and, where a set belongs to a LUT job, the same job.
    virtual bool IsSameKind(const InfosBase& other) const = 0;

    // Takes everything but the defaults, to which ClearList returns. A set of another family gives only the
    // values of the image, and this set is no longer valid.
    virtual void CopyFrom(const InfosBase& other);
    // The defaults too.
    virtual void CopyWithDefaults(const InfosBase& other) { CopyFrom(other); }
    virtual bool IsEqual(const InfosBase& other) const;
    bool operator==(const InfosBase& other) const { return IsEqual(other); }

    // A false does not mean that nothing was stored: values of the image are stored and then offered to the
    // family, which usually refuses them. Regions need the image for its height.
    bool SetByName(std::string_view name, const std::string& text, const BDBuffer2D* image = nullptr);
    // False, and an empty text, for a name that no parameter has.
    bool GetByName(std::string_view name, std::string& text) const;

    // Family parameters only. The extended forms also reach the values that the family works out by itself,
    // and do not work them out again.
    bool SetFamilyParameter(std::string_view name, const std::string& text);
    bool SetFamilyParameterEx(std::string_view name, const std::string& text);
    bool GetFamilyParameter(std::string_view name, std::string& text) const;
    bool GetFamilyParameterEx(std::string_view name, std::string& text) const;

    // The family parameters that users see, in order.
    virtual std::span<const ParameterId::Enum> GetParameters() const = 0;
    int GetParameterCount() const { return static_cast<int>(GetParameters().size()); }
    bool GetParameterId(int index, int& id) const;  // id 0 for an index that does not exist
    std::string GetParameterText(int index) const;  // lower-case name, else "???"
    std::string Describe(int index) const;          // value, else "???"
    // All values in one line, for people.
    virtual std::string GetSummary() const = 0;

    // Empties regions and corner sizes and returns the family's value to its default.
    virtual bool ClearList();
    void SetList(const std::vector<BDRect>& regions) { m_common.regions = regions; }
    const std::vector<BDRect>& GetList() const { return m_common.regions; }
    const std::vector<int>& GetValues() const { return m_common.cornerSizes; }

    int GetMonochromeType() const { return m_common.monochromeType; }  // -1 when unknown
    float GetPixelSizeX() const { return m_common.pixelSizeX; }
    float GetPixelSizeY() const { return m_common.pixelSizeY; }
    float GetImagerPixelSizeX() const { return m_common.imagerPixelSizeX; }
    float GetImagerPixelSizeY() const { return m_common.imagerPixelSizeY; }

    // The type by which a user exchanges the LUT job for its neighbour of another sensor generation. Only
    // the intra-oral sensors have it; for all others it is 0 and cannot be set.
    virtual bool CanShiftLutJob() const { return false; }
    bool SetType(int type);
    int GetType() const { return CanShiftLutJob() ? m_type : 0; }
    virtual bool ShiftLutJob(int job, int shift, int& shiftedJob) const;
    virtual bool GetLutJobShiftRange(int job, int& lowest, int& highest) const;

  protected:
    InfosBase() = default;
    InfosBase(const InfosBase&) = default;
    InfosBase& operator=(const InfosBase&) = default;

    // The family's part of the parameters by name. A name that no parameter has comes as ParameterId::None.
    virtual bool SetFamilyValue(int id, const std::string& text) = 0;
    virtual bool GetFamilyValue(int id, std::string& text) const = 0;
    virtual bool SetDerivedValue(int id, const std::string& text);
    virtual bool GetDerivedValue(int id, std::string& text) const;

    bool SetValid(bool valid) { return m_valid = valid; }

  private:
    // What every image carries.
    struct Common {
        std::vector<BDRect> regions;
        std::vector<int> cornerSizes;
        int monochromeType = -1;
        float pixelSizeX = 0;
        float pixelSizeY = 0;
        float imagerPixelSizeX = 0;
        float imagerPixelSizeY = 0;
        bool operator==(const Common&) const = default;
    };

    bool m_valid = false;
    int m_type = 0;
    Common m_common;
};

// A family whose own values are one record, copied and compared as a whole. Family is the deriving class.
template <class Family, class Values>
class InfosOf : public InfosBase {
  public:
    bool IsSameKind(const InfosBase& other) const override {
        return dynamic_cast<const Family*>(&other) != nullptr;
    }
    void CopyFrom(const InfosBase& other) override {
        InfosBase::CopyFrom(other);
        if (const auto* same = dynamic_cast<const Family*>(&other)) {
            m_values = same->m_values;
        } else {
            SetValid(false);
        }
    }
    bool IsEqual(const InfosBase& other) const override {
        if (this == &other) return true;
        const auto* same = dynamic_cast<const Family*>(&other);
        return same && InfosBase::IsEqual(other) && m_values == same->m_values;
    }

  protected:
    explicit InfosOf(const Values& values = {}) : m_values(values) {}

    Values m_values;
};
