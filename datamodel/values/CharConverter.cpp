#include "datamodel/values/CharConverter.h"

#include <iconv.h>

#include <algorithm>
#include <cerrno>
#include <iterator>

namespace BrelmontDental::DataModule {

namespace {

constexpr const char* encodingNames[] = {
    "ASCII",      "UTF-8",      "UTF-16",     "UTF-16LE",   "UTF-16BE",   "UTF-32",     "UTF-32LE",
    "UTF-32BE",   "CP932",      "CP1250",     "CP1251",     "CP1252",     "CP1253",     "CP1254",
    "ISO-IR-6",   "ISO-IR-100", "ISO-IR-101", "ISO-IR-109", "ISO-IR-110", "ISO-IR-126", "ISO-IR-127",
    "ISO-IR-138", "ISO-IR-144", "ISO-IR-148", "ISO-IR-166", "EUC-KR",     "GB18030",    "JIS_X0201",
    "ISO-IR-14",  "JIS_X0208",  "ISO-IR-159", "EUC-CN"};

constexpr const char* utf8Name = "UTF-8";
constexpr const char* eucJpName = "EUC-JP";
constexpr const char* wideName = "WCHAR_T";

unsigned char Byte(char c) { return static_cast<unsigned char>(c); }
bool IsHigh(char c) { return Byte(c) >= 0x80; }

// Converts up to the first sequence that is invalid, cut off or without a place in the target, appends the
// result and gives the number of input bytes that were taken.
std::size_t Iconv(std::string_view input, const char* from, const char* to, std::string& out) {
    const iconv_t converter = iconv_open(to, from);
    if (converter == reinterpret_cast<iconv_t>(-1)) return 0;
    char* next = const_cast<char*>(input.data());  // iconv does not write there
    std::size_t left = input.size();
    int error = E2BIG;
    while (left > 0 && error == E2BIG) {
        char buffer[1024];
        char* end = buffer;
        std::size_t room = sizeof buffer;
        error = iconv(converter, &next, &left, &end, &room) == static_cast<std::size_t>(-1) ? errno : 0;
        out.append(buffer, end);
    }
    iconv_close(converter);
    return input.size() - left;
}

// All characters of the ASCII range are the same bytes in these.
bool ContainsAscii(TextEncoding encoding) {
    switch (encoding) {
        case TextEncoding::Utf16:
        case TextEncoding::Utf16Le:
        case TextEncoding::Utf16Be:
        case TextEncoding::Utf32:
        case TextEncoding::Utf32Le:
        case TextEncoding::Utf32Be:
        case TextEncoding::JisX0201:
        case TextEncoding::IsoIr14:
        case TextEncoding::JisX0208:
        case TextEncoding::IsoIr159:
            return false;
        default:
            return true;
    }
}

bool IsAscii(TextEncoding encoding) {
    return encoding == TextEncoding::Ascii || encoding == TextEncoding::IsoIr6;
}

// The system's converter knows none of the Japanese sets by itself, but EUC-JP contains the two kanji sets:
// the first as two bytes with their high bits set, the second with one more byte before them.
constexpr char secondKanjiSet = '\x8F';

bool KanjiToUtf8(std::string_view bytes, bool second, std::string& out) {
    std::string eucJp;
    for (std::size_t i = 0; i < bytes.size(); ++i) {
        if (Byte(bytes[i]) <= ' ') {  // blanks and control characters stand between kanji as they are
            eucJp += bytes[i];
            continue;
        }
        if (i + 1 >= bytes.size() || IsHigh(bytes[i]) || IsHigh(bytes[i + 1]) || Byte(bytes[i + 1]) <= ' ')
            return false;
        if (second) eucJp += secondKanjiSet;
        eucJp += static_cast<char>(bytes[i] | 0x80);
        eucJp += static_cast<char>(bytes[++i] | 0x80);
    }
    return Iconv(eucJp, eucJpName, utf8Name, out) == eucJp.size();
}

// Length of the UTF-8 character that begins at a position of a valid text.
std::size_t CharacterLength(std::string_view utf8, std::size_t position) {
    const unsigned char lead = Byte(utf8[position]);
    return lead < 0xC0 ? 1 : lead < 0xE0 ? 2 : lead < 0xF0 ? 3 : 4;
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

bool JisRomanToUtf8(std::string_view bytes, bool katakana, std::string& out) {
    for (const char c : bytes) {
        if (c == '\\') {
            out += yen;
        } else if (c == '~') {
            out += overline;
        } else if (!IsHigh(c)) {
            out += c;
        } else if (katakana && Byte(c) >= firstKatakanaByte && Byte(c) <= lastKatakanaByte) {
            const unsigned code = firstKatakana + Byte(c) - firstKatakanaByte;
            out += {'\xEF', static_cast<char>(0x80 | ((code >> 6) & 0x3F)),
                    static_cast<char>(0x80 | (code & 0x3F))};
        } else {
            return false;
        }
    }
    return true;
}

std::size_t EncodeJisRoman(std::string_view utf8, bool katakana, std::string& out) {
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
            if (!katakana || character.size() != 3 || character[0] != '\xEF') break;
            const unsigned code = 0xF000 | (Byte(character[1]) & 0x3Fu) << 6 | (Byte(character[2]) & 0x3Fu);
            if (code < firstKatakana || code - firstKatakana > lastKatakanaByte - firstKatakanaByte) break;
            out += static_cast<char>(code - firstKatakana + firstKatakanaByte);
        }
        taken += character.size();
    }
    return taken;
}

bool ToUtf8(std::string_view bytes, TextEncoding from, std::string& out) {
    if (ContainsAscii(from) && IsValidAscii(bytes)) {
        out = bytes;
        return true;
    }
    switch (from) {
        case TextEncoding::Ascii:
        case TextEncoding::IsoIr6:
            return false;
        case TextEncoding::Utf8:
            out = bytes;
            return IsValidUtf8(bytes);
        case TextEncoding::JisX0201:
        case TextEncoding::IsoIr14:
            return JisRomanToUtf8(bytes, from == TextEncoding::JisX0201, out);
        case TextEncoding::JisX0208:
        case TextEncoding::IsoIr159:
            return KanjiToUtf8(bytes, from == TextEncoding::IsoIr159, out);
        default:
            return Iconv(bytes, GetEncodingName(from), utf8Name, out) == bytes.size();
    }
}

const char* NameOf(CodePage codePage) { return codePage == CodePage::Utf8 ? utf8Name : "CP1252"; }

}  // namespace

const char* GetEncodingName(TextEncoding encoding) {
    const auto index = static_cast<std::size_t>(encoding);
    return index < std::size(encodingNames) ? encodingNames[index] : encodingNames[0];
}

bool ConvertText(std::string_view input, TextEncoding from, TextEncoding to, std::string& out) {
    out.clear();
    std::string utf8;
    if (ToUtf8(input, from, utf8) && EncodeWhatFits(utf8, to, out) == utf8.size()) return true;
    out.clear();
    return false;
}

std::size_t EncodeWhatFits(std::string_view utf8, TextEncoding to, std::string& out) {
    if (to == TextEncoding::Utf8 || IsAscii(to) || (ContainsAscii(to) && IsValidAscii(utf8))) {
        const auto end = IsAscii(to) ? std::find_if(utf8.begin(), utf8.end(), IsHigh) : utf8.end();
        out.append(utf8.begin(), end);
        return static_cast<std::size_t>(end - utf8.begin());
    }
    switch (to) {
        case TextEncoding::JisX0201:
        case TextEncoding::IsoIr14:
            return EncodeJisRoman(utf8, to == TextEncoding::JisX0201, out);
        case TextEncoding::JisX0208:
        case TextEncoding::IsoIr159:
            return EncodeKanji(utf8, to == TextEncoding::IsoIr159, out);
        default:
            return Iconv(utf8, utf8Name, GetEncodingName(to), out);
    }
}

bool IsValidAscii(std::string_view text) { return std::none_of(text.begin(), text.end(), IsHigh); }

bool IsValidUtf8(std::string_view text) {
    for (std::size_t i = 0; i < text.size();) {
        if (!IsHigh(text[i])) {
            ++i;
            continue;
        }
        const unsigned char lead = Byte(text[i]);
        const std::size_t length = CharacterLength(text, i);
        if (lead < 0xC2 || lead > 0xF4 || length > text.size() - i) return false;
        if (!std::all_of(&text[i] + 1, &text[i] + length, [](char c) { return (Byte(c) & 0xC0) == 0x80; }))
            return false;
        // Too long for their character, half of a surrogate pair, or beyond the last character.
        const unsigned char second = Byte(text[i + 1]);
        if ((lead == 0xE0 && second < 0xA0) || (lead == 0xED && second >= 0xA0) ||
            (lead == 0xF0 && second < 0x90) || (lead == 0xF4 && second >= 0x90))
            return false;
        i += length;
    }
    return true;
}

bool ToWide(std::string_view text, CodePage codePage, std::wstring& out) {
    out.clear();
    if (codePage == CodePage::Utf8 && !IsValidUtf8(text)) return false;
    std::string bytes;
    if (Iconv(text, NameOf(codePage), wideName, bytes) != text.size()) return false;
    out.resize(bytes.size() / sizeof(wchar_t));
    std::copy(bytes.begin(), bytes.end(), reinterpret_cast<char*>(out.data()));
    return true;
}

bool WideToNarrow(std::wstring_view text, CodePage codePage, std::string& out) {
    out.clear();
    const std::string_view bytes(reinterpret_cast<const char*>(text.data()), text.size() * sizeof(wchar_t));
    if (Iconv(bytes, wideName, NameOf(codePage), out) == bytes.size()) return true;
    out.clear();
    return false;
}

bool ConvertCodePage(std::string_view text, CodePage from, std::string& out, CodePage to,
                     bool copyUnchanged) {
    if (copyUnchanged) {
        out = text;
        return true;
    }
    std::wstring wide;
    out.clear();
    return ToWide(text, from, wide) && WideToNarrow(wide, to, out);
}

std::wstring Utf8ToWide(std::string_view text) {
    std::wstring wide;
    ToWide(text, CodePage::Utf8, wide);
    return wide;
}

}  // namespace BrelmontDental::DataModule
