#include "processing/filters/ColourFilters.h"

#include <algorithm>

#include "imaging/luts/BDLut.h"
#include "imaging/luts/LutFillers.h"

bool TrioFilter::Enable(int algorithmId, bool enabled) {
    Part* part = FindPart(algorithmId - m_firstAlgorithmId);
    if (part) part->enabled = enabled;
    return part != nullptr;
}

void TrioFilter::SetPart(ParameterId::Enum parameter, int value) {
    Part* part = FindPart(parameter - m_firstParameter);
    if (!part) return;
    // A part that comes again begins a new pass; the one before it broke off.
    if (part->isSet) {
        for (Part& any : m_parts) any.isSet = false;
    }
    part->value = value;
    part->isSet = true;
}

void TrioFilter::ResetPart(ParameterId::Enum parameter) {
    if (Part* part = FindPart(parameter - m_firstParameter)) *part = {};
}

bool TrioFilter::Process(const BufferTools* tools, const BDBuffer2D& input, BDBuffer2D& output) {
    const auto isMissing = [](const Part& part) { return part.enabled && !part.isSet; };
    const bool complete = std::none_of(m_parts.begin(), m_parts.end(), isMissing);
    Values values{};
    for (std::size_t i = 0; i < values.size(); ++i) {
        if (m_parts[i].enabled) values[i] = m_parts[i].value;
    }
    if (complete) {
        for (Part& part : m_parts) part.isSet = false;
    }
    if (!complete || values == Values{}) return input.CopyTo(output);
    return Apply(tools, input, output, values);
}

namespace {

// Turns the hue and draws lightness and saturation toward an end of their range.
bool FillHlsTable(BDLut& table, int hue, int lightness, int saturation) {
    const int size = table.GetSize();
    const int shift = static_cast<int>((hue % 360 + 360) * static_cast<double>(size) / 360 + 0.5);
    for (int i = 0; i < size; ++i) table.SetValue(i, (i + shift) % size, 0);
    const float slope = static_cast<float>(100 - std::abs(lightness)) / 100;
    const float offset = static_cast<float>(std::max(lightness, 0)) / 100;
    return table.Fill(BDLutLinearFiller(slope, offset), 1) &&
           table.Fill(BDLutLinearFiller(static_cast<float>(saturation + 100) / 100, 0), 2);
}

}  // namespace

bool Algorithm_HueLightnessSaturationFilter::Apply(const BufferTools* tools, const BDBuffer2D& input,
                                                   BDBuffer2D& output, const Values& values) const {
    const auto [hue, lightness, saturation] = values;
    BDImageMemory hls;
    BDLut table;
    return input.components == 3 && input.bits == 8 && input.FitsInto(output) && hls.Create(input) &&
           table.CreateFor(input) &&
           FillHlsTable(table, hue, std::clamp(lightness, -100, 100), std::clamp(saturation, -100, 100)) &&
           tools->RGBToHLS8u(input.plane.data(), hls.plane.data(), input.width, input.height, input.stride,
                             hls.stride) &&
           ApplyLut(tools, hls, hls, table) &&
           tools->HLSToRGB8u(hls.plane.data(), output.plane.data(), input.width, input.height, hls.stride,
                             output.stride);
}

bool Algorithm_BrightnessContrastGammaFilter::Apply(const BufferTools* tools, const BDBuffer2D& input,
                                                    BDBuffer2D& output, const Values& values) const {
    BDLut table;
    if (!input.FitsInto(output) || !table.CreateFor(input, true)) return false;
    for (int channel = 0; channel < input.components; ++channel) {
        if (channel == input.GetAlphaIndex()) continue;
        if (!table.FillBrightnessContrast(values[0], values[1], values[2], channel)) return false;
    }
    return ApplyLut(tools, input, output, table);
}
