#include "datamodel/adapters/transform/Rle.h"

#include <algorithm>
#include <span>
#include <vector>

#include "datamodel/adapters/transform/FrameSamples.h"
#include "imaging/bdcodec/BDRowConverters.h"

namespace BrelmontDental::DataModule::DataTransformerModule {
namespace {

constexpr std::size_t HeaderBytes = 64;  // the number of segments and 15 offsets

std::size_t ReadNumber(std::span<const std::uint8_t> data, std::size_t index) {
    const std::uint8_t* bytes = data.data() + 4 * index;
    return bytes[0] | bytes[1] << 8 | bytes[2] << 16 | std::size_t{bytes[3]} << 24;
}

// Fills the plane; false when the data ends before.
bool UnpackSegment(std::span<const std::uint8_t> data, std::span<std::uint8_t> plane) {
    while (!plane.empty()) {
        if (data.size() < 2) return false;
        const std::uint8_t control = data[0];
        data = data.subspan(1);
        if (control == 128) continue;
        const bool isRun = control > 128;
        // A run may reach past the plane: some encoders pad the last one.
        const std::size_t count = std::min<std::size_t>(isRun ? 257 - control : control + 1, plane.size());
        const std::size_t used = isRun ? 1 : count;
        if (data.size() < used) return false;
        if (isRun) {
            std::fill_n(plane.begin(), count, data[0]);
        } else {
            std::copy_n(data.begin(), count, plane.begin());
        }
        data = data.subspan(used);
        plane = plane.subspan(count);
    }
    return true;
}

}  // namespace

bool DataTransformerDecoderRLE::DecodeFrame(const FrameDataType& frame,
                                            PhotometricInterpretation::Enum colors,
                                            FrameWriter& writer) const {
    const FrameFormat& format = writer.GetFormat();
    const std::span<const std::uint8_t> data = frame.GetFragment(0).GetBytes();
    const std::size_t segments = format.samplesPerPixel;
    if (format.bytesPerSample != 1 || data.size() <= HeaderBytes || ReadNumber(data, 0) != segments)
        return false;

    const std::size_t planeBytes = static_cast<std::size_t>(format.width) * format.height;
    std::vector<std::uint8_t> planes(planeBytes * segments);
    for (std::size_t i = 0; i < segments; ++i) {
        const std::size_t begin = ReadNumber(data, i + 1);
        const std::size_t end = i + 1 < segments ? ReadNumber(data, i + 2) : data.size();
        if (begin < HeaderBytes || begin > end || end > data.size()) return false;
        if (!UnpackSegment(data.subspan(begin, end - begin),
                           std::span(planes).subspan(i * planeBytes, planeBytes))) {
            return false;
        }
    }

    std::vector<std::uint8_t> samples(format.GetRowBytes());
    for (int row = 0; row < format.height; ++row) {
        const std::uint8_t* plane = planes.data() + static_cast<std::size_t>(row) * format.width;
        if (segments == 1) {
            writer.WriteRow(row, plane);
            continue;
        }
        InterlaceRows<std::uint8_t, std::uint8_t>({plane, plane + planeBytes, plane + 2 * planeBytes},
                                                  samples.data(), format.width, 1, 0, 0);
        if (IsYbr(colors)) ConvertYbrRow(samples.data(), format.width);
        writer.WriteRow(row, samples.data());
    }
    return true;
}

}  // namespace BrelmontDental::DataModule::DataTransformerModule
