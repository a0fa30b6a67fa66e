#include "datamodel/values/CodedText.h"

#include <algorithm>
#include <optional>

#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule {

namespace {

constexpr char escape = '\x1B';

// An escape sequence puts a set into one half of the byte range: the left one (G0) below 128 or the right
// one (G1) above.
struct Designation {
    std::string_view sequence;
    TextEncoding encoding;
    bool isRight;
};

constexpr Designation designations[] = {
    {"\x1B(B", TextEncoding::Ascii, false},    {"\x1B(J", TextEncoding::JisX0201, false},
    {"\x1B)I", TextEncoding::JisX0201, true},  {"\x1B-A", TextEncoding::IsoIr100, true},
    {"\x1B-B", TextEncoding::IsoIr101, true},  {"\x1B-C", TextEncoding::IsoIr109, true},
    {"\x1B-D", TextEncoding::IsoIr110, true},  {"\x1B-F", TextEncoding::IsoIr126, true},
    {"\x1B-G", TextEncoding::IsoIr127, true},  {"\x1B-H", TextEncoding::IsoIr138, true},
    {"\x1B-L", TextEncoding::IsoIr144, true},  {"\x1B-M", TextEncoding::IsoIr148, true},
    {"\x1B-T", TextEncoding::IsoIr166, true},  {"\x1B-b", TextEncoding::IsoIr203, true},
    {"\x1B$B", TextEncoding::JisX0208, false}, {"\x1B$(D", TextEncoding::JisX0212, false},
    {"\x1B$)C", TextEncoding::EucKr, true},    {"\x1B$)A", TextEncoding::EucCn, true},
};

const Designation* FindDesignation(std::string_view bytes) {
    if (bytes.empty() || bytes.front() != escape) return nullptr;
    const auto found = std::find_if(std::begin(designations), std::end(designations),
                                    [bytes](const Designation& d) { return bytes.starts_with(d.sequence); });
    return found != std::end(designations) ? found : nullptr;
}

std::string_view SequenceFor(TextEncoding encoding, bool isRight) {
    for (const Designation& designation : designations)
        if (designation.encoding == encoding && designation.isRight == isRight) return designation.sequence;
    return {};
}

bool IsHigh(char c) { return static_cast<unsigned char>(c) >= 0x80; }
bool IsGraphic(char c) { return c > ' ' && c < '\x7F'; }
bool IsKanji(TextEncoding encoding) {
    return encoding == TextEncoding::JisX0208 || encoding == TextEncoding::JisX0212;
}
// Japanese writers often use the encoding of Windows where they declare katakana. The first bytes of its
// kanji are no katakana.
bool IsShiftJisLead(char c) {
    const auto byte = static_cast<unsigned char>(c);
    return (byte >= 0x81 && byte <= 0x9F) || (byte >= 0xE0 && byte <= 0xFC);
}
// Text returns to its first set at these.
bool EndsLine(char c) { return c == '\r' || c == '\n' || c == '\f' || c == '\t'; }

struct Halves {
    TextEncoding left = TextEncoding::Ascii;
    std::optional<TextEncoding> right;

    bool operator==(const Halves&) const = default;
};

// What a set has in its halves when it is used with escape sequences.
Halves HalvesOf(int set) {
    const int extended = CharSet::ToCodeExtensionForm(set);
    Halves halves{CharSet::G0Encoding(extended), {}};
    if (const TextEncoding right = CharSet::G1Encoding(extended); right != TextEncoding::Ascii)
        halves.right = right;
    return halves;
}

using CharSetValue = CodedStringDataType<CharSet::Enum>;

// Sets that are read but never written.
struct UnlistedSet {
    std::string_view term;
    TextEncoding encoding;
};
constexpr UnlistedSet unlistedSets[] = {
    {"GBK", TextEncoding::Gb18030},          {"ISO 2022 GBK", TextEncoding::Gb18030},
    {"ISO 2022 IR 58", TextEncoding::EucCn}, {"ISO 2022 58", TextEncoding::EucCn},
    {"ISO_IR 203", TextEncoding::IsoIr203},  {"ISO 2022 IR 203", TextEncoding::IsoIr203},
};

Halves HalvesOf(const CharSetValue& set) {
    if (set.GetValue() != CharSet::Unknown) return HalvesOf(set.GetValue());
    const std::string term = ToUpper(Trim(set.GetRawText()));
    for (const UnlistedSet& unlisted : unlistedSets)
        if (unlisted.term == term) return {TextEncoding::Ascii, unlisted.encoding};
    return {};
}

// What is in force before the first escape sequence. Kanji never are.
Halves InitialHalves(const MultiCharSetDataType& sets) {
    Halves halves = HalvesOf(sets.GetAt(0));
    if (IsKanji(halves.left)) halves.left = TextEncoding::Ascii;
    return halves;
}

// The encoding of texts in which no escape sequence can occur, because characters have several bytes.
std::optional<TextEncoding> GetMultiByteEncoding(const MultiCharSetDataType& sets) {
    const int first = sets.GetAt(0).GetValue();
    if (first == CharSet::Utf8 || first == CharSet::Gb18030) return CharSet::G0Encoding(first);
    // GB18030 contains the older GBK.
    if (HalvesOf(sets.GetAt(0)).right == TextEncoding::Gb18030) return TextEncoding::Gb18030;
    return {};
}

// True when a byte that looks like ASCII may be something else.
bool MayHideAscii(const MultiCharSetDataType& sets, std::string_view bytes) {
    if (const auto encoding = GetMultiByteEncoding(sets)) return encoding == TextEncoding::Gb18030;
    return bytes.find(escape) != std::string_view::npos || InitialHalves(sets).left != TextEncoding::Ascii;
}

std::size_t Gb18030Length(std::string_view bytes) {
    const auto isBetween = [bytes](std::size_t position, unsigned char first, unsigned char last) {
        const auto byte = static_cast<unsigned char>(bytes[position]);
        return byte >= first && byte <= last;
    };
    if (bytes.size() < 2 || !isBetween(0, 0x81, 0xFE)) return 1;
    if (isBetween(1, 0x30, 0x39)) return std::min<std::size_t>(4, bytes.size());
    return isBetween(1, 0x40, 0xFE) ? 2 : 1;
}

// Walks through the characters of a text and keeps track of the sets that its escape sequences select.
class CodedReader {
  public:
    CodedReader(const MultiCharSetDataType& sets, std::string_view bytes)
        : m_initial(InitialHalves(sets)),
          m_halves(m_initial),
          m_isGb18030(GetMultiByteEncoding(sets) == TextEncoding::Gb18030),
          m_rest(bytes) {}

    // Moves to the next character or escape sequence.
    bool Next() {
        m_rest.remove_prefix(m_unit.size());
        if (m_rest.empty()) return false;
        m_designation = m_isGb18030 ? nullptr : FindDesignation(m_rest);
        if (m_designation) {
            if (m_designation->isRight)
                m_halves.right = m_designation->encoding;
            else
                m_halves.left = m_designation->encoding;
        } else if (EndsLine(m_rest.front())) {
            Restart();
        }
        m_unit = m_rest.substr(0, m_designation ? m_designation->sequence.size() : GetCharacterLength());
        return true;
    }

    // Goes back to the first set. A right half that it does not fill is kept, because many writers select
    // it only once.
    void Restart() {
        m_halves.left = m_initial.left;
        if (m_initial.right) m_halves.right = m_initial.right;
    }

    const Designation* GetDesignation() const { return m_designation; }
    std::string_view GetBytes() const { return m_unit; }
    const Halves& GetHalves() const { return m_halves; }
    const Halves& GetInitialHalves() const { return m_initial; }

  private:
    std::size_t GetCharacterLength() const {
        if (m_isGb18030) return Gb18030Length(m_rest);
        if (m_rest.size() < 2) return 1;
        const bool isPair = IsKanji(m_halves.left)
                                ? IsGraphic(m_rest[0]) && IsGraphic(m_rest[1])
                                : m_halves.left == TextEncoding::JisX0201 && IsShiftJisLead(m_rest[0]);
        return isPair ? 2 : 1;
    }

    const Halves m_initial;
    Halves m_halves;
    const bool m_isGb18030;
    const Designation* m_designation = nullptr;
    std::string_view m_unit;
    std::string_view m_rest;
};

// Windows has larger encodings that contain these, and writers use them.
TextEncoding Widen(TextEncoding encoding) {
    if (encoding == TextEncoding::IsoIr100) return TextEncoding::Cp1252;
    if (encoding == TextEncoding::IsoIr148) return TextEncoding::Cp1254;
    if (encoding == TextEncoding::EucKr) return TextEncoding::Cp949;
    return encoding == TextEncoding::EucCn ? TextEncoding::Gb18030 : encoding;
}

// The encoding to try for bytes that are no text in the one that the file declares.
TextEncoding GuessEncoding(TextEncoding declared, const MultiCharSetDataType& sets) {
    if (declared == TextEncoding::JisX0201) return TextEncoding::Cp932;
    if (declared != TextEncoding::Ascii) return declared;
    // The escape sequence that selects a right half may be missing.
    for (const auto& [position, set] : sets)
        if (const auto right = HalvesOf(set).right) return Widen(*right);
    return declared;
}

bool HasTwoByteCharacters(TextEncoding encoding) {
    return encoding == TextEncoding::Cp932 || encoding == TextEncoding::Cp949 ||
           encoding == TextEncoding::Gb18030;
}

void AppendDecoded(const MultiCharSetDataType& sets, std::string_view bytes, TextEncoding declared,
                   std::string& utf8) {
    bytes.remove_prefix(DecodeWhatFits(bytes, Widen(declared), utf8));
    if (bytes.empty()) return;
    const TextEncoding guess = GuessEncoding(declared, sets);
    std::string guessed;
    const std::size_t taken = DecodeWhatFits(bytes, guess, guessed);
    // Hardly any text is valid UTF-8 by chance, unless its characters have two bytes as well.
    if (!IsValidUtf8(bytes) || (HasTwoByteCharacters(guess) && taken == bytes.size())) {
        utf8 += guessed;
        bytes.remove_prefix(taken);
    }
    utf8 += DecodeUndeclaredText(bytes);
}

// The encoding to write with where no escape sequences are needed.
std::optional<TextEncoding> GetSingleEncoding(const MultiCharSetDataType& sets) {
    const int first = sets.GetAt(0).GetValue();
    if (first == CharSet::Utf8 || first == CharSet::Gb18030) return CharSet::G0Encoding(first);
    if (sets.GetCount() > 1 || CharSet::UsesCodeExtensions(first)) return {};
    return CharSet::G0Encoding(first);
}

// Writes text in several sets, with escape sequences between them.
class CodedWriter {
  public:
    CodedWriter(const MultiCharSetDataType& sets, std::string& out)
        : m_out(out), m_initial(InitialHalves(sets)) {
        for (const auto& [position, item] : sets)
            if (const int set = CharSet::ToCodeExtensionForm(item.GetValue()); set != CharSet::Unknown)
                m_sets.push_back(set);
        // Readers differ in what they take a Korean text for before its first escape sequence.
        if (m_initial.right == TextEncoding::EucKr) m_initial.right.reset();
        m_firstSet = CharSet::ToCodeExtensionForm(sets.GetAt(0).GetValue());
        if (m_firstSet == CharSet::Unknown || IsKanji(HalvesOf(m_firstSet).left)) {
            m_firstSet = CharSet::Iso2022Ir6;
            m_sets.insert(m_sets.begin(), m_firstSet);
        }
        Restart();
    }

    // False when characters had to be left out.
    bool Append(std::string_view utf8) {
        bool isWhole = true;
        while (!utf8.empty()) {
            if (EndsLine(utf8.front())) {
                EndLine();
                m_out += utf8.front();
                utf8.remove_prefix(1);
                continue;
            }
            const Piece piece = FindLongestPiece(utf8.substr(0, utf8.find_first_of("\r\n\f\t")));
            if (piece.taken > 0) {
                AppendPiece(piece);
                utf8.remove_prefix(piece.taken);
            } else {
                isWhole = false;
                do utf8.remove_prefix(1);
                while (!utf8.empty() && (utf8.front() & 0xC0) == 0x80);
            }
        }
        return isWhole;
    }

    // Returns to the first set.
    void EndLine() {
        if (m_set != m_firstSet || m_halves.left != m_initial.left)
            m_out += SequenceFor(m_initial.left, false);
        Restart();
    }

  private:
    struct Piece {
        std::size_t taken = 0;
        std::string bytes;
        int set = 0;
        bool isRight = false;
    };

    void Restart() {
        m_halves = m_initial;
        m_set = m_firstSet;
    }

    // The set that can write most of the text; the first one of those that can write the same.
    Piece FindLongestPiece(std::string_view utf8) const {
        Piece best;
        for (const int set : m_sets) {
            const Halves halves = HalvesOf(set);
            for (const bool isRight : {false, true}) {
                if (isRight && !halves.right) continue;
                Piece piece{0, {}, set, isRight};
                piece.taken = EncodeWhatFits(utf8, isRight ? *halves.right : halves.left, piece.bytes);
                if (piece.taken > best.taken) best = std::move(piece);
                if (best.taken == utf8.size()) return best;
            }
        }
        return best;
    }

    void AppendPiece(const Piece& piece) {
        const Halves halves = HalvesOf(piece.set);
        // Some readers take the last escape sequence for the set of all that follows, so that each change of
        // the set gets one, and the one for the right half comes last.
        const bool isOtherSet = piece.set != m_set;
        const bool usesLeft =
            !piece.isRight || std::any_of(piece.bytes.begin(), piece.bytes.end(), IsGraphic);
        if (usesLeft && (m_halves.left != halves.left || (isOtherSet && !piece.isRight)))
            Designate(halves.left, false);
        if (piece.isRight && (m_halves.right != halves.right || isOtherSet)) Designate(*halves.right, true);
        m_set = piece.set;
        m_out += piece.bytes;
    }

    void Designate(TextEncoding encoding, bool isRight) {
        m_out += SequenceFor(encoding, isRight);
        if (isRight)
            m_halves.right = encoding;
        else
            m_halves.left = encoding;
    }

    std::string& m_out;
    Halves m_initial;
    std::vector<int> m_sets;
    int m_firstSet;
    Halves m_halves;
    int m_set;
};

}  // namespace

bool AreCharSetsKnown(const MultiCharSetDataType& sets) {
    return std::all_of(sets.begin(), sets.end(), [](const auto& item) {
        const CharSetValue& set = item.second;
        return set.GetValue() != CharSet::Unknown || Trim(set.GetRawText()).empty() || HalvesOf(set).right;
    });
}

std::vector<std::string> SplitCodedText(const MultiCharSetDataType& sets, std::string_view bytes,
                                        char delimiter) {
    if (!MayHideAscii(sets, bytes)) return Split(bytes, delimiter);

    std::vector<std::string> pieces(1);
    CodedReader reader(sets, bytes);
    // Gives a piece the escape sequence at its end that some writers leave out.
    const auto finishPiece = [&] {
        if (IsKanji(reader.GetHalves().left))
            pieces.back() += SequenceFor(reader.GetInitialHalves().left, false);
    };
    bool selectsRight = false;  // the piece has its own escape sequence for the right half
    while (reader.Next()) {
        const std::string_view unit = reader.GetBytes();
        if (unit.size() == 1 && unit.front() == delimiter) {
            finishPiece();
            reader.Restart();
            pieces.emplace_back();
            selectsRight = false;
            continue;
        }
        const Halves& halves = reader.GetHalves();
        if (reader.GetDesignation()) {
            selectsRight = selectsRight || reader.GetDesignation()->isRight;
        } else if (IsHigh(unit.front()) && !selectsRight && halves.right != reader.GetInitialHalves().right) {
            pieces.back().insert(0, SequenceFor(*halves.right, true));
            selectsRight = true;
        }
        pieces.back() += unit;
    }
    finishPiece();
    return pieces;
}

std::string DecodeText(const MultiCharSetDataType& sets, std::string_view bytes) {
    if (IsValidAscii(bytes) && !MayHideAscii(sets, bytes)) return std::string(bytes);
    std::string utf8;
    if (const auto encoding = GetMultiByteEncoding(sets)) {
        AppendDecoded(sets, bytes, *encoding, utf8);
        return utf8;
    }
    Halves halves;
    std::string run;
    bool isHigh = false;
    const auto finishRun = [&] {
        AppendDecoded(sets, run, isHigh && halves.right ? *halves.right : halves.left, utf8);
        run.clear();
        isHigh = false;
    };
    for (CodedReader reader(sets, bytes); reader.Next();) {
        if (reader.GetDesignation()) continue;
        const std::string_view unit = reader.GetBytes();
        // An encoding of the right half has ASCII in its left one, but no kanji.
        const bool leavesKanji = IsKanji(halves.left) && IsHigh(unit.front()) != isHigh;
        if (halves != reader.GetHalves() || leavesKanji) finishRun();
        halves = reader.GetHalves();
        isHigh = isHigh || IsHigh(unit.front());
        run += unit;
    }
    finishRun();
    return utf8;
}

bool EncodeText(std::string_view utf8, const MultiCharSetDataType& sets, std::string& out) {
    out.clear();
    if (const auto single = GetSingleEncoding(sets)) {
        const bool isWhole = EncodeWhatFits(utf8, *single, out) == utf8.size();
        if (!isWhole) out.clear();
        return isWhole;
    }
    CodedWriter writer(sets, out);
    const bool isWhole = writer.Append(utf8);
    writer.EndLine();
    return isWhole;
}

}  // namespace BrelmontDental::DataModule
