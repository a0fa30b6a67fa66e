#include "imaging/bdcodec/pnm/PnmWrapper.h"

#include <gtest/gtest.h>

namespace {

TEST(PnmWrapper, ReadsHeadersAndPlainFiles) {
    const struct {
        std::string file;
        int components, bits;
        std::vector<std::uint8_t> samples;  // empty when the file must be refused
    } files[] = {
        {"P1 3 2 1 0 x 1 1", 1, 8, {0, 255, 255, 0, 0, 255}},
        {"P2 # a comment\n2 2\n255\n1 2 300", 1, 8, {1, 2, 44, 0}},
        {"P2 2 1 256 1 258", 1, 9, {1, 0, 2, 1}},
        {"P2 2 1 100 1 2", 0, 0, {}},
        {"P3 1 1 255 7 8 9", 3, 8, {7, 8, 9}},
        {std::string("P4 10 1\n\x55\x40", 11), 1, 8, {255, 0, 255, 0, 255, 0, 255, 0, 255, 0}},
        {std::string("P5 1 1 4095 \x01\x02", 14), 1, 12, {2, 1}},
        {"P5 2 1 255 a", 0, 0, {}},
        {"P5 2 1 65536 abcd", 0, 0, {}},
        {"P7\nWIDTH 1\nHEIGHT 1\n# grey\nDEPTH 1\nMAXVAL 255\nTUPLTYPE GRAYSCALE\nENDHDR\na", 1, 8, {'a'}},
        {"P7\nWIDTH 1\nHEIGHT 1\nDEPTH 3\nMAXVAL 255\nENDHDR\nabc", 3, 8, {'a', 'b', 'c'}},
        {"P7\nWIDTH 1\nHEIGHT 1\nDEPTH 4\nMAXVAL 255\nENDHDR\nabcd", 0, 0, {}},
        {"P7\nWIDTH 12x\nHEIGHT 1\nDEPTH 1\nMAXVAL 255\nENDHDR\nabcd", 0, 0, {}},
        {"P7\nWIDTH 1\nHEIGHT 1", 0, 0, {}},
        {"P8 1 1 255 a", 0, 0, {}},
        {"P5 99999999999 1 255 a", 0, 0, {}},
        {"P", 0, 0, {}},
    };
    for (const auto& file : files) {
        SCOPED_TRACE(file.file);
        BDMemoryRowSink sink;
        BDDecoderPnm decoder(&sink);
        EXPECT_EQ(decoder.DecodeMemory(file.file.data(), file.file.size()), !file.samples.empty());
        EXPECT_EQ(sink.pixels, file.samples);
        if (file.samples.empty()) continue;
        EXPECT_EQ(decoder.components, file.components);
        EXPECT_EQ(decoder.bits, file.bits);
    }
}

}  // namespace
