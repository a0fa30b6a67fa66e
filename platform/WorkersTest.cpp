#include "platform/Workers.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <filesystem>
#include <thread>
#include <vector>

#include "gtest/gtest.h"
#include "testing/TestSupport.h"

namespace {

using Counts = std::vector<std::atomic<int>>;

bool AllAre(const Counts& counts, int expected) {
    return std::all_of(counts.begin(), counts.end(), [=](int count) { return count == expected; });
}

TEST(Workers, DoEveryTaskOnce) {
    for (const int count : {0, 1, 2, 7, 8, 100}) {
        Counts done(count);
        for (int round = 0; round < 200; ++round)
            Platform::RunOnAllProcessors(count, [&](int i) { ++done[i]; });
        EXPECT_TRUE(AllAre(done, 200)) << count;
    }
}

TEST(Workers, ServeSeveralThreadsAndTasksThatHaveTasks) {
    Counts done(64);
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; ++i) {
        threads.emplace_back([&] {
            for (int round = 0; round < 50; ++round) {
                Platform::RunOnAllProcessors(8, [&](int outer) {
                    Platform::RunOnAllProcessors(8, [&](int inner) { ++done[8 * outer + inner]; });
                });
            }
        });
    }
    for (std::thread& thread : threads) thread.join();
    EXPECT_TRUE(AllAre(done, 200));
}

TEST(Workers, FinishWhenTheirProcessorsWereIdleOrAreBusy) {
    std::atomic<bool> ends = false;
    std::vector<std::thread> others;
    for (int i = 0; i < Platform::GetProcessorCount(); ++i)
        others.emplace_back([&] {
            while (!ends) {
            }
        });
    Counts done(16);
    for (int round = 0; round < 5; ++round) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Platform::RunOnAllProcessors(16, [&](int i) { ++done[i]; });
    }
    ends = true;
    for (std::thread& other : others) other.join();
    EXPECT_TRUE(AllAre(done, 5));
}

int CountThreadsAwake() {
    int count = 0;
    for (const auto& thread : std::filesystem::directory_iterator("/proc/self/task"))
        count += Testing::ReadBytes(thread.path() / "status").find("State:\tS") == std::string::npos;
    return count;
}

TEST(Workers, LetTheChildOfAForkWorkAndEnd) {
    std::atomic<int> calls = 0;
    const auto run = [&] { Platform::RunOnAllProcessors(8, [&](int) { ++calls; }); };
    run();
    // A thread that is starting holds locks of the sanitizer, which nobody would open in the child.
    while (CountThreadsAwake() > 1) std::this_thread::yield();
    EXPECT_EXIT((run(), std::exit(calls)), testing::ExitedWithCode(16), "");
}

}  // namespace
