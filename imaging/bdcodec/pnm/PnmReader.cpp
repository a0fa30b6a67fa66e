#include "imaging/bdcodec/pnm/PnmReader.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <limits>
#include <string>

#include "imaging/buffertools/Debugger.h"

namespace {

constexpr std::uint32_t MaxMaxValue = 65535;
constexpr std::uint32_t MaxSide = 2147483646;

template <class... Arguments>
void Log(const char* format, Arguments... arguments) {
    std::string text(512, '\0');
    text.resize(std::clamp(std::snprintf(text.data(), text.size(), format, arguments...), 0, 511));
    BDDebuggerString("pnm/PnmWrapper", -1, "PnmWrapper")("%s", text.c_str());
}

bool IsWhite(char character) {
    return character == ' ' || character == '\t' || character == '\n' || character == '\r';
}

std::string_view Trim(std::string_view text) {
    while (!text.empty() && IsWhite(text.front())) text.remove_prefix(1);
    while (!text.empty() && IsWhite(text.back())) text.remove_suffix(1);
    return text;
}

}  // namespace

// The numbers that a PAM header must have; 0 as long as they are missing.
struct PnmReader::PamHeader {
    struct Field {
        const char* keyword;
        std::uint32_t value = 0;
        bool isSeen = false;
    };
    // In the order in which missing ones are complained about
    std::array<Field, 4> fields = {{{"HEIGHT"}, {"WIDTH"}, {"DEPTH"}, {"MAXVAL"}}};
    std::size_t tupleTypeLength = 0;

    void ReadLine(std::string_view line);
    void ReadField(Field& field, std::string_view value);
    bool IsComplete() const;
};

void PnmReader::PamHeader::ReadField(Field& field, std::string_view value) {
    const std::string text(value);
    if (value.empty()) {
        Log("Missing value for %s in PAM file header.", field.keyword);
        return;
    }
    if (value.front() == '+') value.remove_prefix(1);
    std::int32_t number = 0;
    const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number);
    if (error == std::errc::result_out_of_range) {
        Log("Too-large value for %s in PAM file header: '%s'", field.keyword, text.c_str());
    } else if (error != std::errc() || end != value.data() + value.size()) {
        Log("Non-numeric value for %s in PAM file header: '%s'", field.keyword, text.c_str());
    } else if (number < 0) {
        Log("Negative value for %s in PAM file header: '%s'", field.keyword, text.c_str());
    } else {
        field.value = static_cast<std::uint32_t>(number);
        field.isSeen = true;
    }
}

void PnmReader::PamHeader::ReadLine(std::string_view line) {
    constexpr std::size_t maxKeyword = 8;
    constexpr std::size_t maxTupleType = 255;
    const std::size_t length = std::find_if(line.begin(), line.end(), IsWhite) - line.begin();
    const std::string keyword(line.substr(0, std::min(length, maxKeyword)));
    const std::string_view value = Trim(line.substr(length));
    if (keyword == "TUPLTYPE") {
        tupleTypeLength += value.size() + (tupleTypeLength != 0 ? 1 : 0);
        if (tupleTypeLength > maxTupleType) Log("TUPLTYPE value too long in PAM header");
        return;
    }
    const auto field =
        std::find_if(fields.begin(), fields.end(), [&](const Field& f) { return keyword == f.keyword; });
    if (field != fields.end()) {
        ReadField(*field, value);
    } else {
        Log("Unrecognized header line: '%s'.  Possible missing ENDHDR line?", keyword.c_str());
    }
}

bool PnmReader::PamHeader::IsComplete() const {
    for (const Field& field : fields) {
        if (field.isSeen) continue;
        Log("No %s header line in PAM header", field.keyword);
        return false;
    }
    for (const Field& field : fields) {
        if (field.value != 0) continue;
        Log("%s value is zero in PAM header", field.keyword);
        return false;
    }
    const unsigned long maxValue = fields[3].value;
    if (maxValue <= MaxMaxValue) return true;
    Log("MAXVAL value (%lu) in PAM header is greater than %u", maxValue, MaxMaxValue);
    return false;
}

char PnmReader::ReadCharacter() {
    const auto next = [this] {
        if (m_data.empty()) {
            Log("EOF / read error reading a byte");
            return '\0';
        }
        const char character = static_cast<char>(m_data.front());
        m_data = m_data.subspan(1);
        return character;
    };
    char character = next();
    if (character != '#') return character;
    do {
        character = next();
    } while (character != '\n' && character != '\r' && !m_data.empty());
    return character == '\n' || character == '\r' ? character : '\0';
}

char PnmReader::SkipWhiteSpace() {
    char character = ReadCharacter();
    while (IsWhite(character)) character = ReadCharacter();
    return character;
}

bool PnmReader::ReadBit() {
    if (m_data.empty()) return false;
    const char character = SkipWhiteSpace();
    if (character != '0' && character != '1') Log("junk in file where bits should be");
    return character == '1';
}

std::uint32_t PnmReader::ReadNumber() {
    constexpr std::uint32_t limit = std::numeric_limits<std::int32_t>::max() / 10;
    if (m_data.empty()) return 0;
    char character = SkipWhiteSpace();
    if (character < '0' || character > '9') {
        Log("junk in file where an unsigned integer should be");
        return 0;
    }
    std::uint32_t value = 0;
    while (character >= '0' && character <= '9') {
        const std::uint32_t digit = character - '0';
        if (value > limit - digit) {
            Log("ASCII decimal integer in file is too large to be processed.");
            return 0;
        }
        value = value * 10 + digit;
        if (m_data.empty()) break;
        character = ReadCharacter();
    }
    return value;
}

std::string_view PnmReader::ReadLine() {
    constexpr std::size_t maxLine = 255;
    const std::string_view rest(reinterpret_cast<const char*>(m_data.data()), m_data.size());
    const std::string_view line =
        rest.substr(0, std::min(rest.find('\n'), rest.size() - 1) + 1).substr(0, maxLine);
    m_data = m_data.subspan(line.size());
    return line;
}

bool PnmReader::ReadPamLines(PamHeader& pam) {
    while (!m_data.empty()) {
        const std::string_view line = Trim(ReadLine());
        if (line == "ENDHDR") return true;
        if (!line.empty() && line.front() != '#') pam.ReadLine(line);
    }
    Log("EOF or error reading file while trying to read the PAM header");
    return false;
}

bool PnmReader::ReadPam(PnmHeader& header) {
    // The rest of the magic number's line
    if (!m_data.empty()) ReadLine();
    PamHeader pam;
    if (!ReadPamLines(pam) || !pam.IsComplete()) return false;
    const std::uint32_t depth = pam.fields[2].value;
    if (depth != 1 && depth != 3) {
        Log("Cannot treat PAM image as PPM or PGM, because its depth (%u) is not 1 or 3.", depth);
        return false;
    }
    header = {depth == 1 ? 5 : 6, pam.fields[1].value, pam.fields[0].value, pam.fields[3].value};
    return true;
}

bool PnmReader::ReadMaxValue(PnmHeader& header, const char* tooLarge) {
    header.maxValue = ReadNumber();
    if (header.maxValue > MaxMaxValue) {
        Log(tooLarge, header.maxValue, MaxMaxValue);
        return false;
    }
    if (header.maxValue == 0) Log("maxval of input image is zero.");
    return header.maxValue != 0;
}

bool PnmReader::ReadHeader(PnmHeader& header) {
    if (m_data.size() < 2) {
        Log("Error reading magic number from Netpbm image stream.  Most often, this means your input file is "
            "empty.");
        return false;
    }
    header.kind = m_data[0] == 'P' ? m_data[1] - '0' : 0;
    m_data = m_data.subspan(2);
    if (header.kind < 1 || header.kind > 7) {
        Log("bad magic number - not a ppm, pgm, or pbm file");
        return false;
    }
    if (header.kind == 7) {
        if (!ReadPam(header)) return false;
    } else {
        header.width = ReadNumber();
        header.height = ReadNumber();
        header.maxValue = 1;
        const bool isGrey = header.kind == 2 || header.kind == 5;
        const bool isBitmap = header.kind == 1 || header.kind == 4;
        const char* tooLarge =
            isGrey ? "maxval of input image (%u) is too large.  The maximum allowed by PGM is %u."
                   : "maxval of input image (%u) is too large.  The maximum allowed by the PPM is %u.";
        if (!isBitmap && !ReadMaxValue(header, tooLarge)) return false;
    }
    if (header.width >= MaxSide) Log("image width (%u) too large to be processed", header.width);
    if (header.height >= MaxSide) Log("image height (%u) too large to be processed", header.height);
    return header.width < MaxSide && header.height < MaxSide;
}
