#include "processing/engines/EngineCall.h"

#include "processing/engines/EngineTesting.h"

namespace {

// Refuses its parameters, or throws, so many times.
class MoodyEngine : public Zephane_EngineEx {
  public:
    using Zephane_EngineEx::Zephane_EngineEx;

    bool SetDefaultParams(Zephane_IPL::IZephane_State& state) const override {
        if (failures == 0) return Zephane_EngineEx::SetDefaultParams(state);
        if (--failures % 2) throw 1;
        return false;
    }
    mutable int failures = 0;
};

// Every sample value once, in rows with padding.
TestImage MakeRamp(int bits) {
    const int maximum = (1 << bits) - 1;
    return TestImage(67, maximum / 67 + 1, 1, bits,
                     [&](int x, int y, int) { return std::min(67 * y + x, maximum); });
}

class EngineCall : public testing::Test {
  protected:
    EngineCall() {
        engine.MakeConnectionString(installation.Write(installation.File("looks.mdb"), "x"));
        run.look = "PANO_STANDARD_+";
        run.bodyPart = "PANO";
        run.projection = "PANORAMIC";
        run.monochromeType = 2;
        run.pixelSizeX = run.pixelSizeY = 0.1f;
    }

    // Empty for a failure. Its rows lie otherwise than those of the input.
    BDImage Process(const BDBuffer2D& input, const EngineSwitches& switches = {}) {
        BDImage output;
        double value = 0;
        if (!output.Create(input, 1) || !ProcessWithEngine(engine, run, switches, input, output, value))
            output.Release();
        return output;
    }

    template <class Formula>
    void ExpectMapping(int bits, const EngineSwitches& switches, Formula formula) {
        const TestImage input = MakeRamp(bits);
        const TestImage wanted(input.width, input.height, 1, bits,
                               [&](int x, int y, int) { return formula(GetSample(input, x, y)); });
        EXPECT_TRUE(wanted.IsEqual(Process(input, switches))) << bits << " bits";
    }

    const TestInstallation installation;
    MoodyEngine engine{StandInEnginePath(), "", true};
    EngineRunConfiguration run;
};

TEST_F(EngineCall, BringsEveryDepthToTheEngineAndBack) {
    ExpectMapping(12, {}, [](int v) { return v; });
    ExpectMapping(12, {false, false, true}, [](int v) { return 4095 - v; });
    ExpectMapping(10, {}, [](int v) { return std::lround((4095 - (1023 - v)) * 1023 / 4095.0); });
    ExpectMapping(13, {}, [](int v) { return 2 * (4095 - std::min(8191 - v, 4095)); });
    ExpectMapping(14, {}, [](int v) { return 4 * (4095 - LinToLog(16383 - v, kDefaultLinToLog)); });

    const BDImage displayed =
        Process(TestImage(3, 1, 1, 12, [](int x, int, int) { return x * 1024; }), {false, false, false});
    ASSERT_TRUE(displayed.IsValid());
    EXPECT_EQ(GetSample(displayed, 0, 0), 4095);
    EXPECT_NEAR(GetSample(displayed, 1, 0), 40259 / 16, 1);
    EXPECT_NEAR(GetSample(displayed, 2, 0), 18892 / 16, 1);
}

TEST(LinToLog, SpreadsFourDecades) {
    for (const auto& [sample, code] : {std::pair{0, 29}, {4095, 2497}, {16383, 3098}, {65535, 3700}}) {
        EXPECT_EQ(LinToLog(sample, kDefaultLinToLog), code);
    }
    EXPECT_EQ(LinToLog(5, {-1, 0, 0}), 29);
    EXPECT_EQ(LinToLog(5, {NAN, 0, 0}), 29);
    EXPECT_EQ(LinToLog(5, {1e308, 0, 0}), 4095);
}

TEST_F(EngineCall, RefusesWhatTheEngineCannotTake) {
    const TestImage image = MakeRamp(12);
    const EngineRunConfiguration good = run;
    const auto worksWith = [&](auto EngineRunConfiguration::*member, auto value) {
        run = good;
        run.*member = value;
        return Process(image).IsValid();
    };
    EXPECT_FALSE(worksWith(&EngineRunConfiguration::look, "UNKNOWN"));
    EXPECT_FALSE(worksWith(&EngineRunConfiguration::bodyPart, "HAND"));
    EXPECT_FALSE(worksWith(&EngineRunConfiguration::projection, "LATERAL"));
    for (const float size : {0.0009f, -1.0f, 1e30f, NAN}) {
        EXPECT_FALSE(worksWith(&EngineRunConfiguration::pixelSizeX, size)) << size;
    }
    EXPECT_TRUE(worksWith(&EngineRunConfiguration::bodyPart, ""));
    EXPECT_TRUE(worksWith(&EngineRunConfiguration::projection, ""));
    EXPECT_TRUE(worksWith(&EngineRunConfiguration::clahe, ClaheParameters{true, 8, 8, 2}));

    EXPECT_FALSE(Process(MakeRamp(8)).IsValid() || Process(MakeRamp(15)).IsValid());
    EXPECT_FALSE(Process(MakeRadiograph(9, 9, 3, 12, 0)).IsValid());
    EXPECT_FALSE(RunEngineOnBuffers(image, MakeRamp(11), engine, run)) << "the output is smaller";
}

TEST_F(EngineCall, TriesTwiceAndLogsItsRun) {
    const TestImage input = MakeRamp(12);
    const TestImage output = MakeRamp(12);
    engine.failures = 2;
    EXPECT_FALSE(RunEngineOnBuffers(input, output, engine, run));
    engine.failures = 1;
    testing::internal::CaptureStderr();
    EXPECT_TRUE(RunEngineOnBuffers(input, output, engine, run));
    EXPECT_EQ(testing::internal::GetCapturedStderr(),
              "ZephaneLog : stand-in: info:0: copied an image in place of PANO_STANDARD_+\n");
}

}  // namespace
