#include "datamodel/dicomcodec/UnknownContent.h"

#include <gtest/gtest.h>

#include <random>
#include <string>

#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

TEST(UnknownContent, TakesNoNumbersForText) {
    // Of any size, and those whose high bytes are letters.
    const std::pair<unsigned, unsigned> ranges[] = {{0, 0x10000}, {0x6100, 0x7B00}};
    std::mt19937 random(1);
    for (const char* name : {"ISO_IR 100", "ISO_IR 144", "GB18030"}) {
        MultiCharSetDataType sets;
        sets.FromString(name);
        for (const auto& [first, end] : ranges) {
            int texts = 0;
            for (int i = 0; i < 5000; ++i) {
                std::string bytes;
                for (int count = 1 + i % 16; count > 0; --count) {
                    const auto number = first + random() % (end - first);
                    bytes += {static_cast<char>(number), static_cast<char>(number >> 8)};
                }
                texts += !IsValidAscii(bytes) && GuessContent(sets, bytes) == UnknownContent::Text;
            }
            EXPECT_EQ(texts, 0) << name << " from " << first;
        }
    }
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
