// The kernels against the formulas written down a second time, in KernelsTest.py with numpy. Planes have odd
// widths, rows with padding and guard bytes around them.

#include <gtest/gtest.h>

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

}  // namespace
