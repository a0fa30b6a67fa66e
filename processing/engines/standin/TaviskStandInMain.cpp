// Stands in for the external program that processes intra-oral plates (TaviskProcessingBox.h). It gets a
// negative and turns it back, nothing more: its pictures must never reach a reader as processed ones.

#include <algorithm>
#include <cstdlib>
#include <vector>

#include "platform/FileIo.h"

namespace {

// The depth is not among the arguments: it is the smallest of the usual ones that holds every sample.
template <class Sample>
bool Invert(std::FILE* input, std::size_t count, const std::string& outputPath) {
    std::vector<Sample> samples(count);
    if (std::fread(samples.data(), sizeof(Sample), count, input) != count) return false;
    int maximum = 0xFFF;
    for (const int largest = std::ranges::max(samples); maximum < largest;) maximum = maximum << 2 | 3;
    for (Sample& sample : samples) sample = static_cast<Sample>(sample ^ maximum);

    constexpr std::size_t trailerBytes = 12;
    samples.resize(count + trailerBytes / sizeof(Sample));
    return Platform::WriteFileSafely(outputPath, std::as_bytes(std::span(samples)));
}

bool Process(const std::string& inputPath, const std::string& outputPath, long width, long height) {
    const Platform::File input = Platform::OpenFile(inputPath, "rb");
    std::uint64_t size = 0;
    if (width < 1 || height < 1 || !input || !Platform::GetFileSize(input.get(), size) ||
        size / width < static_cast<std::uint64_t>(height)) {
        return false;
    }
    const std::size_t count = static_cast<std::size_t>(width) * height;
    if (size == count) return Invert<std::uint8_t>(input.get(), count, outputPath);
    return size == 2 * count && Invert<std::uint16_t>(input.get(), count, outputPath);
}

}  // namespace

int main(int argc, char** argv) {
    const bool versioned = argc == 11 && std::string_view(argv[1]) == "VER1";
    if (!versioned && argc != 8) {
        std::fputs(
            "usage: TaviskStandIn INPUT OUTPUT MODE WIDTH HEIGHT PIXEL-SIZE 1\n"
            "       TaviskStandIn VER1 INPUT OUTPUT MODE VALUE LEVEL WIDTH HEIGHT PIXEL-SIZE 1\n",
            stderr);
        return 2;
    }
    char** const paths = argv + (versioned ? 2 : 1);
    char** const size = argv + argc - 4;
    return Process(paths[0], paths[1], std::strtol(size[0], nullptr, 10), std::strtol(size[1], nullptr, 10))
               ? 0
               : 1;
}
