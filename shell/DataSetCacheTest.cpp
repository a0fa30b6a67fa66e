#include "shell/DataSetCache.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <thread>

#include "testing/TestSupport.h"

using namespace Kestrin;
using namespace Testing;

namespace {

std::string Sample() { return ReadBytes(SampleFolder() + "/test_files/MR_small.dcm"); }

TEST(DataSetCache, KeepsTheTwoFilesThatWereReadLast) {
    const TempFolder folder;
    for (const char* name : {"A", "B", "C"}) WriteBytes(folder.File(name), Sample());
    WriteBytes(folder.File("x"), "no DICOM");
    DicomDataSetCache cache;
    std::string reads;
    for (const char name : std::string("ABAxxABCBCA")) {
        bool isLoadedNow = true;
        EXPECT_EQ(cache.Get(folder.File({name}), isLoadedNow) != nullptr, name != 'x');
        reads += isLoadedNow ? name : '.';
    }
    EXPECT_EQ(reads, "AB.....C..A");
}

TEST(DataSetCache, NeverShowsThePatientOfAFileThatHasChanged) {
    const TempFolder folder;
    const std::string path = folder.File("a.dcm");
    std::string bytes = Sample();
    WriteBytes(path, bytes);
    const auto time = std::filesystem::last_write_time(path);
    DicomDataSetCache cache;
    bool isLoadedNow = false;
    EXPECT_EQ(cache.Get(path, isLoadedNow)->patientId, "4MR1");

    // In place, with the same size and time. The clock of a file system goes in steps.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    WriteBytes(path, bytes.replace(bytes.find("4MR1"), 4, "5CT2"));
    std::filesystem::last_write_time(path, time);
    EXPECT_EQ(cache.Get(path, isLoadedNow)->patientId, "5CT2");
    std::filesystem::remove(path);
    EXPECT_EQ(cache.Get(path, isLoadedNow), nullptr);
}

}  // namespace
