// Stands in for the utility library of the outside engine: images and a log.

#include <atomic>
#include <charconv>
#include <new>
#include <string_view>

#include "processing/engines/standin/utility/UtilityStandIn.h"

namespace {

constexpr std::int64_t kMostSamples = std::int64_t{1} << 30;

std::atomic<bool> g_logging = false;
std::atomic<QRB::LogCallback> g_infoCallback = nullptr;

// Takes a point and a positive number from the start of the text.
bool TakeNumber(std::string_view& text, int& number) {
    if (!text.starts_with('.')) return false;
    const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), number);
    text.remove_prefix(end - text.data());
    return error == std::errc() && number > 0;
}

}  // namespace

QRB::IZephane_Object* QRB_Create(const char* description) try {
    constexpr std::string_view kind = "image.ushort";
    std::string_view text = description ? description : "";
    if (!text.starts_with(kind)) return nullptr;
    text.remove_prefix(kind.size());
    int width = 0, height = 0, stride = 0, bits = 0, micrometres = 0;
    for (int* number : {&width, &height, &stride, &bits, &micrometres}) {
        if (!TakeNumber(text, *number)) return nullptr;
    }
    if (!text.empty() || stride < width || bits != Zephane_IPL::kBits ||
        std::int64_t{stride} * height > kMostSamples) {
        return nullptr;
    }
    return new StandInImage(width, height, stride);
} catch (const std::bad_alloc&) {
    return nullptr;
}

void QRB_LogInfo(const char* source, int number, const char* message) {
    if (const QRB::LogCallback callback = g_infoCallback; callback && g_logging)
        callback(source, number, message);
}

int EnableLog(int, bool enable) {
    g_logging = enable;
    return 0;
}

int SetInfoCallback(QRB::LogCallback callback) {
    g_infoCallback = callback;
    return 0;
}

// There is never anything to say on the other levels.
int EnableDebug(int, bool) { return 0; }
int SetDebugCallback(QRB::LogCallback) { return 0; }
int SetErrorCallback(QRB::LogCallback) { return 0; }
int SetWarningCallback(QRB::LogCallback) { return 0; }
