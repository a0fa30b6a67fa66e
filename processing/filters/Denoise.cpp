#include "processing/filters/Denoise.h"

#include <algorithm>
#include <cstdint>
#include <limits>
#include <new>

#include "imaging/buffertools/Blocks.h"
#include "imaging/buffertools/KernelBySize.h"
#include "imaging/buffertools/RowBands.h"
#include "processing/filters/ForEachPlane.h"

namespace {

constexpr int kLargestSide = 15;
constexpr int kBandRows = 64;  // the work on a band stays in the processor's cache

bool FilterMedian(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                  int side) {
    return KernelBySize(
        source, &BufferTools::FilterMedian8u, &BufferTools::FilterMedian16u, [&](auto kernel) {
            return (tools->*kernel)(PlaneStart(source, 0), PlaneStart(destination, 0), source.width,
                                    source.height, side, source.stride, destination.stride);
        });
}

// The median over squares around the samples of one plane, for the rows that have whole squares.
template <class Sample>
class RankFilter {
  public:
    RankFilter(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination, int radius)
        : m_tools(tools),
          m_source(source),
          m_destination(destination),
          m_radius(radius),
          m_white(source.GetMaxValue()) {}

    bool Run() const {
        return ForRowBands(m_source.height - 2 * m_radius, [&](int first, int last) {
            for (int y = first; y < last; y += kBandRows) FilterBand(y, std::min(y + kBandRows, last));
        });
    }

  private:
    bool IsCounted(Sample sample) const { return sample > 0 && sample < m_white; }

    // Rows count from the first one that has whole squares.
    void FilterBand(int first, int last) const {
        BDBuffer2D band;
        BDImageMemory counted;
        BDImageMemory medians;
        if (!m_source.GetSubBuffer(band, 0, first, m_source.width, last - first + 2 * m_radius) ||
            !counted.Create(band) || !medians.Create(band)) {
            throw std::bad_alloc();
        }
        for (int y = 0; y < band.height; ++y) {
            const Sample* samples = band.GetRowAs<Sample>(0, y);
            std::transform(samples, samples + band.width, counted.GetRowAs<Sample>(0, y),
                           [&](Sample sample) { return IsCounted(sample) ? sample : Sample{0}; });
        }
        FilterMedian(m_tools, counted, medians, 2 * m_radius + 1);
        for (int y = m_radius; y < band.height - m_radius; ++y) {
            const Sample* samples = band.GetRowAs<Sample>(0, y);
            const Sample* median = medians.GetRowAs<Sample>(0, y);
            Sample* result = m_destination.GetRowAs<Sample>(0, first + y);
            for (int x = m_radius; x < band.width - m_radius; ++x) {
                result[x] = IsCounted(samples[x]) ? median[x] : samples[x];
            }
            for (int x = m_radius; x < band.width - m_radius; ++x) {
                if (result[x] == 0 && samples[x] > 0) result[x] = FindDarkest(counted, x, y);
            }
        }
    }

    Sample FindDarkest(const BDBuffer2D& counted, int x, int y) const {
        Sample darkest = std::numeric_limits<Sample>::max();
        for (int row = y - m_radius; row <= y + m_radius; ++row) {
            const Sample* samples = counted.GetRowAs<Sample>(0, row) + x;
            for (int i = -m_radius; i <= m_radius; ++i) {
                if (samples[i] > 0) darkest = std::min(darkest, samples[i]);
            }
        }
        return darkest;
    }

    const BufferTools* const m_tools;
    const BDBuffer2D& m_source;
    const BDBuffer2D& m_destination;
    const int m_radius;
    const int m_white;
};

bool DenoisePlane(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                  int side) {
    const int used = std::min({side, kLargestSide, source.width});
    const int radius = used / 2;
    if (used <= 1 || radius >= source.width / 2) return CopyPlanes(tools, source, destination);
    const bool filtered = WithSampleType(source, [&](auto sample) {
        return RankFilter<decltype(sample)>(tools, source, destination, radius).Run();
    });
    const int frame = side / 2;
    return filtered && CopyBorderFramePlanes(tools, source, destination, frame, frame, frame, frame);
}

bool DenoiseColour(const BufferTools* tools, const BDBuffer2D& input, const BDBuffer2D& output, int side) {
    if (input.bits > 8) return CopyPlanes(tools, input, output);
    BDImageMemory work;  // luminance, two planes of colour, denoised luminance
    BDBuffer2D luminance;
    BDBuffer2D denoised;
    BDBuffer2D result;
    if (!work.Create(input.width, input.height, 4, input.bits) || !work.GetPlane(luminance, 0) ||
        !work.GetPlane(denoised, 3) || !work.SelectPlanes(result, 3, 1, 2, BDBuffer2D::NoPlane)) {
        return false;
    }
    return tools->RGBToYUV8u(input.plane.data(), work.plane.data(), input.width, input.height, input.stride,
                             work.stride) &&
           DenoisePlane(tools, luminance, denoised, side) &&
           tools->YUVToRGB8u(result.plane.data(), output.plane.data(), input.width, input.height, work.stride,
                             output.stride);
}

}  // namespace

bool DenoiseImage(const BufferTools* tools, const BDBuffer2D& input, const BDBuffer2D& output, int side) {
    BDBuffer2D source;
    BDBuffer2D destination;
    if (!tools || !input.HasSameFormat(output) || input.plane == output.plane ||
        !input.GetColorPlanes(source, false) || !output.GetColorPlanes(destination, false)) {
        return false;
    }
    const auto denoise = source.components == 3 ? DenoiseColour : DenoisePlane;
    if (!denoise(tools, source, destination, side)) return false;
    return !input.GetAlphaPlane(source) ||
           (output.GetAlphaPlane(destination) && CopyPlanes(tools, source, destination));
}
