#pragma once

// Sharpening for particular intra-oral and panoramic sensors. Images deeper than 8 bits are sharpened at 8
// bits.

#include "processing/filters/StrengthFilters.h"

class QvtEnhanceFilter : public AlgorithmFilterWithStrength {
  public:
    QvtEnhanceFilter(const BufferTools* tools, int strength)
        : AlgorithmFilterWithStrength(tools, strength, 0, 10) {}

  protected:
    bool ProcessWithStrength(const BDBuffer2D& input, BDBuffer2D& output, int strength) final;
    // Planes of 8-bit samples.
    virtual bool EnhancePlane(const BDBuffer2D& source, const BDBuffer2D& destination,
                              int strength) const = 0;
};

// Needs at least 9 samples a side.
class Algorithm_QVT6EnhanceFilter : public QvtEnhanceFilter {
  public:
    using QvtEnhanceFilter::QvtEnhanceFilter;

  protected:
    bool EnhancePlane(const BDBuffer2D& source, const BDBuffer2D& destination, int strength) const override;
};

// The same with twice the detail. Refuses strength 0.
class Algorithm_QVT5HREnhanceFilter : public QvtEnhanceFilter {
  public:
    using QvtEnhanceFilter::QvtEnhanceFilter;

  protected:
    bool EnhancePlane(const BDBuffer2D& source, const BDBuffer2D& destination, int strength) const override;
};

// Refuses strength 0.
class Algorithm_QVT5HSEnhanceFilter : public QvtEnhanceFilter {
  public:
    using QvtEnhanceFilter::QvtEnhanceFilter;

  protected:
    bool EnhancePlane(const BDBuffer2D& source, const BDBuffer2D& destination, int strength) const override;
};

class Algorithm_PanoV1EnhanceFilter : public FilterWithInfos<InfosPanoV1Strength, 0, 9> {
  public:
    using FilterWithInfos::FilterWithInfos;

  protected:
    bool ProcessPlane(const BDBuffer2D& source, const BDBuffer2D& destination, int strength) override;
};
