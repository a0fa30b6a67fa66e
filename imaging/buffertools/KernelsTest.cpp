// The kernels against the formulas written down a second time, in KernelsTest.py with numpy. Planes have odd
// widths, rows with padding and guard bytes around them.

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <numeric>
#include <random>
#include <sstream>
#include <vector>

#include "imaging/buffertools/BufferTools.h"
#include "testing/TestSupport.h"

namespace {

template <class Sample>
class Plane {
  public:
    Plane(int width, int height, int padding = 3)
        : width(width),
          height(height),
          stride(static_cast<int>((width + padding) * sizeof(Sample))),
          m_samples((width + padding) * (height + 2), kGuard) {
        for (int y = 0; y < height; ++y) std::fill_n(Row(y), width, Sample{0});
    }

    Sample* Data() { return Row(0); }
    Sample* Row(int y) { return m_samples.data() + (y + 1) * (stride / sizeof(Sample)); }

    template <class Random>
    void Randomise(Random& random, int largest) {
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) Row(y)[x] = static_cast<Sample>(random() % (largest + 1u));
        }
    }

    bool GuardsStand() {
        const Sample* end = m_samples.data() + m_samples.size();
        for (const Sample* s = m_samples.data(); s < end; ++s) {
            const auto place = s - Data();
            const auto rowLength = static_cast<std::ptrdiff_t>(stride / sizeof(Sample));
            const bool inside = place >= 0 && place / rowLength < height && place % rowLength < width;
            if (!inside && *s != kGuard) return false;
        }
        return true;
    }

    std::string Text() {
        std::ostringstream text;
        text << width << ' ' << height;
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) text << ' ' << +Row(y)[x];
        }
        return text.str();
    }

    const int width, height, stride;

  private:
    static constexpr Sample kGuard = static_cast<Sample>(0xA5A5);
    std::vector<Sample> m_samples;
};

// One line for each call: name | largest sample | parameters | source planes ... | > | result planes ...
class Protocol {
  public:
    template <class Sample>
    void Add(const std::string& name, const std::vector<long long>& parameters,
             std::vector<Plane<Sample>*> sources, std::vector<Plane<Sample>*> results) {
        m_lines << name << '|' << std::numeric_limits<Sample>::max() + 0 << '|';
        for (const long long p : parameters) m_lines << p << ' ';
        for (auto* plane : sources) m_lines << '|' << plane->Text();
        m_lines << "|>";
        for (auto* plane : results) {
            EXPECT_TRUE(plane->GuardsStand()) << name;
            m_lines << '|' << plane->Text();
        }
        m_lines << '\n';
        ++m_count;
    }

    // Has Python compute each result again; it prints the lines that differ and, at the end, their number.
    void Check() {
        const Testing::TempFolder folder;
        Testing::WriteBytes(folder.File("calls.txt"), m_lines.str());
        const std::string script = Testing::ReadBytes("imaging/buffertools/KernelsTest.py");
        EXPECT_EQ(Testing::RunPython(script, {folder.File("calls.txt")}),
                  std::to_string(m_count) + " calls, 0 wrong\n");
    }

  private:
    std::ostringstream m_lines;
    int m_count = 0;
};

template <class Sample, class Kernel8, class Kernel16>
auto Choose(Kernel8 kernel8, Kernel16 kernel16) {
    if constexpr (sizeof(Sample) == 1) {
        return kernel8;
    } else {
        return kernel16;
    }
}

template <class Sample>
class KernelCalls {
  public:
    KernelCalls(Protocol& protocol, int width, int height)
        : m_protocol(protocol),
          m_random(width * 100 + height),
          a(width, height, 3),
          b(width, height, 5),
          c(width, height, 3) {
        for (auto* plane : {&a, &b, &c}) plane->Randomise(m_random, std::numeric_limits<Sample>::max());
    }

    template <class Kernel8, class Kernel16>
    void Filter(const std::string& name, Kernel8 kernel8, Kernel16 kernel16, int k) {
        Plane<Sample> result(a.width, a.height, 1);
        EXPECT_TRUE((tools->*Choose<Sample>(kernel8, kernel16))(a.Data(), result.Data(), a.width, a.height, k,
                                                                a.stride, result.stride));
        m_protocol.Add<Sample>(name, {k}, {&a}, {&result});
    }

    void Filters() {
        for (int k = 1; k <= 8; ++k) {
            Filter("box", &BufferTools::FilterBox8u, &BufferTools::FilterBox16u, k);
            Filter("min", &BufferTools::FilterMin8u, &BufferTools::FilterMin16u, k);
            Filter("max", &BufferTools::FilterMax8u, &BufferTools::FilterMax16u, k);
            Filter("median", &BufferTools::FilterMedian8u, &BufferTools::FilterMedian16u, k);
            Filter("range", &BufferTools::FilterRange8u, &BufferTools::FilterRange16u, k);
        }
    }

    void Convolutions() {
        const std::int32_t kernel[] = {1, -2, 3, 5, -70000, 8, 2, 90000, -1, 4, 1, 6};
        const int shapes[][5] = {
            {3, 3, 7, -1, -1}, {1, 3, 1, -1, 0}, {4, 2, 9, 0, 1}, {2, 1, 3, 1, 5}, {4, 3, 20011, -1, 2}};
        for (const auto& [kw, kh, divisor, ax, ay] : shapes) {
            Plane<Sample> result(a.width, a.height, 2);
            EXPECT_TRUE((tools->*Choose<Sample>(&BufferTools::Convolve8u, &BufferTools::Convolve16u))(
                a.Data(), result.Data(), a.width, a.height, kernel, kw, kh, divisor, ax, ay, a.stride,
                result.stride));
            std::vector<long long> parameters{kw, kh, divisor, ax, ay};
            parameters.insert(parameters.end(), kernel, kernel + kw * kh);
            m_protocol.Add<Sample>("convolve", parameters, {&a}, {&result});
        }
    }

    template <class Kernel8, class Kernel16, class... Parameters>
    void Map(const std::string& name, Kernel8 kernel8, Kernel16 kernel16, Parameters... parameters) {
        Plane<Sample> result(a.width, a.height, 1);
        EXPECT_TRUE((tools->*Choose<Sample>(kernel8, kernel16))(a.Data(), result.Data(),
                                                                static_cast<int>(parameters)..., a.width,
                                                                a.height, a.stride, result.stride));
        m_protocol.Add<Sample>(name, {parameters...}, {&a}, {&result});
    }

    template <class Kernel8, class Kernel16, class... Parameters>
    void MapTwo(const std::string& name, Kernel8 kernel8, Kernel16 kernel16, Parameters... parameters) {
        // In place, which the compiler's vector code has to respect.
        Plane<Sample> result(a);
        EXPECT_TRUE((tools->*Choose<Sample>(kernel8, kernel16))(
            result.Data(), b.Data(), result.Data(), static_cast<int>(parameters)..., a.width, a.height,
            result.stride, b.stride, result.stride));
        m_protocol.Add<Sample>(name, {parameters...}, {&a, &b}, {&result});
    }

    void Arithmetic() {
        for (const long long k : {0LL, 77LL, -200LL, 0x7FFFFFFFLL, -0x7FFFFFFFLL}) {
            Map("addc", &BufferTools::AddC8u, &BufferTools::AddC16u, k);
            MapTwo("addoffset", &BufferTools::AddOffset8u, &BufferTools::AddOffset16u, k);
            MapTwo("suboffset", &BufferTools::SubOffset8u, &BufferTools::SubOffset16u, k);
        }
        for (const long long shift : {0LL, 1LL, 5LL, 17LL}) {
            Map("mulc", &BufferTools::MulC8u, &BufferTools::MulC16u, 201LL, shift);
            MapTwo("mulscaled", &BufferTools::MulScaled8u, &BufferTools::MulScaled16u, shift);
        }
        MapTwo("absdiff", &BufferTools::AbsDiff8u, &BufferTools::AbsDiff16u);
        MapTwo("max2", &BufferTools::Max2Buffers8u, &BufferTools::Max2Buffers16u);
        MapTwo("min2", &BufferTools::Min2Buffers8u, &BufferTools::Min2Buffers16u);
        Map("xorc", &BufferTools::XorC8u, &BufferTools::XorC16u, 0x5BLL);
        Map("andc", &BufferTools::AndC8u, &BufferTools::AndC16u, 0x5BLL);
        Map("orc", &BufferTools::OrC8u, &BufferTools::OrC16u, 0x5BLL);
    }

    void Blends() {
        Plane<std::uint8_t> alpha(a.width, a.height, 1);
        alpha.Randomise(m_random, 255);
        alpha.Row(0)[0] = 255;
        Plane<Sample> weights(a.width, a.height, 1);
        for (int y = 0; y < a.height; ++y) std::copy_n(alpha.Row(y), a.width, weights.Row(y));
        const Sample colour = 200;

        Plane<Sample> result(a.width, a.height, 1);
        (tools->*Choose<Sample>(&BufferTools::BlendAlphaMap8u, &BufferTools::BlendAlphaMap16u))(
            a.Data(), b.Data(), alpha.Data(), result.Data(), a.width, a.height, a.stride, b.stride,
            alpha.stride, result.stride);
        m_protocol.Add<Sample>("blend", {}, {&a, &b, &weights}, {&result});
        (tools->*Choose<Sample>(&BufferTools::BlendWithColor8u, &BufferTools::BlendWithColor16u))(
            a.Data(), colour, alpha.Data(), result.Data(), a.width, a.height, a.stride, alpha.stride,
            result.stride);
        m_protocol.Add<Sample>("blendwithcolour", {colour}, {&a, &weights}, {&result});
        (tools->*Choose<Sample>(&BufferTools::BlendColorWith8u, &BufferTools::BlendColorWith16u))(
            colour, b.Data(), alpha.Data(), result.Data(), a.width, a.height, b.stride, alpha.stride,
            result.stride);
        m_protocol.Add<Sample>("blendcolourwith", {colour}, {&b, &weights}, {&result});
        for (const int constant : {0, 128, 255}) {
            (tools->*Choose<Sample>(&BufferTools::BlendConstAlpha8u, &BufferTools::BlendConstAlpha16u))(
                a.Data(), b.Data(), static_cast<std::uint8_t>(constant), result.Data(), a.width, a.height,
                a.stride, b.stride, result.stride);
            m_protocol.Add<Sample>("blendconst", {constant}, {&a, &b}, {&result});
        }
    }

    void Resizes() {
        const int sizes[][2] = {{1, 1},
                                {a.width, a.height},
                                {2 * a.width + 3, a.height / 2 + 1},
                                {a.width / 3 + 1, 3 * a.height}};
        const auto largest = std::numeric_limits<Sample>::max();
        for (const auto& [w, h] : sizes) {
            for (int interpolation = 0; interpolation < 3; ++interpolation) {
                for (const int margin : {0, 30}) {
                    Plane<Sample> result(w, h, 2);
                    EXPECT_TRUE((tools->*Choose<Sample>(&BufferTools::Resize8u, &BufferTools::Resize16u))(
                        a.Data(), result.Data(), a.width, a.height, w, h, interpolation, a.stride,
                        result.stride, static_cast<Sample>(margin), static_cast<Sample>(largest - margin)));
                    m_protocol.Add<Sample>("resize", {interpolation, w, h, margin, largest - margin}, {&a},
                                           {&result});
                }
            }
        }
    }

    void Statistics() {
        Plane<Sample> numbers(8, 1);
        int low = 0, high = 0;
        float mean = 0, deviation = 0;
        (tools->*Choose<Sample>(&BufferTools::MinMax8u, &BufferTools::MinMax16u))(a.Data(), a.width, a.height,
                                                                                  low, high, a.stride);
        (tools->*Choose<Sample>(&BufferTools::MeanStdDev8u, &BufferTools::MeanStdDev16u))(
            a.Data(), a.width, a.height, mean, deviation, a.stride);
        const auto count =
            (tools->*Choose<Sample>(&BufferTools::CountInRange8u, &BufferTools::CountInRange16u))(
                a.Data(), a.width, a.height, 50, 99999, a.stride);
        EXPECT_FLOAT_EQ((tools->*Choose<Sample>(&BufferTools::Mean8u, &BufferTools::Mean16u))(
                            a.Data(), a.width, a.height, a.stride),
                        mean);
        m_protocol.Add<Sample>("statistics",
                               {low, high, std::lround(mean * 1000), std::lround(deviation * 1000), count},
                               {&a}, {});
    }

    // Bins for half of the values: the others must not be counted anywhere.
    void Histogram() {
        const int binCount = std::numeric_limits<Sample>::max() / 2;
        std::vector<std::uint32_t> bins(binCount + 1, 7);
        EXPECT_TRUE((tools->*Choose<Sample>(&BufferTools::Histogram8u, &BufferTools::Histogram16u))(
            a.Data(), a.width, a.height, a.stride, bins.data(), binCount));
        EXPECT_EQ(bins[binCount], 7u);
        m_protocol.Add<Sample>("histogram", {bins.begin(), bins.end() - 1}, {&a}, {});
    }

    void Margins() {
        const int margins[][4] = {{1, 2, 0, 1}, {2, 2, 2, 2}, {0, 5, 3, 0}};
        for (const auto& [left, right, top, bottom] : margins) {
            for (const bool mirror : {false, true}) {
                Plane<Sample> result(a);
                const bool fits = left + right + std::max(left, right) <= a.width &&
                                  top + bottom + std::max(top, bottom) <= a.height;
                EXPECT_EQ(
                    (tools->*Choose<Sample>(&BufferTools::ExtendBorder8u, &BufferTools::ExtendBorder16u))(
                        result.Data(), result.Data(), a.width, a.height, left, right, top, bottom, mirror,
                        result.stride, result.stride),
                    fits);
                if (fits)
                    m_protocol.Add<Sample>("margins", {left, right, top, bottom, mirror}, {&a}, {&result});
            }
        }
    }

    // A table shorter than the range of values is looked up by the low bits.
    void LookUps() {
        for (const int size : {16, std::numeric_limits<Sample>::max() + 1}) {
            std::vector<Sample> table(size);
            for (int i = 0; i < size; ++i) table[i] = static_cast<Sample>(i * 7 + 3);
            Plane<Sample> result(a);
            EXPECT_TRUE((tools->*Choose<Sample>(&BufferTools::LUT8u, &BufferTools::LUT16u))(
                result.Data(), result.Data(), table.data(), size, a.width, a.height, result.stride,
                result.stride));
            m_protocol.Add<Sample>("lut", {size}, {&a}, {&result});
        }
    }

    void Twist() {
        const std::int32_t matrix[9] = {200, -100, 50, 0, 256, 0, 90000, -3, 2};
        Plane<Sample> r(a), g(c), d(a.width, a.height, 3);
        const Sample* const sources[3] = {a.Data(), c.Data(), a.Data()};
        Sample* const results[3] = {r.Data(), g.Data(), d.Data()};
        EXPECT_TRUE((tools->*Choose<Sample>(&BufferTools::ColorTwist8u, &BufferTools::ColorTwist16u))(
            sources, results, matrix, 8, a.width, a.height, a.stride, d.stride));
        m_protocol.Add<Sample>("twist", {matrix, matrix + 9}, {&a, &c, &a}, {&r, &g, &d});
    }

    using Conversion = bool (BufferTools::*)(const std::uint8_t* const[3], std::uint8_t* const[3], int, int,
                                             int, int) const;
    void Colour(const std::string& name, Conversion conversion) {
        Plane<Sample> d0(a), d1(c), d2(a);
        const Sample* const sources[3] = {a.Data(), c.Data(), d2.Data()};
        Sample* const results[3] = {d0.Data(), d1.Data(), d2.Data()};
        EXPECT_TRUE((tools->*conversion)(sources, results, a.width, a.height, a.stride, a.stride));
        m_protocol.Add<Sample>(name, {}, {&a, &c, &a}, {&d0, &d1, &d2});
    }

  private:
    Protocol& m_protocol;
    std::mt19937 m_random;
    const BufferTools* tools = GetBufferTools();

  public:
    Plane<Sample> a, b, c;
};

template <class Sample>
void CallAll(Protocol& protocol, int width, int height) {
    KernelCalls<Sample> calls(protocol, width, height);
    calls.Filters();
    calls.Convolutions();
    calls.Arithmetic();
    calls.Blends();
    calls.Resizes();
    calls.Statistics();
    calls.Margins();
    calls.LookUps();
    calls.Twist();
    if (width % 5 == 1) calls.Histogram();
    if constexpr (sizeof(Sample) == 1) {
        calls.Colour("rgb2yuv", &BufferTools::RGBToYUV8u);
        calls.Colour("yuv2rgb", &BufferTools::YUVToRGB8u);
        calls.Colour("rgb2hls", &BufferTools::RGBToHLS8u);
        calls.Colour("hls2rgb", &BufferTools::HLSToRGB8u);
    }
}

TEST(Kernels, AgreeWithTheirFormulas) {
    Protocol protocol;
    for (int width = 1; width <= 17; ++width) {
        CallAll<std::uint8_t>(protocol, width, 18 - width);
        CallAll<std::uint16_t>(protocol, width, 9);
    }
    protocol.Check();
}

TEST(Kernels, RefuseWhatTheyCannotDo) {
    const BufferTools* tools = GetBufferTools();
    Plane<std::uint8_t> a(9, 9), b(9, 9);
    const std::int32_t kernel[9] = {1};
    const Plane<std::uint8_t> untouched(b);
    EXPECT_FALSE(tools->FilterBox8u(a.Data(), a.Data(), 9, 9, 3, a.stride, a.stride));
    EXPECT_FALSE(tools->FilterMedian8u(nullptr, b.Data(), 9, 9, 3, a.stride, b.stride));
    EXPECT_FALSE(tools->Convolve8u(a.Data(), b.Data(), 9, 9, kernel, 3, 3, 0, 0, 0, a.stride, b.stride));
    EXPECT_FALSE(tools->Rotate8u(a.Data(), a.Data(), 9, 9, 1, a.stride, a.stride));
    EXPECT_FALSE(tools->Rotate8u(a.Data(), b.Data(), 9, 9, 4, a.stride, b.stride));
    EXPECT_FALSE(tools->Resize8u(a.Data(), b.Data(), 9, 9, 0, 9, 1, a.stride, b.stride, 0, 255));
    EXPECT_FALSE(tools->Resize8u(a.Data(), b.Data(), 9, 9, 9, 9, 3, a.stride, b.stride, 0, 255));
    EXPECT_FALSE(tools->LUT8u(a.Data(), b.Data(), a.Data(), 100, 9, 9, a.stride, b.stride));
    EXPECT_FALSE(tools->ThresholdOutside8u(a.Data(), b.Data(), 9, 9, 20, 10, 0, 0, a.stride, b.stride));
    EXPECT_FALSE(tools->Morphology8u(7, a.Data(), b.Data(), 9, 9, 3, a.stride, b.stride));
    EXPECT_EQ(tools->CountInRange8u(a.Data(), 9, 9, 200, 100, a.stride), -1);
    EXPECT_EQ(tools->Mean8u(a.Data(), 0, 9, a.stride), 0);
    EXPECT_EQ(b.Text(), Plane<std::uint8_t>(untouched).Text());
}

TEST(Kernels, OpeningIsMinimumThenMaximum) {
    const BufferTools* tools = GetBufferTools();
    std::mt19937 random(5);
    Plane<std::uint16_t> source(21, 13), step(21, 13), twoSteps(21, 13), opened(21, 13);
    source.Randomise(random, 4095);
    const int w = source.width, h = source.height, stride = source.stride;
    tools->FilterMin16u(source.Data(), step.Data(), w, h, 4, stride, stride);
    tools->FilterMax16u(step.Data(), twoSteps.Data(), w, h, 4, stride, stride);
    EXPECT_TRUE(tools->Morphology16u(4, source.Data(), opened.Data(), w, h, 4, stride, stride));
    EXPECT_EQ(opened.Text(), twoSteps.Text());
}

// The variance of a flat plane comes out a little below 0.
TEST(Kernels, FlatPlaneHasNoDeviation) {
    const std::vector<std::uint8_t> samples(75, 7);
    float mean = 0, deviation = -1;
    EXPECT_TRUE(GetBufferTools()->MeanStdDev8u(samples.data(), 75, 1, mean, deviation, 75));
    EXPECT_EQ(mean, 7);
    EXPECT_EQ(deviation, 0);
}

TEST(Kernels, FloatsAreRoundedAndLimited) {
    const BufferTools* tools = GetBufferTools();
    const float values[] = {0.5f, 1.5f, 2.5f, -0.6f, 255.5f, 3e9f, -3e9f, 32767.5f, -32768.4f, std::nanf("")};
    constexpr int count = std::size(values);
    std::uint8_t bytes[count];
    std::int16_t shorts[count];
    EXPECT_TRUE(tools->Convert32f8u(values, bytes, count, 1, 0, 0));
    EXPECT_TRUE(tools->Convert32f16s(values, shorts, count, 1, 0, 0));
    EXPECT_THAT(bytes, testing::ElementsAre(0, 2, 2, 0, 255, 255, 0, 255, 0, 0));
    EXPECT_THAT(shorts, testing::ElementsAre(0, 2, 2, -1, 256, 32767, -32768, 32767, -32768, -32768));
}

TEST(Kernels, ThresholdsKeepWhatLiesInTheRange) {
    const BufferTools* tools = GetBufferTools();
    std::uint8_t bytes[] = {9, 10, 20, 21};
    EXPECT_TRUE(tools->ThresholdOutsideInPlace8u(bytes, 4, 1, 10, 20, 0, 255, 4));
    EXPECT_THAT(bytes, testing::ElementsAre(0, 10, 20, 255));

    // The smallest normal number and the largest one stand for "no limits", though -5 lies below them.
    constexpr float smallest = std::numeric_limits<float>::min(), largest = std::numeric_limits<float>::max();
    float floats[] = {-5, 3, std::nanf("")};
    EXPECT_TRUE(tools->ThresholdOutsideInPlace32f(floats, 3, 1, smallest, largest, 0, 0, 12));
    EXPECT_EQ(floats[0], -5);
    EXPECT_TRUE(tools->ThresholdOutsideInPlace32f(floats, 3, 1, -1, 1, -1, 1, 12));
    EXPECT_EQ(floats[0], -1);
    EXPECT_EQ(floats[1], 1);
    EXPECT_TRUE(std::isnan(floats[2]));
}

TEST(Kernels, CosineTransformGoesThereAndBack) {
    const BufferTools* tools = GetBufferTools();
    std::mt19937 random(3);
    std::uint8_t samples[64], back[64];
    std::int16_t coefficients[64];
    for (auto& s : samples) s = static_cast<std::uint8_t>(random());
    EXPECT_TRUE(tools->DCT8x8Fwd8u(samples, coefficients, 8));
    EXPECT_EQ(coefficients[0], (std::accumulate(samples, samples + 64, 0) + 4) >> 3);
    EXPECT_TRUE(tools->DCT8x8Inv8u(coefficients, back, 8));
    for (int i = 0; i < 64; ++i) EXPECT_NEAR(samples[i], back[i], 1);

    std::int16_t flat[64] = {8000}, block[64];
    EXPECT_TRUE(tools->DCT8x8Inv16s(flat, block));
    EXPECT_THAT(block, testing::Each(1000));
    flat[0] = -800;
    EXPECT_TRUE(tools->DCT8x8Inv16s(flat, block));
    EXPECT_THAT(block, testing::Each(0));
}

TEST(BufferTools, ChoosesAnImplementationThatRuns) {
    ReleaseBufferTools();
    BufferTools* preferred = GetBufferTools(5);
    EXPECT_EQ(preferred->GetType(), 1) << "there is no image-primitive kit to prefer";
    EXPECT_STREQ(preferred->GetDescription(), "MMX (with SSE extension) BufferTools library 0.1");
    EXPECT_EQ(GetBufferTools(), preferred);
    EXPECT_STREQ(GetBufferTools(0)->GetName(), "Generic C");
    EXPECT_EQ(GetBufferTools()->GetType(), 0);
    EXPECT_EQ(BufferTools::CreateByType(2), nullptr);
    ReleaseBufferTools();
}

}  // namespace
