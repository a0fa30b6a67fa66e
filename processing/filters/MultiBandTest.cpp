#include "processing/filters/MultiBand.h"

#include <gtest/gtest.h>

#include <cmath>
#include <functional>
#include <random>
#include <vector>

namespace {

const std::vector<int> kClip = {384, 256, 500};
const std::vector<int> kGain = {140, 93, 46};
const std::vector<double> kExponents = {1.0, 0.75, 1.0};

MultiBandSettings GetSettings() {
    MultiBandSettings settings;
    settings.levels = 3;
    settings.reduction = 2;
    settings.narrowTaps = 7;
    settings.wideTaps = 25;
    settings.narrowSigma = 100;
    settings.wideSigma = 400;
    settings.clip128 = kClip;
    settings.k100 = kGain;
    settings.exponent = kExponents;
    return settings;
}

int GetSample(const BDBuffer2D& image, int x, int y) {
    return image.GetBytesPerSample() == 1 ? image.GetRow(0, y)[x] : image.GetRowAs<std::uint16_t>(0, y)[x];
}

void SetSample(const BDBuffer2D& image, int x, int y, int value) {
    if (image.GetBytesPerSample() == 1) {
        image.GetRow(0, y)[x] = static_cast<std::uint8_t>(value);
    } else {
        image.GetRowAs<std::uint16_t>(0, y)[x] = static_cast<std::uint16_t>(value);
    }
}

// A soft radiograph with edges, texture and noise.
void Draw(const BDBuffer2D& image) {
    std::mt19937 random(3);
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) {
            double value =
                0.45 + 0.3 * std::sin(x * 0.07) * std::cos(y * 0.05) + (x > image.width / 2 ? 0.1 : 0);
            value += 0.05 * std::sin(x * 1.3 + y) + 0.02 * (random() % 100) / 100;
            SetSample(image, x, y, static_cast<int>(value * image.GetMaxValue()));
        }
    }
}

// ---- The same enhancement in real numbers, each step for the whole picture ----

struct Grid {
    Grid(int width, int height) : width(width), height(height), values(std::size_t(width) * height) {}
    double& operator()(int x, int y) { return values[std::size_t(y) * width + x]; }
    double operator()(int x, int y) const { return values[std::size_t(y) * width + x]; }
    void ForEach(const std::function<double(int, int)>& value) {
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) (*this)(x, y) = value(x, y);
        }
    }
    double Min() const { return *std::min_element(values.begin(), values.end()); }
    double Max() const { return *std::max_element(values.begin(), values.end()); }

    int width, height;
    std::vector<double> values;
};

int Reflect(int i, int size) {
    while (i < 0 || i >= size) i = i < 0 ? -1 - i : 2 * size - 1 - i;
    return i;
}

Grid Blur(const Grid& source, double sigma, int taps) {
    std::vector<double> weights;
    double sum = 0;
    for (int k = -(taps / 2); k <= taps / 2; ++k) sum += std::exp(-k * k / (2 * sigma * sigma));
    for (int k = -(taps / 2); k <= taps / 2; ++k) {
        weights.push_back(std::floor(std::exp(-k * k / (2 * sigma * sigma)) * 65536 / sum + 0.5));
    }
    double divisor = 0;
    for (const double weight : weights) divisor += weight;
    Grid rows = source;
    rows.ForEach([&](int x, int y) {
        double total = 0;
        for (int t = 0; t < taps; ++t)
            total += weights[t] * source(Reflect(x + t - taps / 2, source.width), y);
        return std::floor(total / divisor);
    });
    Grid result = source;
    result.ForEach([&](int x, int y) {
        double total = 0;
        for (int t = 0; t < taps; ++t)
            total += weights[t] * rows(x, Reflect(y + t - taps / 2, source.height));
        return std::floor(total / divisor);
    });
    return result;
}

std::vector<double> GetContrast(double low, double high, double exponent, int maxValue) {
    std::vector<double> curve(maxValue + 1, maxValue);
    const double knee = std::floor((high - low) / 2);
    for (int i = 0; i <= high; ++i) {
        const double way = i - low;
        if (way < 0) {
            curve[i] = 0;
        } else if (way < knee) {
            curve[i] = std::floor((1024 - std::floor(std::pow((knee - way) / knee, exponent) * 1024)) *
                                  maxValue / 2048);
        } else {
            const double rest = std::pow((way - knee) / (high - low - knee), exponent);
            curve[i] = std::floor((1024 + std::floor(rest * 1024)) * maxValue / 2048);
        }
    }
    std::vector<double> smooth(curve.size());
    for (int i = 0; i <= maxValue; ++i) {
        for (int j = std::max(0, i - 100); j < i; ++j) smooth[i] += curve[j];
        smooth[i] = std::floor(smooth[i] / 100);
    }
    return smooth;
}

// One level: its detail over its wide blur.
Grid GetLevel(const Grid& source, int level, int maxValue) {
    const Grid narrow = Blur(source, 1, 7);
    const Grid wide = Blur(source, 4, 25);
    Grid band = source;
    band.ForEach([&](int x, int y) { return narrow(x, y) - wide(x, y) + maxValue; });
    const double low = band.Min();
    const double high = band.Max();
    band.ForEach([&](int x, int y) { return std::floor((band(x, y) - low) * maxValue / (high - low)); });
    double mean = 0;
    for (int y = 0; y < band.height; ++y) {
        double row = 0;
        for (int x = 0; x < band.width; ++x) row += band(x, y);
        mean += std::floor(row * 128 / band.width);
    }
    mean = std::floor(mean / band.height);
    double squares = 0;
    for (const double value : band.values) squares += (value * 128 - mean) * (value * 128 - mean);
    const double window =
        std::floor(std::floor(std::sqrt(squares / band.values.size())) * kClip[level] / 128);
    const double first = std::floor((mean - window) / 128);
    const double last = std::floor((mean + window) / 128);
    const std::vector<double> contrast =
        GetContrast(first < 0 ? 0 : first, std::min<double>(last, maxValue), kExponents[level], maxValue);
    Grid result = source;
    result.ForEach(
        [&](int x, int y) { return std::floor(contrast[band(x, y)] * (kGain[level] / 100.0) + wide(x, y)); });
    return result;
}

Grid Pad(const BDBuffer2D& image, int step) {
    const int width = (image.width + step - 1) / step * step;
    const int height = (image.height + step - 1) / step * step;
    const int left = (width - image.width + 1) / 2;
    const int top = (height - image.height + 1) / 2;
    Grid padded(width, height);
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) padded(x + left, y + top) = GetSample(image, x, y);
    }
    for (int x = 0; x < width; ++x) {
        for (int y = 0; y < top; ++y) padded(x, y) = padded(x, 2 * top - y);
        for (int y = height - top; y < height; ++y) padded(x, y) = padded(x, 2 * (height - top) - 1 - y);
    }
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < left; ++x) padded(x, y) = padded(2 * left - 1 - x, y);
        for (int x = width - left; x < width; ++x) padded(x, y) = padded(2 * (width - left) - 1 - x, y);
    }
    return padded;
}

Grid Halve(const Grid& source) {
    Grid half(source.width / 2, source.height / 2);
    half.ForEach([&](int x, int y) {
        const int u = 2 * x;
        const int v = 2 * y;
        return std::floor((source(u, v) + source(u + 1, v) + source(u, v + 1) + source(u + 1, v + 1)) / 4 +
                          0.5);
    });
    return half;
}

Grid Double(const Grid& source) {
    Grid twice(source.width * 2, source.height * 2);
    twice.ForEach([&](int x, int y) {
        const double u = std::max(x - 1, 0) / 2.0;
        const double v = std::max(y - 1, 0) / 2.0;
        const int i = static_cast<int>(u);
        const int j = static_cast<int>(v);
        const int right = std::min(i + 1, source.width - 1);
        const int below = std::min(j + 1, source.height - 1);
        const double above = source(i, j) * (1 - u + i) + source(right, j) * (u - i);
        return std::floor(above * (1 - v + j) +
                          (source(i, below) * (1 - u + i) + source(right, below) * (u - i)) * (v - j) + 0.5);
    });
    return twice;
}

Grid GetModel(const BDBuffer2D& image) {
    const int maxValue = image.GetMaxValue();
    const Grid full = Pad(image, 8);
    const Grid half = Halve(full);
    Grid sum = Double(GetLevel(Halve(half), 2, maxValue));
    const Grid middle = GetLevel(half, 1, maxValue);
    sum.ForEach([&](int x, int y) { return sum(x, y) + middle(x, y); });
    sum = Double(sum);
    const Grid finest = GetLevel(full, 0, maxValue);
    Grid window(image.width, image.height);
    const int left = (full.width - image.width + 1) / 2;
    const int top = (full.height - image.height + 1) / 2;
    window.ForEach([&](int x, int y) { return sum(x + left, y + top) + finest(x + left, y + top); });
    const double low = window.Min();
    const double high = window.Max();
    window.ForEach([&](int x, int y) { return std::floor((window(x, y) - low) * maxValue / (high - low)); });
    return window;
}

}  // namespace

TEST(MultiBand, EqualsTheModelInRealNumbers) {
    for (const int bits : {8, 12, 16}) {
        BDImageMemory image;
        BDImageMemory result;
        BDHistogram histogram;
        ASSERT_TRUE(image.Create(149, 98, 1, bits) && result.Create(image) && histogram.CreateFor(image));
        Draw(image);
        ASSERT_TRUE(CephMultiBand(image, result, GetSettings(), &histogram));

        const Grid model = GetModel(image);
        int largest = 0;
        int different = 0;
        for (int y = 0; y < image.height; ++y) {
            for (int x = 0; x < image.width; ++x) {
                const int difference = std::abs(GetSample(result, x, y) - static_cast<int>(model(x, y)));
                largest = std::max(largest, difference);
                different += difference != 0;
            }
        }
        EXPECT_LE(largest, 1) << bits;
        EXPECT_LT(different, image.width * image.height / 100) << bits;
        std::uint64_t counted = 0;
        EXPECT_TRUE(histogram.SumCounts(counted, 0, histogram.GetBinCount(), 0));
        EXPECT_EQ(counted, 149u * 98u);
    }
}

TEST(MultiBand, RefusesSettingsThatDoNotFit) {
    const auto process = [](int width, int height, auto change) {
        BDImageMemory image;
        EXPECT_TRUE(image.Create(width, height, 1, 12));
        Draw(image);
        MultiBandSettings settings = GetSettings();
        change(settings);
        return CephMultiBand(image, image, settings);
    };
    EXPECT_TRUE(process(8, 8, [](MultiBandSettings&) {}));
    EXPECT_FALSE(process(7, 20, [](MultiBandSettings&) {}));
    EXPECT_FALSE(process(20, 7, [](MultiBandSettings&) {}));
    const std::function<void(MultiBandSettings&)> changes[] = {
        [](MultiBandSettings& s) { s.levels = 0; },
        [](MultiBandSettings& s) { s.levels = 4; },  // more than the lists have
        [](MultiBandSettings& s) { s.reduction = 1; },
        [](MultiBandSettings& s) { s.reduction = 65535; },
        [](MultiBandSettings& s) { s.histogramBorder = 40; },
        [](MultiBandSettings& s) { s.narrowTaps = 0; },
        [](MultiBandSettings& s) { s.wideSigma = 0; },
    };
    for (const auto& change : changes) EXPECT_FALSE(process(40, 60, change));
}

TEST(MultiBand, TakesFlatPicturesAndSamplesAboveTheDepth) {
    BDImageMemory image;
    ASSERT_TRUE(image.Create(30, 20, 1, 12) && image.Fill(700));
    ASSERT_TRUE(CephMultiBand(image, image, GetSettings()));
    EXPECT_EQ(GetSample(image, 3, 3), 0);
    SetSample(image, 3, 3, 65535);
    ASSERT_TRUE(CephMultiBand(image, image, GetSettings()));
    EXPECT_LE(GetSample(image, 3, 3), 4095);
}
