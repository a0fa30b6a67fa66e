#pragma once

// A text of which only the free positions of a pattern can be filled, with its caret; MordalMaskedTextCtrl
// shows it. In the mask a run of # is a group of digits, a run of § a group of letters, and every other
// character a literal. Typing overwrites, and jumps over the literals.
//
//     MaskedText time(L"##:##:##", 8, MaskFill::Zeros);
//     time.SetValue(L"1234");  // 12:34:00

#include <cstddef>
#include <string>
#include <vector>

namespace Editor {

enum class MaskFill { Zeros = 0, Blanks = 1 };

enum class MaskKey { Backspace, Delete, End, Left, Right };

// The kind of a mask says which characters it takes and how it fills up numbers; the table is in the source.
inline constexpr int lastMaskKind = 11;

class MaskedText {
  public:
    MaskedText() = default;
    // A kind outside 0 to lastMaskKind takes no character.
    MaskedText(std::wstring mask, int kind, MaskFill fill);

    bool HasMask() const { return !m_mask.empty(); }
    // Free positions that are empty show as underscores.
    std::wstring GetDisplayText() const;

    std::size_t GetCaret() const { return m_caret; }
    void SetCaret(std::size_t position);
    // To the first free position.
    void MoveToStart() { MoveTo(0); }

    // False, and nothing changes, when the kind refuses the character at the caret.
    bool Type(wchar_t character);
    void Press(MaskKey key);

    // Types the text from the start; a kind with a sign gets a plus first. What the text does not reach
    // stays.
    void TypeFromStart(const std::wstring& text);
    // Fills up every group.
    void Finish();
    void SetValue(const std::wstring& text);

    // These two finish the groups. Empty positions are blanks in the value; the clean value leaves out what
    // the kind does not count, such as the literals.
    std::wstring GetValue();
    std::wstring GetCleanValue();

  private:
    struct TextPart {
        enum Type { Literal, NumberGroup, LetterGroup } type;
        std::wstring text;
    };
    // Past the end there is no part.
    struct Place {
        TextPart* part;
        std::size_t start;
    };

    Place FindPart(std::size_t position);
    bool IsLiteralAt(std::size_t position);
    wchar_t GetMaskAt(std::size_t position) const;
    bool Accepts(wchar_t character) const;
    bool Insert(std::size_t position, wchar_t character);
    void Erase(std::size_t position);
    void Finish(TextPart& part);
    void MoveTo(std::size_t position);
    void MoveBack(std::size_t position);
    void SkipLiterals() { MoveTo(m_caret); }
    void EraseGroup();
    void MoveByArrow(MaskKey key);

    std::wstring m_mask;
    int m_kind = 0;
    MaskFill m_fill = MaskFill::Zeros;
    std::vector<TextPart> m_parts;
    std::size_t m_caret = 0;
};

}  // namespace Editor
