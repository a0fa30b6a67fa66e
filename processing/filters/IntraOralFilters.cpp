#include "processing/filters/IntraOralFilters.h"

namespace {

// The sensors have 12 bits, whatever the image has.
constexpr int kHighestSensorValue = 4095;

}  // namespace

void NormaliseSensorLimits(int& darkValue, int& saturationValue, int maximum) {
    if (darkValue >= 0 && darkValue < saturationValue && saturationValue <= maximum) return;
    darkValue = 0;
    saturationValue = maximum;
}

bool GetCornerCuts(const std::vector<int>& cornerValues, CornerCuts& cuts) {
    cuts = {};
    if (cornerValues.empty()) return true;
    if (cornerValues.size() != 8) return false;
    const auto cut = [&](std::size_t i) { return BDSize(cornerValues[2 * i], cornerValues[2 * i + 1]); };
    cuts = {cut(0), cut(1), cut(2), cut(3)};
    return true;
}

Algorithm_IOFilter::Algorithm_IOFilter(const BufferTools* tools, int lutJobIndex, int darkValue,
                                       int saturationValue, int pixelPaddingValue)
    : ImageDrivenLut(tools, lutJobIndex), m_sensor{darkValue, saturationValue, pixelPaddingValue} {
    m_infos = std::make_unique<InfosQVT>(darkValue, saturationValue, pixelPaddingValue);
    m_infos->Validate();
}

bool Algorithm_IOFilter::SetInfos(const InfosBase& infos) {
    const auto* sensor = dynamic_cast<const InfosQVT*>(&infos);
    if (!sensor) return false;
    m_sensor = {sensor->GetDarkValue(), sensor->GetSaturationValue(), sensor->GetPixelPaddingValue()};
    m_cornerValues = sensor->GetValues();
    return true;
}

bool Algorithm_IOFilter::Init(const BDBuffer2D& input) {
    m_bins = {};
    NormaliseSensorLimits(m_sensor.darkValue, m_sensor.saturationValue, kHighestSensorValue);
    return ImageDrivenLut::Init(input);
}

bool Algorithm_IOFilter::GetValueRange(const BDBuffer2D& input, int& low, int& high, unsigned channel) {
    CornerCuts cuts;
    return (!MayPreparePicture(m_lutJobIndex) || EnsureTempImage(input)) &&
           GetCornerCuts(m_cornerValues, cuts) &&
           ComputeIntraOralWindow(m_tools, m_lutJobIndex, input, m_tempImage, static_cast<int>(channel), cuts,
                                  m_sensor.darkValue, low, high, m_bins[channel], m_processed);
}

bool Algorithm_IOFilter::FillLutChannel(int value, int value2, BDLut& lut, unsigned channel) {
    return channel < m_bins.size() && FillIntraOralLutChannel(m_lutJobIndex, value, value2, m_bins[channel],
                                                              lut, static_cast<int>(channel));
}

bool Algorithm_IOFilter::Process(BDBuffer2D& output) {
    return ImageDrivenLut::Process(output) && PostProcessIntraOral(m_tools, m_lutJobIndex, output);
}

bool Algorithm_QVT5Filter::FillLutChannel(int value, int value2, BDLut& lut, unsigned channel) {
    return FillQvt5LutChannel(GetLutJobIndex(), value, value2, GetDarkValue(), GetSaturationValue(), lut,
                              static_cast<int>(channel));
}

Algorithm_CRIOFilter::Algorithm_CRIOFilter(const BufferTools* tools, int lutJobIndex)
    : ImageDrivenLut(tools, lutJobIndex) {
    constexpr int blur = 70;  // hundredths of a pixel
    m_infos = std::make_unique<InfosCRIO>(lutJobIndex, blur);
    m_infos->Validate();
}

bool Algorithm_CRIOFilter::GetValueRange(const BDBuffer2D& input, int& low, int& high, unsigned channel) {
    auto* infos = dynamic_cast<InfosCRIO*>(m_infos.get());
    if (!infos || (MayPreparePicture(m_lutJobIndex) && !EnsureTempImage(input))) return false;
    LoadGalleryInfos(LutJobIndexToId(m_lutJobIndex), *infos);
    CrioValues& values = infos->EditCrioValues();
    if (!ComputeCrioWindow(m_tools, m_lutJobIndex, input, m_tempImage, static_cast<int>(channel), values, low,
                           high, m_processed)) {
        return false;
    }
    const auto settle = [](bool keepsStored, int& stored, int& found) {
        if (keepsStored) {
            found = stored;
        } else {
            stored = found;
        }
    };
    settle(values.keepLutComputedMin, values.lutComputedMin, low);
    settle(values.keepLutComputedMax, values.lutComputedMax, high);
    return true;
}

bool Algorithm_CRIOFilter::FillLutChannel(int value, int value2, BDLut& lut, unsigned channel) {
    const auto* infos = dynamic_cast<const InfosCRIO*>(m_infos.get());
    if (!infos) return false;
    const CrioValues& values = infos->GetCrioValues();
    return FillCrioLutChannel(m_lutJobIndex, value, value2, values.power, values.preprocessingLevel, lut,
                              static_cast<int>(channel));
}
