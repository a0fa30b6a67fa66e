#include "datamodel/values/PointerData.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include <thread>
#include <vector>

#include "testing/TestSupport.h"

using namespace BrelmontDental::DataModule;

TEST(SmartBufferTest, KeepsZerosBehindTheData) {
    SmartBuffer buffer(0);
    EXPECT_EQ(buffer.GetData(), nullptr);

    const std::string zeros(4, '\0');
    std::uint8_t* block = buffer.Resize(5);
    ASSERT_NE(block, nullptr);
    std::fill_n(block, 5, 'x');
    EXPECT_EQ(std::string(block + 5, block + 9), zeros);
    EXPECT_EQ(buffer.Resize(3), block);
    EXPECT_EQ(std::string(block, block + 7), "xxx" + zeros);
    EXPECT_EQ(buffer.Resize(0), block);
    EXPECT_EQ(buffer.GetSize(), 3u);
    EXPECT_EQ(buffer.Resize(5), block);
}

TEST(SmartBufferTest, RefusesSizesThatCannotBe) {
    SmartBuffer buffer(10);
    // With the zeros behind it, it would be tiny.
    EXPECT_EQ(buffer.Resize(SIZE_MAX - 1), nullptr);
    EXPECT_EQ(buffer.GetSize(), 0u);
    EXPECT_EQ(buffer.GetData(), nullptr);
}

TEST(SmartBufferTest, LoadsAndSavesRegularFilesOnly) {
    const Testing::TempFolder folder;
    const std::string path = folder.File("Zähne.bin");
    const std::string bytes("a\0b\nc", 5);
    Testing::WriteBytes(path, bytes);
    SmartBuffer buffer;
    ASSERT_TRUE(buffer.LoadFile(path));
    EXPECT_EQ(PointerDataType(std::move(buffer)).ToByteString(), bytes);

    Testing::WriteBytes(folder.File("empty"), "");
    ASSERT_EQ(mkfifo(folder.File("pipe").c_str(), 0600), 0);
    for (const std::string& other :
         {folder.File("empty"), folder.File("pipe"), folder.File("missing"), folder.Path(), std::string()}) {
        buffer.Resize(4);
        EXPECT_FALSE(buffer.LoadFile(other)) << other;
        EXPECT_EQ(buffer.GetData(), nullptr) << other;
    }

    EXPECT_FALSE(buffer.SaveFile(folder.File("new")));
    std::fill_n(buffer.Resize(3), 3, 'n');
    EXPECT_TRUE(buffer.SaveFile(path));
    EXPECT_EQ(Testing::ReadBytes(path), "nnn");
    EXPECT_FALSE(buffer.SaveFile(folder.Path()));
    EXPECT_FALSE(buffer.SaveFile("/dev/full")) << "a full disk";
    EXPECT_EQ(folder.Names(), (std::vector<std::string>{"Zähne.bin", "empty", "pipe"}));
}

TEST(PointerDataTypeTest, CopiesShareTheBytes) {
    PointerDataType value;
    EXPECT_TRUE(value.IsNull());
    EXPECT_EQ(value.ToByteString(), "");
    EXPECT_EQ(value.Describe(), "0 bytes @ 0x0");

    value.SetBytes("\x01\x02\x03");
    value.SetWordData(true);
    const PointerDataType copy = value;
    EXPECT_EQ(copy.GetBuffer(), value.GetBuffer());
    value.Reset();
    EXPECT_TRUE(value.IsNull());
    EXPECT_FALSE(value.IsWordData());
    EXPECT_TRUE(copy.IsWordData());
    EXPECT_EQ(copy.ToByteString(), "\x01\x02\x03");
    EXPECT_EQ(std::string(copy.GetBuffer() + 3, copy.GetBuffer() + 7), std::string(4, '\0'));

    const std::string text = copy.Describe();
    EXPECT_TRUE(text.starts_with("3 bytes @ 0x")) << text;
    EXPECT_TRUE(text.ends_with(" : 00000000  01 02 03 ")) << text;
    EXPECT_TRUE(copy.Describe(2, ">").ends_with(" :\n>00000000  01 02 03 \n>00000010  "))
        << copy.Describe(2, ">");
}

TEST(PointerDataTypeTest, PartsKeepTheBlockAliveAndStayInside) {
    PointerDataType plane;
    {
        PointerDataType block;
        block.SetBytes("RRGGBB");
        plane = block.GetPart(2, 2);
        EXPECT_TRUE(block.GetPart(5, 2).IsNull());
        EXPECT_TRUE(block.GetPart(7, 0).IsNull());
        EXPECT_TRUE(block.GetPart(2, SIZE_MAX).IsNull());
    }
    EXPECT_EQ(plane.ToByteString(), "GG");
}

TEST(PointerDataTypeTest, ThreadsMayCopyOneValue) {
    PointerDataType value;
    value.SetBytes("shared");
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; ++i)
        threads.emplace_back([&value] {
            for (int n = 0; n < 10000; ++n) EXPECT_EQ(PointerDataType(value).GetSize(), 6u);
        });
    for (std::thread& thread : threads) thread.join();
    EXPECT_EQ(value.ToByteString(), "shared");
}
