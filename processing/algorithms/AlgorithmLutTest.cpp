#include "processing/algorithms/AlgorithmLut.h"

#include <gtest/gtest.h>

#include <cmath>

#include "processing/algorithms/AlgorithmWithAdapter.h"
#include "processing/algorithms/AlgorithmWithStrength.h"
#include "processing/algorithms/TestImages.h"

namespace {

// Stretches the samples from 100 to 200. With a mark it prepares the picture first: every sample of a
// channel that it looks at becomes the mark.
class StretchJob : public AlgorithmLut {
  public:
    explicit StretchJob(int mark = -1) : AlgorithmLut(nullptr, LutJobIndex::DXFILTER), m_mark(mark) {}

    bool SetInput(const BDBuffer2D& input) override {
        return AlgorithmLut::SetInput(m_processed ? m_tempImage : input);
    }
    bool SetParameter(int value, int value2, unsigned channel) override {
        return AlgorithmLut::SetParameter(value, value2, channel) && SetInput(*m_input);
    }
    bool GetValueRange(const BDBuffer2D& input, int& low, int& high, unsigned channel) override {
        ++rangeCalls;
        BDBuffer2D plane;
        if (m_mark >= 0) {
            if (!EnsureTempImage(input) || !m_tempImage.GetPlane(plane, static_cast<int>(channel)))
                return false;
            m_processed = plane.Fill(m_mark);
        }
        low = m_mark >= 0 ? 0 : 100;
        high = m_mark >= 0 ? input.GetMaxValue() : 200;
        return true;
    }
    bool FillLutChannel(int value, int value2, BDLut& lut, unsigned channel) override {
        return lut.FillSpan(value, value2, static_cast<int>(channel));
    }

    int rangeCalls = 0;

  private:
    int m_mark;
};

TEST(AlgorithmLut, RunsAndFollowsItsParameters) {
    const TestImage image(40, 30, 1, 12, [](int x, int y, int) { return 50 + 10 * x + y; });
    BDImage output;
    ASSERT_TRUE(output.Create(image));
    StretchJob job;
    EXPECT_FALSE(job.SetParameter(0, 1, 0));
    EXPECT_FALSE(job.ProcessPrepared());
    EXPECT_FALSE(job.SetInput(image));
    EXPECT_FALSE(job.Run(output, output));

    ASSERT_TRUE(job.Run(image, output));
    EXPECT_EQ(GetSample(output, 0, 0), 0);
    EXPECT_EQ(GetSample(output, 39, 0), 4095);
    EXPECT_TRUE(job.IsDefault(0));
    EXPECT_FALSE(job.SetParameter(0, 1, 1));

    ASSERT_TRUE(job.SetParameter(50, 60, 0));
    EXPECT_FALSE(job.IsDefault(0));
    ASSERT_TRUE(job.ProcessPrepared());
    EXPECT_EQ(GetSample(output, 2, 0), 4095);
    ASSERT_TRUE(job.ApplyDefaultParameters());
    EXPECT_EQ(job.GetValue2(0), 200);

    // The next image must not show up in the output of the last one.
    ASSERT_TRUE(job.Init(image));
    EXPECT_FALSE(job.ProcessPrepared());
}

TEST(AlgorithmLut, ForgetsThePictureBefore) {
    const TestImage busy(20, 20, 3, 8, [](int x, int, int) { return 10 * x; });
    const TestImage oneFlat(20, 20, 3, 8, [](int x, int, int plane) { return plane == 1 ? 77 : 10 * x; });
    BDImage output;
    ASSERT_TRUE(output.Create(busy));
    StretchJob job(200);
    ASSERT_TRUE(job.Run(busy, output));
    EXPECT_EQ(GetSample(output, 3, 3, 1), 200);
    // A flat channel is not prepared: it shows as it came, with the whole range as its window.
    ASSERT_TRUE(job.Run(oneFlat, output));
    EXPECT_EQ(GetSample(output, 3, 3, 0), 200);
    EXPECT_EQ(GetSample(output, 3, 3, 1), 77);
    EXPECT_EQ(job.GetDefaultValue2(1), 255);
    EXPECT_EQ(job.rangeCalls, 5);
}

TEST(AlgorithmLut, PreparesOnceForTheSameBuffers) {
    const TestImage image(20, 20, 1, 8, [](int x, int, int) { return 10 * x; });
    BDImage first;
    BDImage second;
    BDImage deeper(20, 20, 1, 12);
    ASSERT_TRUE(first.Create(image) && second.Create(image) && deeper.Allocate());
    StretchJob job;
    EXPECT_FALSE(job.Prepare(image, deeper));
    EXPECT_TRUE(job.Prepare(image, first));
    EXPECT_TRUE(job.Prepare(image, first));
    EXPECT_EQ(job.rangeCalls, 1);
    EXPECT_TRUE(job.Prepare(image, second));
    EXPECT_EQ(job.rangeCalls, 2);
    first.Release();
    EXPECT_TRUE(job.ProcessPrepared());
    EXPECT_EQ(GetSample(second, 15, 0), 127);
}

TEST(AlgorithmLut, WorksBelow8Bits) {
    const TestImage image(16, 16, 1, 6, [](int x, int, int) { return 4 * x; });
    BDImage output;
    ASSERT_TRUE(output.Create(image));
    StretchJob job;
    ASSERT_TRUE(job.Run(image, output));
    EXPECT_EQ(GetSample(output, 9, 0), 28);  // 144 of 8 bits
}

// Gives each sample the strength.
class PaintFilter : public AlgorithmFilterWithStrength {
  public:
    explicit PaintFilter(int strength) : AlgorithmWithStrength(nullptr, strength, 0, 10) {}

  protected:
    bool ProcessWithStrength(const BDBuffer2D&, BDBuffer2D& output, int strength) override {
        return output.Fill(strength);
    }
};

TEST(AlgorithmWithStrength, KeepsToItsLimits) {
    const TestImage image(8, 8, 3, 8, [](int, int, int) { return 1; });
    BDImage output;
    ASSERT_TRUE(output.Create(image));
    output.Fill(55);
    PaintFilter filter(11);
    EXPECT_FALSE(filter.Run(image, output));
    EXPECT_EQ(GetSample(output, 0, 0), 55);
    EXPECT_FALSE(filter.SetStrength(-1));
    EXPECT_TRUE(filter.SetStrength(10));
    EXPECT_TRUE(filter.Run(image, output));
    EXPECT_EQ(GetSample(output, 0, 0), 10);
}

TEST(AlgorithmWithAdapter, WorksAtItsDepthAndSpeaksTheCallers) {
    const TestImage image(64, 32, 1, 16, [](int x, int y, int) { return 1000 + 800 * x + y; });
    BDImage output;
    ASSERT_TRUE(output.Create(image));
    AlgorithmLutWithAdapter adapter(nullptr, std::make_unique<StretchJob>(), 12);
    EXPECT_FALSE(adapter.SetParameter(1, 2, 0));
    ASSERT_TRUE(adapter.Run(image, output));
    EXPECT_EQ(adapter.GetLutJobIndex(), LutJobIndex::DXFILTER);
    EXPECT_EQ(adapter.GetLut()->GetInputBits(), 12);
    EXPECT_EQ(adapter.GetChannelCount(), 1u);
    EXPECT_EQ(adapter.GetDefaultValue(0), 1600);  // 100 of 4095
    EXPECT_EQ(GetSample(output, 0, 0), 0);
    EXPECT_EQ(GetSample(output, 63, 31), 65535);
    const int before = GetSample(output, 20, 0);

    // The slider: the picture follows, and the values come back but for the step between the depths.
    ASSERT_TRUE(adapter.SetParameter(10000, 60000, 0));
    ASSERT_TRUE(adapter.ProcessPrepared());
    EXPECT_LT(GetSample(output, 20, 0), before);
    EXPECT_NEAR(adapter.GetValue(0), 10000, 8);
    EXPECT_NEAR(adapter.GetValue2(0), 60000, 8);
    EXPECT_TRUE(adapter.ApplyDefaultParameters());
    ASSERT_TRUE(adapter.ProcessPrepared());
    EXPECT_EQ(GetSample(output, 20, 0), before);

    adapter.Reset();
    EXPECT_FALSE(adapter.SetParameter(1, 2, 0));
    EXPECT_FALSE(adapter.ProcessPrepared());
}

TEST(AlgorithmWithAdapter, MarksWhatItCouldNotProcess) {
    struct Failing : AlgorithmFilter {
        Failing() : AlgorithmFilter(nullptr) {}
        bool Process(BDBuffer2D&) override { return false; }
    };
    const TestImage image(200, 200, 1, 16, [](int x, int, int) { return 100 * x; });
    BDImage output;
    ASSERT_TRUE(output.Create(image));
    ASSERT_TRUE(AlgorithmFilterWithAdapter(nullptr, std::make_unique<Failing>(), 12).Run(image, output));
    EXPECT_EQ(GetSample(output, 100, 100), 10000);
    EXPECT_EQ(GetSample(output, 25, 25), 65535);
    // Where no mark fits, it is a failure.
    const TestImage small(30, 30, 1, 16, [](int x, int, int) { return 100 * x; });
    ASSERT_TRUE(output.Create(small));
    EXPECT_FALSE(AlgorithmFilterWithAdapter(nullptr, std::make_unique<Failing>(), 12).Run(small, output));
}

TEST(AlgorithmWithAdapter, ConvertsBetweenAllDepths) {
    for (const int bits : {8, 9, 10, 11, 12, 13, 14, 15, 16, 32}) {
        for (const int workingBits : {8, 12, 14, 16, 32}) {
            SCOPED_TRACE(std::to_string(bits) + " at " + std::to_string(workingBits));
            // A ramp over the whole range.
            const BDPixelType type{1, bits, true};
            const TestImage image(16, 4, 1, bits, [&](int x, int, int) {
                return static_cast<int>(std::int64_t{type.GetMaxValue()} * x / 15);
            });
            const TestImage flat(16, 4, 1, bits, [&](int, int, int) { return type.GetMaxValue() / 2; });
            BDImage output;
            ASSERT_TRUE(output.Create(image));
            AlgorithmFilterWithAdapter adapter(nullptr, std::make_unique<Algorithm_IdentityFilter>(nullptr),
                                               workingBits);
            ASSERT_TRUE(adapter.Run(image, output));
            const double step = std::exp2(std::max(bits - workingBits, 0));
            for (int x = 0; x < 16; ++x)
                EXPECT_NEAR(GetSample(output, x, 1), GetSample(image, x, 1), step + 1);
            // A flat picture stays as grey as it was.
            ASSERT_TRUE(adapter.Run(flat, output));
            EXPECT_NEAR(GetSample(output, 5, 1), type.GetMaxValue() / 2, step + 1);
        }
    }
    const TestImage odd(16, 4, 1, 7, [](int x, int, int) { return x; });
    BDImage output;
    ASSERT_TRUE(output.Create(odd));
    EXPECT_FALSE(AlgorithmFilterWithAdapter(nullptr, std::make_unique<Algorithm_IdentityFilter>(nullptr), 12)
                     .Run(odd, output));
    const TestImage usual(16, 4, 1, 8, [](int x, int, int) { return x; });
    ASSERT_TRUE(output.Create(usual));
    EXPECT_FALSE(AlgorithmFilterWithAdapter(nullptr, nullptr, 12).Run(usual, output));

    int scaled = 0;
    EXPECT_TRUE(ScaleValue(2048, 12, 16, scaled));
    EXPECT_EQ(scaled, 32776);
    EXPECT_TRUE(ScaleValue(4095, 12, 32, scaled));
    EXPECT_EQ(scaled, 2147483647);
    EXPECT_FALSE(ScaleValue(1, 0, 12, scaled));
}

}  // namespace
