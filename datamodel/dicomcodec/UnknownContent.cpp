#include "datamodel/dicomcodec/UnknownContent.h"

#include <algorithm>
#include <string>
#include <vector>

#include "datamodel/values/CodedText.h"
#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

// A text has more characters than this for each odd one.
constexpr int charactersPerOddOne = 8;

bool IsControl(unsigned char byte) {
    return byte == 0x7F || (byte < ' ' && std::string_view("\t\n\f\r\x1B").find(byte) == std::string::npos);
}

// Whether the bytes are numbers of that many bytes each whose highest bytes, without the sign, lie in a
// range.
bool AreNumbers(std::string_view bytes, std::size_t unit, int lowest, int highest) {
    if (bytes.size() % unit != 0) return false;
    for (std::size_t i = unit - 1; i < bytes.size(); i += unit)
        if ((bytes[i] & 0x7F) < lowest || (bytes[i] & 0x7F) > highest) return false;
    return true;
}

// One integer, words that are all of about one size, or real numbers of sizes that occur in practice.
bool MayBeNumbers(std::string_view bytes) {
    if (bytes.size() <= 4) return true;
    const int firstWord = bytes[1] & 0x7F;
    return AreNumbers(bytes, 2, firstWord - 1, firstWord + 1) || AreNumbers(bytes, 4, 0x35, 0x4E) ||
           AreNumbers(bytes, 8, 0x3E, 0x41);
}

using Characters = std::vector<std::string_view>;

Characters SplitCharacters(std::string_view utf8) {
    Characters characters;
    while (!utf8.empty()) {
        std::size_t length = 1;
        while (length < utf8.size() && (utf8[length] & 0xC0) == 0x80) ++length;
        characters.push_back(utf8.substr(0, length));
        utf8.remove_prefix(length);
    }
    return characters;
}

bool IsAmong(std::string_view character, std::string_view characters) {
    return characters.find(character) != std::string_view::npos;
}

// Texts hardly have these.
bool IsOdd(std::string_view character) {
    return character.size() > 1 && (character < "\u00A0" || IsAmong(character, "¢¤¦¨ª¬¯¶¸¹÷ÿƒˆ˜†‡‰‹›Ÿ"));
}

// Latin letters and signs beyond ASCII, which stand among ASCII in a text.
bool IsAccented(std::string_view character) { return character.size() > 1 && character < "\u0370"; }

bool HasAnyOf(const Characters& characters, std::string_view some) {
    return std::ranges::any_of(characters,
                               [some](std::string_view character) { return IsAmong(character, some); });
}

// Whether a few characters could be a word, a name or a measure such as 45°.
bool MayBeWord(const Characters& characters) {
    return !HasAnyOf(characters, "!\"#$%&()*+,:;<>?@[]_`{|}~\t\n\f\r\x1B¡¿«»‚„…‘’“”•–—™") &&
           (!HasAnyOf(characters, "0123456789") || HasAnyOf(characters, "°µ²³€£")) &&
           std::ranges::count_if(characters, IsAccented) <= 2;
}

// Several words, in which plain letters and blanks are well ahead of the bytes that a sentence has few of.
// Four bytes in five of random numbers are of that other kind. Even and odd places must each show the lead,
// since the high bytes of numbers of like size may all be letters.
bool IsSentence(std::string_view text) {
    constexpr int leastLead = 6;
    int leads[2] = {};
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (c == ' ' || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'))
            ++leads[i % 2];
        else if (!IsAmong(text.substr(i, 1), "0123456789.,-"))
            --leads[i % 2];
    }
    return std::min(leads[0], leads[1]) >= leastLead && IsAmong(" ", text);
}

}  // namespace

UnknownContent GuessContent(const MultiCharSetDataType& sets, std::string_view bytes) {
    const std::string text = TrimRight(bytes, std::string_view("\0 ", 2));
    const bool isSmallNumber = text.size() <= 2 && bytes.ends_with('\0');
    // Documents in UTF-8 or with a declaration do not go by the sets of the file.
    const bool hasOwnEncoding = (!IsValidAscii(text) && IsValidUtf8(text)) || text.starts_with("<?xml");
    if (isSmallNumber || hasOwnEncoding || std::ranges::any_of(text, IsControl)) return UnknownContent::Other;

    const std::string utf8 = DecodeText(sets, text);
    const Characters characters = SplitCharacters(utf8);
    // That byte fills negative numbers, and no script needs it often.
    const auto odd = std::max(std::ranges::count_if(characters, IsOdd), std::ranges::count(text, '\xFF'));
    if (odd * charactersPerOddOne >= std::ssize(characters)) return UnknownContent::Other;
    if (IsSentence(text)) return UnknownContent::Text;

    const bool isOneNumber = bytes.size() <= 8 && MayBeNumbers(bytes) && characters.size() == text.size() &&
                             !MayBeWord(characters);
    // Without declared sets such bytes are no lawful text, and the new declaration takes nothing from them.
    return isOneNumber || sets.IsEqual(MultiCharSetDataType()) ? UnknownContent::Other
                                                               : UnknownContent::Doubtful;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
