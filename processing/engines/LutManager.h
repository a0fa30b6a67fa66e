#pragma once

// Makes a display table that shows film densities as a light box would: the densities lie evenly over the
// entries, and their luminances become even steps of the Grayscale Standard Display Function (DICOM PS3.14).
//
//     CLutManager manager(conditions);
//     manager.Resize(4096);
//     manager.ComputeDensityRamp();
//     std::span<const std::uint16_t> table = manager.GetDisplayLut();

#include <cstdint>
#include <span>
#include <vector>

struct DisplayConditions {
    double minimumDensity = 0.21;
    double maximumDensity = 3.0;
    double illumination = 2000.0;  // cd/m²
    double ambientLight = 10.0;
};

class CLutManager {
  public:
    explicit CLutManager(const DisplayConditions& conditions = {}) : m_conditions(conditions) {}

    // 1 to 65536 entries, cleared.
    bool Resize(int size);
    // Forgets what was computed; Release the size too.
    void Clear();
    void Release();

    void ComputeDensityRamp();
    // From 65535 at the minimum density to 0 at the maximum, valid until the next change. Throws
    // std::runtime_error before ComputeDensityRamp, and for conditions that span no range of luminances.
    std::span<const std::uint16_t> GetDisplayLut();

  private:
    const DisplayConditions m_conditions;
    int m_size = 0;
    std::vector<float> m_densities;  // both empty until computed
    std::vector<std::uint16_t> m_display;
};
