#pragma once

// The LUT jobs of the intra-oral sensors and of the first generation of intra-oral plates. Init finds the
// window of the tissue in the image's histogram.

#include <array>

#include "processing/algorithms/InfosIntraOral.h"
#include "processing/filters/ImageDrivenLut.h"
#include "processing/luts/IntraOralCurves.h"

// The sensors from QVT6 on.
class Algorithm_IOFilter : public ImageDrivenLut {
  public:
    // What the sensor gives without light, at saturation and outside its area; -1 when not known.
    Algorithm_IOFilter(const BufferTools* tools, int lutJobIndex, int darkValue, int saturationValue,
                       int pixelPaddingValue);

    bool Init(const BDBuffer2D& input) override;
    bool Process(BDBuffer2D& output) override;
    // Takes the three values of the sensor, and its corners: none, or eight numbers, the legs (x, y) of the
    // triangles that are cut off. The algorithm's own set stays.
    bool SetInfos(const InfosBase& infos) override;

    bool GetValueRange(const BDBuffer2D& input, int& low, int& high, unsigned channel) override;
    bool FillLutChannel(int value, int value2, BDLut& lut, unsigned channel) override;

    // From Init on a pair that makes no sense is 0 and 4095.
    int GetDarkValue() const { return m_sensor.darkValue; }
    int GetSaturationValue() const { return m_sensor.saturationValue; }
    int GetPixelPaddingValue() const { return m_sensor.pixelPaddingValue; }
    void SetDarkValue(int value) { m_sensor.darkValue = value; }
    void SetSaturationValue(int value) { m_sensor.saturationValue = value; }
    void SetPixelPaddingValue(int value) { m_sensor.pixelPaddingValue = value; }

  private:
    QvtValues m_sensor;
    std::vector<int> m_cornerValues;
    std::array<IntraOralBins, BDBuffer2D::MaxPlanes> m_bins;  // for each channel
};

class Algorithm_QVT5Filter : public Algorithm_IOFilter {
  public:
    Algorithm_QVT5Filter(const BufferTools* tools, int lutJobIndex, int darkValue, int saturationValue)
        : Algorithm_IOFilter(tools, lutJobIndex, darkValue, saturationValue, -1) {}

    bool FillLutChannel(int value, int value2, BDLut& lut, unsigned channel) override;
};

// The plates.
class Algorithm_CRIOFilter : public ImageDrivenLut {
  public:
    Algorithm_CRIOFilter(const BufferTools* tools, int lutJobIndex);

    bool SetInfos(const InfosBase& infos) override { return TakeInfos<InfosCRIO>(infos); }

    // The window goes into the parameter set too, except where the set says which one to use.
    bool GetValueRange(const BDBuffer2D& input, int& low, int& high, unsigned channel) override;
    bool FillLutChannel(int value, int value2, BDLut& lut, unsigned channel) override;
};

// Makes the limits of a sensor 0 and the maximum unless they are a dark value and a higher saturation value
// up to the maximum.
void NormaliseSensorLimits(int& darkValue, int& saturationValue, int maximum);
// False for a list of neither 0 nor 8 numbers.
bool GetCornerCuts(const std::vector<int>& cornerValues, CornerCuts& cuts);
