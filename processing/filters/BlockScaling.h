#pragma once

// Smaller and larger images by a whole factor: the mean of each block of factor x factor samples, and the way
// back with a linear blend between the middles of the blocks.

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <type_traits>
#include <vector>

#include "imaging/buffertools/KernelRows.h"
#include "imaging/buffertools/RowBands.h"
#include "processing/filters/RowConvolution.h"

// Calls work(factor) with the usual factor as a constant, for which the compiler makes better code.
template <class Work>
void WithFactor(int factor, Work work) {
    if (factor == 2) {
        work(std::integral_constant<int, 2>());
    } else {
        work(factor);
    }
}

template <class Sample>
WIDE_VECTORS void AddToColumns(const Sample* samples, int count, std::uint32_t* columns) {
    for (int x = 0; x < count; ++x) columns[x] += samples[x];
}

// The mean of each run of as many columns as the factor says.
template <class Sample, class Factor>
WIDE_VECTORS void AverageColumns(const std::uint32_t* columns, Factor factor, double scale, double offset,
                                 int count, Sample* result) {
    for (int x = 0; x < count; ++x) {
        double sum = 0;
        for (int u = 0; u < factor; ++u) sum += columns[x * factor + u];
        result[x] = static_cast<Sample>(static_cast<std::int32_t>(sum * scale + offset));
    }
}

// From the middle of each block to that of the next.
template <class Sample, class Factor>
WIDE_VECTORS void BlendBlocks(const double* blocks, Factor factor, double scale, int count, Sample* result) {
    for (int i = 0; i < count; ++i) {
        for (int u = 0; u < factor; ++u) {
            const double sum = (factor - u) * blocks[i] + u * blocks[i + 1];
            result[i * factor + u] = static_cast<Sample>(static_cast<std::int32_t>(sum * scale + 0.5));
        }
    }
}

template <class Sample>
WIDE_VECTORS void BlendTwoRows(const Sample* above, const Sample* below, double aboveShare, double belowShare,
                               int count, double* blend) {
    for (int i = 0; i < count; ++i) blend[i] = aboveShare * above[i] + belowShare * below[i];
}

// Fills the first plane of the destination, rounding to the nearest or down. False when the source has no
// block for each sample of it.
template <class Sample>
bool ReduceByBlocks(const RowSource<Sample>& source, const BDBuffer2D& destination, int factor,
                    bool roundToNearest = true) {
    if (factor < 1 || destination.width < 1 || destination.height < 1 ||
        destination.width > source.width / factor || destination.height > source.height / factor) {
        return false;
    }
    const double scale = 1.0 / (static_cast<double>(factor) * factor);
    // A hair more keeps quotients clear of what rounding errors may take away.
    const double offset = (roundToNearest ? 0.5 : 0) + 1e-6;
    return ForRowBands(destination.height, [&](int first, int last) {
        std::vector<Sample> row(source.width);
        std::vector<std::uint32_t> columns(source.width);
        for (int y = first; y < last; ++y) {
            std::fill(columns.begin(), columns.end(), 0);
            for (int i = 0; i < factor; ++i) {
                source.ReadRow(y * factor + i, row.data());
                AddToColumns(row.data(), source.width, columns.data());
            }
            WithFactor(factor, [&](auto blockWidth) {
                AverageColumns(columns.data(), blockWidth, scale, offset, destination.width,
                               destination.GetRowAs<Sample>(0, y));
            });
        }
    });
}

// The first plane of a small image, enlarged. Where the enlarged image is no multiple of the factor, the rest
// on the right and at the bottom shows the reference.
template <class Sample>
class EnlargedRows : public RowSource<Sample> {
  public:
    // Without such a rest.
    EnlargedRows(const BDBuffer2D& small, int factor)
        : EnlargedRows(small, factor,
                       BDBuffer2D(small.width * factor, small.height * factor, 1, 8, 0, true)) {}
    EnlargedRows(const BDBuffer2D& small, int factor, const BDBuffer2D& reference)
        : RowSource<Sample>(reference.width, reference.height),
          m_small(small),
          m_reference(reference),
          m_factor(factor) {}

    void ReadRow(int row, Sample* samples) const override {
        const int enlargedWidth = this->width / m_factor * m_factor;
        const bool isBeyond = row >= this->height / m_factor * m_factor;
        if (isBeyond || enlargedWidth < this->width) {
            std::copy_n(m_reference.GetRowAs<Sample>(0, row), this->width, samples);
        }
        if (!isBeyond) BlendAlongRow(BlendRows(row), samples);
    }

  private:
    // The two rows of blocks around a row, blended and multiplied by the factor.
    std::vector<double> BlendRows(int row) const {
        const int position = std::max(row - m_factor / 2, 0);
        const int block = position / m_factor;
        const double share = position % m_factor;
        const Sample* above = m_small.GetRowAs<Sample>(0, block);
        const Sample* below = m_small.GetRowAs<Sample>(0, std::min(block + 1, m_small.height - 1));
        std::vector<double> blend(this->width / m_factor + 1);
        BlendTwoRows(above, below, m_factor - share, share, static_cast<int>(blend.size()) - 1, blend.data());
        blend.back() = blend[blend.size() - 2];
        return blend;
    }
    void BlendAlongRow(const std::vector<double>& blend, Sample* samples) const {
        const double scale = 1.0 / (static_cast<double>(m_factor) * m_factor);
        const auto round = [&](double sum) {
            return static_cast<Sample>(static_cast<std::int32_t>(sum * scale + 0.5));
        };
        const int border = m_factor / 2;
        const int blocks = static_cast<int>(blend.size()) - 1;
        std::fill_n(samples, border, round(blend[0] * m_factor));
        Sample* inside = samples + border;
        WithFactor(m_factor,
                   [&](auto factor) { BlendBlocks(blend.data(), factor, scale, blocks - 1, inside); });
        std::fill_n(inside + (blocks - 1) * m_factor, m_factor - border, round(blend.back() * m_factor));
    }

    const BDBuffer2D m_small;
    const BDBuffer2D m_reference;
    const int m_factor;
};
