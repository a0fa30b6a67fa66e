#include "apps/editor/MaskedText.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace Editor {
namespace {

constexpr wchar_t digitPosition = L'#';
constexpr wchar_t letterPosition = L'\u00a7';
constexpr wchar_t shownPlaceholder = L'_';
constexpr wchar_t lastCharacter = 254;

enum Characters : unsigned {
    Letters = 1 << 0,
    Digits = 1 << 1,
    Blank = 1 << 2,
    Signs = 1 << 3,
    Accented = 1 << 4,   // from 192
    Extended = 1 << 5,   // from 128
    Printable = 1 << 6,  // from 32
};

enum class Filling {
    None,
    Left,
    LeftWithZeros,
    Decimal,  // the first two parts on the left, the third on the right
};

enum class Clean { Letters, Digits, AllButBlanks, DigitsWithBlanks };

struct KindRules {
    unsigned anywhere = 0;
    unsigned atLetters = 0;
    unsigned atDigits = 0;  // only a kind that takes something here stores into groups of digits
    bool upperCase = false;
    Filling filling = Filling::None;
    Clean clean = Clean::Letters;
};

constexpr KindRules kinds[lastMaskKind + 1] = {
    {.anywhere = Letters | Digits | Blank | Accented},
    {.atLetters = Letters | Accented, .upperCase = true},
    {.anywhere = Printable},
    {.atLetters = Letters | Extended | Blank, .upperCase = true},
    {.atLetters = Letters | Blank},
    {.anywhere = Printable, .upperCase = true},
    {.atLetters = Signs, .atDigits = Digits, .filling = Filling::Left, .clean = Clean::Digits},
    {.atLetters = Letters | Accented | Blank},
    {.atDigits = Digits, .filling = Filling::Left, .clean = Clean::Digits},
    {.atDigits = Digits, .filling = Filling::Decimal, .clean = Clean::AllButBlanks},
    {.atLetters = Signs, .atDigits = Digits, .filling = Filling::Decimal, .clean = Clean::AllButBlanks},
    {.atDigits = Digits, .filling = Filling::LeftWithZeros, .clean = Clean::DigitsWithBlanks},
};

KindRules GetRules(int kind) { return kind >= 0 && kind <= lastMaskKind ? kinds[kind] : KindRules(); }

unsigned Classify(wchar_t c) {
    unsigned classes = 0;
    if ((c >= L'A' && c <= L'Z') || (c >= L'a' && c <= L'z')) classes |= Letters;
    if (c >= L'0' && c <= L'9') classes |= Digits;
    if (c == L' ') classes |= Blank;
    if (c == L'+' || c == L'-') classes |= Signs;
    if (c >= 192) classes |= Accented;
    if (c >= 128) classes |= Extended;
    if (c >= 32) classes |= Printable;
    return classes;
}

bool IsPlaceholder(wchar_t c) { return c == digitPosition || c == letterPosition; }

wchar_t ToUpperCase(wchar_t c) { return (c >= L'a' && c <= L'z') || c >= 224 ? c - 32 : c; }

}  // namespace

MaskedText::MaskedText(std::wstring mask, int kind, MaskFill fill)
    : m_mask(std::move(mask)), m_kind(kind), m_fill(fill) {
    for (const wchar_t c : m_mask) {
        const TextPart::Type type = c == digitPosition    ? TextPart::NumberGroup
                                    : c == letterPosition ? TextPart::LetterGroup
                                                          : TextPart::Literal;
        if (type == TextPart::Literal || m_parts.empty() || m_parts.back().type != type)
            m_parts.push_back({type, {}});
        m_parts.back().text += c;
    }
}

std::wstring MaskedText::GetDisplayText() const {
    std::wstring text;
    for (const TextPart& part : m_parts) text += part.text;
    std::replace_if(text.begin(), text.end(), IsPlaceholder, shownPlaceholder);
    return text;
}

void MaskedText::SetCaret(std::size_t position) { m_caret = std::min(position, GetDisplayText().size()); }

bool MaskedText::Type(wchar_t character) {
    if (!Accepts(character)) return false;
    SkipLiterals();
    MoveTo(m_caret + (Insert(m_caret, character) ? 1 : 0));
    return true;
}

void MaskedText::Press(MaskKey key) {
    switch (key) {
        case MaskKey::Backspace:
            if (m_caret > 0) --m_caret;
            Erase(m_caret);
            break;
        case MaskKey::Delete:
            EraseGroup();
            break;
        case MaskKey::End:
            if (const Place place = FindPart(m_caret); place.part) {
                Finish(*place.part);
                MoveTo(place.start + place.part->text.size());
            }
            break;
        case MaskKey::Left:
        case MaskKey::Right:
            MoveByArrow(key);
            break;
    }
}

void MaskedText::TypeFromStart(const std::wstring& text) {
    MoveBack(0);
    if (GetRules(m_kind).atLetters & Signs) Insert(m_caret, L'+');
    for (const wchar_t character : text) Type(character);
}

void MaskedText::Finish() {
    for (TextPart& part : m_parts) Finish(part);
    SetCaret(m_caret);
}

void MaskedText::SetValue(const std::wstring& text) {
    TypeFromStart(text);
    Finish();
}

std::wstring MaskedText::GetValue() {
    Finish();
    std::wstring text = GetDisplayText();
    std::replace(text.begin(), text.end(), shownPlaceholder, L' ');
    return text;
}

std::wstring MaskedText::GetCleanValue() {
    const Clean rule = GetRules(m_kind).clean;
    const wchar_t counted = rule == Clean::Letters ? letterPosition : digitPosition;
    const std::wstring value = GetValue();
    std::wstring clean;
    for (std::size_t i = 0; i < value.size(); ++i) {
        if (value[i] == L' ' && rule != Clean::DigitsWithBlanks) continue;
        if (rule == Clean::AllButBlanks || GetMaskAt(i) == counted) clean += value[i];
    }
    clean.erase(clean.find_last_not_of(L' ') + 1);
    return clean;
}

MaskedText::Place MaskedText::FindPart(std::size_t position) {
    std::size_t start = 0;
    for (TextPart& part : m_parts) {
        if (position < start + part.text.size()) return {&part, start};
        start += part.text.size();
    }
    return {nullptr, start};
}

bool MaskedText::IsLiteralAt(std::size_t position) {
    const TextPart* const part = FindPart(position).part;
    return part && part->type == TextPart::Literal;
}

wchar_t MaskedText::GetMaskAt(std::size_t position) const {
    return position < m_mask.size() ? m_mask[position] : L'\0';
}

bool MaskedText::Accepts(wchar_t character) const {
    if (character > lastCharacter || character == shownPlaceholder || IsPlaceholder(character)) return false;
    if (character == L' ' && m_caret == 0) return false;
    const KindRules rules = GetRules(m_kind);
    const wchar_t position = GetMaskAt(m_caret);
    const unsigned accepted = rules.anywhere | (position == letterPosition ? rules.atLetters : 0) |
                              (position == digitPosition ? rules.atDigits : 0);
    return (Classify(character) & accepted) != 0;
}

bool MaskedText::Insert(std::size_t position, wchar_t character) {
    const KindRules rules = GetRules(m_kind);
    const auto [part, start] = FindPart(position);
    if (!part || part->type == TextPart::Literal) return false;
    if (part->type == TextPart::NumberGroup && rules.atDigits == 0) return false;
    part->text[position - start] = rules.upperCase ? ToUpperCase(character) : character;
    return true;
}

// The mask is not asked what stands there: a group of digits that was not filled up is shorter than its run.
void MaskedText::Erase(std::size_t position) {
    if (const TextPart* const part = FindPart(position).part)
        Insert(position, part->type == TextPart::NumberGroup ? digitPosition : letterPosition);
}

void MaskedText::Finish(TextPart& part) {
    if (part.type != TextPart::NumberGroup) return;
    const std::size_t width = part.text.size();
    std::erase_if(part.text, [](wchar_t c) { return c == digitPosition || c == shownPlaceholder; });

    const Filling filling = GetRules(m_kind).filling;
    const auto index = std::distance(m_parts.data(), &part);
    if (filling == Filling::None || (filling == Filling::Decimal && index > 2)) return;
    const bool isFraction = filling == Filling::Decimal && index == 2;
    const bool zeros = m_fill == MaskFill::Zeros || filling == Filling::LeftWithZeros || isFraction;
    const std::wstring fill(width - part.text.size(), zeros ? L'0' : shownPlaceholder);
    part.text = isFraction ? part.text + fill : fill + part.text;
}

// To the position, or to the next free one behind it.
void MaskedText::MoveTo(std::size_t position) {
    while (IsLiteralAt(position)) ++position;
    SetCaret(position);
}

// Going back leads all the way to the start, unless the text begins with a literal.
void MaskedText::MoveBack(std::size_t position) { MoveTo(IsLiteralAt(0) ? position : 0); }

void MaskedText::EraseGroup() {
    SkipLiterals();
    const auto [part, start] = FindPart(m_caret);
    if (!part) return;
    for (std::size_t i = 0; i < part->text.size(); ++i) Erase(start + i);
    MoveTo(start);
}

void MaskedText::MoveByArrow(MaskKey key) {
    std::wstring clean = GetCleanValue();
    clean.erase(0, clean.find_first_not_of(L' '));
    if (clean.empty())
        MoveToStart();
    else if (key == MaskKey::Left && m_caret > 0)
        MoveBack(m_caret - 1);
    else if (key == MaskKey::Right && m_caret < clean.size())
        MoveTo(m_caret + 1);
}

}  // namespace Editor
