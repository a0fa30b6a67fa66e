#include "datamodel/adapters/image/YELM6Block.h"

#include <algorithm>
#include <bit>
#include <charconv>
#include <chrono>
#include <cmath>
#include <cstdint>
#include <iterator>

#include "datamodel/values/ByteFields.h"
#include "datamodel/values/CharConverter.h"
#include "datamodel/values/Numbers.h"
#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule::DataAdapterModule::TiffCodecModule {
namespace {

// Where a layout keeps things; 0 for what it does not have. All numbers are little-endian.
struct Layout {
    std::uint16_t version;  // the first two bytes; 0 for layouts from before there were versions
    std::uint16_t length;
    std::uint16_t date;
    std::uint16_t description, descriptionLength;
    std::uint16_t teeth, teethLength;
    std::uint16_t panorama;
    std::uint16_t display;  // brightness, contrast, flags and gamma
    std::uint16_t levels;   // dark value and saturation value
    std::uint16_t filterType;
    std::uint16_t spacing;
    std::uint16_t filterParams;
};

// clang-format off
constexpr Layout sensorLayouts[] = {
    // version length date description teeth    panorama display levels filter spacing params
    {0,        45,    0,   8,  32,     40,  2,  0,       42,     0,     0,     0,      0},
    {0,        46,    0,   8,  32,     40,  2,  0,       42,     0,     0,     0,      0},
    {0x5401,   48,    2,   10, 32,     42,  2,  0,       44,     0,     0,     0,      0},
    {0x5402,   278,   2,   10, 255,    266, 8,  0,       274,    0,     0,     0,      0},
    {0x5403,   334,   2,   10, 256,    266, 8,  274,     330,    0,     0,     0,      0},
    {0x5404,   334,   2,   10, 256,    266, 8,  274,     330,    0,     0,     0,      0},
    {0x5405,   334,   2,   10, 256,    266, 8,  274,     330,    0,     0,     0,      0},
    {0x5406,   335,   2,   10, 256,    266, 8,  274,     330,    0,     0,     0,      0},
    {0x5407,   343,   2,   10, 256,    266, 8,  274,     330,    0,     0,     335,    0},
    {0x5408,   348,   2,   10, 256,    266, 8,  274,     330,    334,   339,   340,    0},
    {0x5409,   354,   2,   10, 256,    266, 8,  274,     330,    334,   339,   340,    348},
};
constexpr Layout cameraLayouts[] = {
    {0,        56,    14,  24, 32,     22,  2,  0,       0,      0,     0,     0,      0},
    {0x5402,   288,   16,  32, 256,    24,  8,  0,       0,      0,     0,     0,      0},
    {0x5403,   289,   16,  32, 256,    24,  8,  0,       0,      0,     0,     0,      0},
};
// clang-format on

// The first layouts with YYYYMMDD in place of DD?MM?YY.
constexpr std::uint16_t firstSensorWithLongDate = 0x5406;
constexpr std::uint16_t firstCameraWithLongDate = 0x5403;

constexpr std::size_t dateLength = 8;

int GetSignedByte(std::string_view block, std::size_t offset) {
    return static_cast<std::int8_t>(GetByte(block, offset));
}

int GetSignedWord(std::string_view block, std::size_t offset) {
    return static_cast<std::int16_t>(GetLittle16(block, offset));
}

// 0.039 was stored as a float and shall be 0.039 again, not 0.0390000008.
double GetFloat(std::string_view block, std::size_t offset) {
    const auto stored = std::bit_cast<float>(GetLittle32(block, offset));
    if (!std::isfinite(stored)) return 0;
    char text[32];
    const auto end = std::to_chars(text, std::end(text), stored).ptr;
    double value = 0;
    std::from_chars(text, end, value);
    return value;
}

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

// Text that somebody else wrote can have the length of a layout without a version. Such a layout has a date
// in its place or zero bytes after its texts.
bool IsOrdinaryText(std::string_view block, const Layout& layout) {
    const std::string_view date = block.substr(layout.date, dateLength);
    const bool hasDate = IsDigit(date[1]) && IsDigit(date[4]) && IsDigit(date[7]);
    return !hasDate && block.substr(0, block.size() - 1).find('\0') == std::string_view::npos;
}

template <std::size_t Count>
const Layout* FindLayout(const Layout (&layouts)[Count], std::string_view block) {
    const auto fits = [block](const Layout& layout) {
        if (layout.length != block.size()) return false;
        return layout.version == 0 ? !IsOrdinaryText(block, layout) : layout.version == GetLittle16(block, 0);
    };
    const auto found = std::find_if(std::begin(layouts), std::end(layouts), fits);
    return found == std::end(layouts) ? nullptr : found;
}

date_time MakeDate(std::string_view year, std::string_view month, std::string_view day, int century) {
    std::int32_t y = 0, m = 0, d = 0;
    StringToInt(year, y);
    StringToInt(month, m);
    StringToInt(day, d);
    const std::chrono::year_month_day date{std::chrono::year(century + y), std::chrono::month(m),
                                           std::chrono::day(d)};
    return century + y > 0 && date.ok() ? date_time(century + y, m, d) : date_time();
}

date_time ReadLongDate(std::string_view text) {
    return MakeDate(text.substr(0, 4), text.substr(4, 2), text.substr(6, 2), 0);
}

date_time ReadShortDate(std::string_view text, int century) {
    return MakeDate(text.substr(6, 2), text.substr(3, 2), text.substr(0, 2), century);
}

YELM6Block ReadCommon(std::string_view block, const Layout& layout) {
    YELM6Block result;
    result.description = Trim(DecodeDescription(block.substr(layout.description, layout.descriptionLength)));
    result.teeth = block.substr(layout.teeth, layout.teethLength);
    return result;
}

// A marker, then the exposed columns of the image as up to nine ranges of start and width.
YELM6Block::Panorama ReadPanorama(std::string_view descriptor, int imageWidth) {
    constexpr int maxRanges = 9;
    const int count = GetSignedWord(descriptor, 14);
    if (descriptor[0] != 'P' || count < 0 || count > maxRanges) return YELM6Block::Panorama::None;
    bool isWithin = true;
    for (int i = 0; i < count; ++i) {
        const int start = GetSignedWord(descriptor, 16 + 4 * i);
        const int width = GetSignedWord(descriptor, 18 + 4 * i);
        if (start < 0 || width < 1) return YELM6Block::Panorama::None;
        isWithin = isWithin && start + width <= imageWidth;
    }
    return isWithin ? YELM6Block::Panorama::WithinImage : YELM6Block::Panorama::BeyondImage;
}

// Blocks from before the spacing was stored: the first sensors are known by the size of their images.
void GuessSpacing(int width, int height, YELM6Block& block) {
    static constexpr struct {
        int width, height;
        double x, y;
    } sensors[] = {
        {380, 480, 0.04884, 0.05828}, {480, 380, 0.05828, 0.04884}, {512, 768, 0.039, 0.039},
        {768, 512, 0.039, 0.039},     {680, 920, 0.039, 0.039},     {920, 680, 0.039, 0.039},
        {190, 240, 0.09768, 0.11656}, {240, 190, 0.11656, 0.09768},
    };
    for (const auto& sensor : sensors) {
        if (sensor.width != width || sensor.height != height) continue;
        block.pixelSpacingX = sensor.x;
        block.pixelSpacingY = sensor.y;
    }
}

void ReadPixelSpacing(std::string_view block, const Layout& layout, int width, int height,
                      YELM6Block& result) {
    if (layout.panorama != 0) result.panorama = ReadPanorama(block.substr(layout.panorama, 56), width);
    if (layout.spacing != 0) {
        result.pixelSpacingX = GetFloat(block, layout.spacing);
        result.pixelSpacingY = GetFloat(block, layout.spacing + 4);
    } else if (result.panorama == YELM6Block::Panorama::WithinImage) {
        const bool hasKnownPixels = block[layout.panorama + 1] == 1;
        result.pixelSpacingX = result.pixelSpacingY = hasKnownPixels ? 0.08 : 0;
    } else {
        // These old blocks may have rubbish there.
        result.panorama = YELM6Block::Panorama::None;
        GuessSpacing(width, height, result);
    }
}

YELM6DisplayParameters ReadDisplay(std::string_view block, const Layout& layout) {
    YELM6DisplayParameters display;
    const int flags = GetSignedByte(block, layout.display + 2);
    display.lutVisu = flags & 1 ? 1 : flags & 4 ? 2 : 0;
    display.inverse = (flags & 2) != 0;
    // What older blocks have there is not used.
    const bool hasSettings = layout.version >= firstSensorWithLongDate;
    display.enhancedLut = hasSettings ? flags >> 3 & 3 : 0;
    display.brightness = hasSettings ? GetSignedByte(block, layout.display) : 0;
    display.contrast = hasSettings ? GetSignedByte(block, layout.display + 1) : 0;
    display.gamma = hasSettings ? GetSignedByte(block, layout.display + 3) : 0;
    display.darkValue = layout.levels ? GetLittle16(block, layout.levels) : 0;
    display.saturationValue = layout.levels ? GetLittle16(block, layout.levels + 2) : 0;
    display.filterType = layout.filterType ? GetSignedByte(block, layout.filterType) : 0;
    display.filterParams = layout.filterParams ? GetSignedWord(block, layout.filterParams) : 0;
    return display;
}

}  // namespace

std::string DecodeDescription(std::string_view bytes) {
    return DecodeUndeclaredText(bytes.substr(0, bytes.find('\0')));
}

std::optional<YELM6Block> ReadSensorBlock(std::string_view block, int width, int height) {
    const Layout* const layout = FindLayout(sensorLayouts, block);
    if (!layout || (layout->version == 0 && !IsDigit(block[0]) && !IsDigit(block[1]))) return {};
    YELM6Block result = ReadCommon(block, *layout);
    const std::string_view date = block.substr(layout->date, dateLength);
    result.date = layout->version >= firstSensorWithLongDate
                      ? ReadLongDate(date)
                      : ReadShortDate(date, date[6] < '8' ? 2000 : 1900);
    ReadPixelSpacing(block, *layout, width, height, result);
    result.display = ReadDisplay(block, *layout);
    return result;
}

std::optional<YELM6Block> ReadCameraBlock(std::string_view block) {
    const Layout* const layout = FindLayout(cameraLayouts, block);
    if (!layout) return {};
    YELM6Block result = ReadCommon(block, *layout);
    const std::string_view date = block.substr(layout->date, dateLength);
    // Cameras had long dates before the century ended.
    result.date = layout->version >= firstCameraWithLongDate ? ReadLongDate(date) : ReadShortDate(date, 1900);
    return result;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::TiffCodecModule
