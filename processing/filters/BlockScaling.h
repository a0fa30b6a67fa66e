#pragma once

// Smaller and larger images by a whole factor: the mean of each block of factor x factor samples, and the way
// back with a linear blend between the middles of the blocks.

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <type_traits>
#include <vector>

#include "processing/filters/RowBands.h"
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
                for (int x = 0; x < source.width; ++x) columns[x] += row[x];
            }
            Sample* result = destination.GetRowAs<Sample>(0, y);
            WithFactor(factor, [&](auto blockWidth) {
                for (int x = 0; x < destination.width; ++x) {
                    double sum = 0;
                    for (int u = 0; u < blockWidth; ++u) sum += columns[x * blockWidth + u];
                    result[x] = static_cast<Sample>(static_cast<std::int32_t>(sum * scale + offset));
                }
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
        for (std::size_t i = 0; i + 1 < blend.size(); ++i) {
            blend[i] = (m_factor - share) * above[i] + share * below[i];
        }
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
        WithFactor(m_factor, [&](auto factor) {
            for (int i = 0; i + 1 < blocks; ++i) {
                for (int u = 0; u < factor; ++u) {
                    inside[i * factor + u] = round((factor - u) * blend[i] + u * blend[i + 1]);
                }
            }
        });
        std::fill_n(inside + (blocks - 1) * m_factor, m_factor - border, round(blend.back() * m_factor));
    }

    const BDBuffer2D m_small;
    const BDBuffer2D m_reference;
    const int m_factor;
};
