#include "datamodel/values/CharConverter.h"

#include <iconv.h>

#include <algorithm>
#include <cerrno>
#include <iterator>
#include <map>
#include <memory>
#include <utility>

namespace BrelmontDental::DataModule {

namespace {

// The names under which the system's converter knows the encodings. It lacks the Japanese sets.
constexpr const char* encodingNames[] = {
    "ASCII",      "UTF-8",      "CP932",      "CP949",      "CP1250",     "CP1251",     "CP1252",
    "CP1253",     "CP1254",     "ISO-IR-100", "ISO-IR-101", "ISO-IR-109", "ISO-IR-110", "ISO-IR-126",
    "ISO-IR-127", "ISO-IR-138", "ISO-IR-144", "ISO-IR-148", "ISO-IR-166", "ISO-IR-203", "EUC-KR",
    "EUC-CN",     "GB18030",    nullptr,      nullptr,      nullptr};
static_assert(std::size(encodingNames) == static_cast<std::size_t>(TextEncoding::JisX0212) + 1);

const char* NameOf(TextEncoding encoding) { return encodingNames[static_cast<std::size_t>(encoding)]; }

constexpr const char* utf8Name = "UTF-8";
constexpr const char* eucJpName = "EUC-JP";

unsigned char Byte(char c) { return static_cast<unsigned char>(c); }
bool IsHigh(char c) { return Byte(c) >= 0x80; }

const iconv_t noConverter = reinterpret_cast<iconv_t>(-1);

struct ConverterCloser {
    void operator()(void* converter) const {
        if (converter != noConverter) iconv_close(converter);
    }
};

// To open a converter the system may have to load a library, which takes a thousand times as long as a name.
// So each thread keeps those that it has used.
iconv_t GetConverter(const char* from, const char* to) {
    using Names = std::pair<std::string_view, std::string_view>;
    thread_local std::map<Names, std::unique_ptr<void, ConverterCloser>> converters;
    auto& converter = converters[{from, to}];
    if (!converter) converter.reset(iconv_open(to, from));
    return converter.get();
}

// Converts up to the first sequence that is invalid, cut off or without a place in the target, appends the
// result and gives the number of input bytes that were taken.
std::size_t Iconv(std::string_view input, const char* from, const char* to, std::string& out) {
    const iconv_t converter = GetConverter(from, to);
    if (converter == noConverter) return 0;
    iconv(converter, nullptr, nullptr, nullptr, nullptr);  // forgets what the last text left
    char* next = const_cast<char*>(input.data());          // iconv does not write there
    std::size_t left = input.size();
    int error = E2BIG;
    while (left > 0 && error == E2BIG) {
        char buffer[1024];
        char* end = buffer;
        std::size_t room = sizeof buffer;
        error = iconv(converter, &next, &left, &end, &room) == static_cast<std::size_t>(-1) ? errno : 0;
        out.append(buffer, end);
    }
    return input.size() - left;
}

// Length of the ASCII text with which a text begins.
std::size_t CountAscii(std::string_view text) {
    return static_cast<std::size_t>(std::find_if(text.begin(), text.end(), IsHigh) - text.begin());
}

// Length of the UTF-8 character that begins at a position of a valid text.
std::size_t CharacterLength(std::string_view utf8, std::size_t position) {
    const unsigned char lead = Byte(utf8[position]);
    return lead < 0xC0 ? 1 : lead < 0xE0 ? 2 : lead < 0xF0 ? 3 : 4;
}

// True when the text, which begins above ASCII, begins with a whole UTF-8 character.
bool BeginsWithCharacter(std::string_view text) {
    const unsigned char lead = Byte(text[0]);
    const std::size_t length = CharacterLength(text, 0);
    if (lead < 0xC2 || lead > 0xF4 || length > text.size()) return false;
    if (!std::all_of(&text[0] + 1, &text[0] + length, [](char c) { return (Byte(c) & 0xC0) == 0x80; }))
        return false;
    // Too long for their character, half of a surrogate pair, or beyond the last character.
    const unsigned char second = Byte(text[1]);
    return !((lead == 0xE0 && second < 0xA0) || (lead == 0xED && second >= 0xA0) ||
             (lead == 0xF0 && second < 0x90) || (lead == 0xF4 && second >= 0x90));
}

// Length of the valid UTF-8 with which a text begins.
std::size_t CountUtf8(std::string_view text) {
    std::size_t count = 0;
    while (count < text.size() && (!IsHigh(text[count]) || BeginsWithCharacter(text.substr(count))))
        count += CharacterLength(text, count);
    return count;
}

// EUC-JP contains the two kanji sets: the first as two bytes with their high bits set, the second with one
// more byte before them.
constexpr char secondKanjiSet = '\x8F';

std::size_t DecodeKanji(std::string_view bytes, bool second, std::string& utf8) {
    std::string eucJp;
    for (std::size_t i = 0; i < bytes.size(); ++i) {
        if (Byte(bytes[i]) <= ' ') {  // blanks and control characters stand between kanji as they are
            eucJp += bytes[i];
            continue;
        }
        if (i + 1 >= bytes.size() || IsHigh(bytes[i]) || IsHigh(bytes[i + 1]) || Byte(bytes[i + 1]) <= ' ')
            break;
        if (second) eucJp += secondKanjiSet;
        eucJp += static_cast<char>(bytes[i] | 0x80);
        eucJp += static_cast<char>(bytes[++i] | 0x80);
    }
    const std::size_t converted = Iconv(eucJp, eucJpName, utf8Name, utf8);
    const auto marks =
        std::count(eucJp.begin(), eucJp.begin() + static_cast<std::ptrdiff_t>(converted), secondKanjiSet);
    return converted - static_cast<std::size_t>(marks);
}

std::size_t EncodeKanji(std::string_view utf8, bool second, std::string& out) {
    std::string eucJp;
    Iconv(utf8, utf8Name, eucJpName, eucJp);
    std::size_t taken = 0;
    for (std::size_t i = 0; i < eucJp.size(); i += 2) {
        const bool isSecond = eucJp[i] == secondKanjiSet;
        if (Byte(eucJp[i]) < 0xA1 && !isSecond) break;  // ASCII, or katakana of half width
        if (isSecond != second) break;
        if (isSecond) ++i;
        out += static_cast<char>(eucJp[i] & 0x7F);
        out += static_cast<char>(eucJp[i + 1] & 0x7F);
        taken += CharacterLength(utf8, taken);
    }
    return taken;
}

// JIS X 0201: ASCII with a yen sign and an overline in two places, and katakana of half width.
constexpr std::string_view yen = "\xC2\xA5", overline = "\xE2\x80\xBE";
constexpr unsigned firstKatakana = 0xFF61, firstKatakanaByte = 0xA1, lastKatakanaByte = 0xDF;

std::size_t DecodeJisX0201(std::string_view bytes, std::string& utf8) {
    for (std::size_t i = 0; i < bytes.size(); ++i) {
        const char c = bytes[i];
        if (c == '\\') {
            utf8 += yen;
        } else if (c == '~') {
            utf8 += overline;
        } else if (!IsHigh(c)) {
            utf8 += c;
        } else if (Byte(c) >= firstKatakanaByte && Byte(c) <= lastKatakanaByte) {
            const unsigned code = firstKatakana + Byte(c) - firstKatakanaByte;
            utf8 += {'\xEF', static_cast<char>(0x80 | ((code >> 6) & 0x3F)),
                     static_cast<char>(0x80 | (code & 0x3F))};
        } else {
            return i;
        }
    }
    return bytes.size();
}

std::size_t EncodeJisX0201(std::string_view utf8, std::string& out) {
    std::size_t taken = 0;
    while (taken < utf8.size()) {
        const std::string_view character = utf8.substr(taken, CharacterLength(utf8, taken));
        if (character.size() == 1) {
            out += character;
        } else if (character == yen) {
            out += '\\';
        } else if (character == overline) {
            out += '~';
        } else {
            if (character.size() != 3 || character[0] != '\xEF') break;
            const unsigned code = 0xF000 | (Byte(character[1]) & 0x3Fu) << 6 | (Byte(character[2]) & 0x3Fu);
            if (code < firstKatakana || code - firstKatakana > lastKatakanaByte - firstKatakanaByte) break;
            out += static_cast<char>(code - firstKatakana + firstKatakanaByte);
        }
        taken += character.size();
    }
    return taken;
}

// Both directions of the encodings in which the characters of ASCII are the same bytes.
std::size_t ConvertWhatFits(std::string_view input, TextEncoding from, TextEncoding to, std::string& out) {
    const std::size_t ascii = CountAscii(input);
    out += input.substr(0, ascii);
    input.remove_prefix(ascii);
    if (input.empty() || from == TextEncoding::Ascii || to == TextEncoding::Ascii) return ascii;
    if (from != to) return ascii + Iconv(input, NameOf(from), NameOf(to), out);
    const std::size_t valid = CountUtf8(input);
    out += input.substr(0, valid);
    return ascii + valid;
}

}  // namespace

std::size_t DecodeWhatFits(std::string_view bytes, TextEncoding from, std::string& utf8) {
    switch (from) {
        case TextEncoding::JisX0201:
            return DecodeJisX0201(bytes, utf8);
        case TextEncoding::JisX0208:
        case TextEncoding::JisX0212:
            return DecodeKanji(bytes, from == TextEncoding::JisX0212, utf8);
        default:
            return ConvertWhatFits(bytes, from, TextEncoding::Utf8, utf8);
    }
}

std::size_t EncodeWhatFits(std::string_view utf8, TextEncoding to, std::string& out) {
    switch (to) {
        case TextEncoding::JisX0201:
            return EncodeJisX0201(utf8, out);
        case TextEncoding::JisX0208:
        case TextEncoding::JisX0212:
            return EncodeKanji(utf8, to == TextEncoding::JisX0212, out);
        default:
            return ConvertWhatFits(utf8, TextEncoding::Utf8, to, out);
    }
}

bool ConvertText(std::string_view input, TextEncoding from, TextEncoding to, std::string& out) {
    std::string utf8, converted;
    const bool isWhole = DecodeWhatFits(input, from, utf8) == input.size() &&
                         EncodeWhatFits(utf8, to, converted) == utf8.size();
    out = isWhole ? std::move(converted) : std::string();
    return isWhole;
}

std::string DecodeUndeclaredText(std::string_view bytes) {
    std::string text;
    if (IsValidUtf8(bytes)) return std::string(bytes);
    // A few bytes are no characters of the Windows page, but all are of Latin 1.
    const std::size_t taken = DecodeWhatFits(bytes, TextEncoding::Cp1252, text);
    DecodeWhatFits(bytes.substr(taken), TextEncoding::IsoIr100, text);
    return text;
}

bool IsValidAscii(std::string_view text) { return CountAscii(text) == text.size(); }

bool IsValidUtf8(std::string_view text) { return CountUtf8(text) == text.size(); }

}  // namespace BrelmontDental::DataModule
