#include "datamodel/values/Uid.h"

#include <pthread.h>
#include <sys/random.h>
#include <unistd.h>

#include <atomic>
#include <cstdint>
#include <ctime>

#include "datamodel/values/DateTime.h"
#include "platform/FileIo.h"

namespace BrelmontDental::DataModule {

namespace {

// Stands for this machine and process and is never 0. The machine's id alone would not do: containers made
// from one image share it, and their process ids start alike.
std::uint32_t GetMachineNumber() {
    static const std::uint32_t number = [] {
        std::uint32_t hash = 2166136261u;
        if (const Platform::File file = Platform::OpenFile("/etc/machine-id", "rb"))
            for (int c; (c = std::fgetc(file.get())) != EOF;)
                hash = (hash ^ static_cast<unsigned>(c)) * 16777619u;
        std::uint32_t random = 0;
        if (getrandom(&random, sizeof random, 0) != sizeof random)
            random = static_cast<std::uint32_t>(std::clock() ^ std::time(nullptr));
        hash ^= random;
        return hash != 0 ? hash : 1;
    }();
    return number;
}

std::uint32_t NextCounter() {
    static std::atomic<std::uint32_t> counter{1};
    std::uint32_t value = counter++;
    while (value == 0) value = counter++;
    return value;
}

std::atomic<pid_t> processId{0};

// Remembered, because asking the system takes longer than all the rest of a UID. A forked child asks again.
pid_t GetProcessId() {
    static const bool isForkSeen = pthread_atfork(nullptr, nullptr, [] { processId = 0; }) == 0;
    if (processId == 0 || !isForkSeen) processId = getpid();
    return processId;
}

// 14 digits of the local date and time. Kept for the second, since files need UIDs by the hundred.
const std::string& GetTimeDigits() {
    thread_local std::time_t second = -1;
    thread_local std::string digits;
    const std::time_t now = std::time(nullptr);
    if (now != second) {
        std::tm time{};
        if (!localtime_r(&now, &time)) gmtime_r(&now, &time);
        digits = date_time::FromTm(time).Format("%Y%m%d%H%M%S");
        second = now;
    }
    return digits;
}

}  // namespace

const std::string& GetUidRoot() {
    static const std::string root = "2.999.3.41.6";
    return root;
}

std::string GenerateUID(int kind, std::string_view suffix) {
    constexpr std::size_t longestUid = 64;
    std::string uid;
    uid.reserve(longestUid);
    uid.append(GetUidRoot()).append(1, '.').append(std::to_string(kind)).append(1, '.');
    if (!suffix.empty()) return uid.append(suffix);
    return uid.append(std::to_string(GetMachineNumber()))
        .append(1, '.')
        .append(GetTimeDigits())
        .append(1, '.')
        .append(std::to_string(GetProcessId()))
        .append(1, '.')
        .append(std::to_string(NextCounter()));
}

}  // namespace BrelmontDental::DataModule
