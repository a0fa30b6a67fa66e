#pragma once

// The options of the external processing of intra-oral plates, packed into one word:
//
//     bits 0-3     LUT mode: 0 PERIO, 1 ENDO, 2 DEJ
//     bits 4-12    three bits for each mode, in that order: its value, 0 or 1
//     bit 13       enhancement on
//     bits 14-15   enhancement level: 0 none, 1 to 3
//
// A word with any higher bit is not usable.

#include <string>

// Works on a copy of the word. Every operation is false, and changes nothing, when the word is not usable.
class TaviskExtensionDecoderForSP4 {
  public:
    explicit TaviskExtensionDecoderForSP4(int word) : m_word(word) {}

    bool IsUsable() const { return m_word >= 0 && m_word <= 0xFFFF; }
    int GetWord() const { return m_word; }

    bool GetLutMode(int& mode) const;
    bool SetLutMode(int mode);  // 0 to 3
    bool GetEnhance(bool& on) const;
    bool SetEnhance(bool on);  // only with an enhancement level
    bool GetEnhancementLevel(int& level) const;
    // 2 while the enhancement is on. False, and -1, for a field that holds neither 0 nor 1.
    bool GetModeValue(int mode, int& value) const;

  private:
    int m_word;
};

// The word for a device of a supported version, and the one for all others. Always true.
bool GetTaviskDefaultWord(int& word);
bool GetTaviskDecoderVersion(int& word);

// From a steps document or the path of one. False, with the word left alone, when its LUT step names none of
// the three jobs.
bool ParseTaviskSettingsWord(const std::string& source, int& word);

// The word has an enhancement level.
bool IsTaviskSettingsWordUsable(int word);
bool IsTaviskSettingsTextUsable(const std::string& source);

// At least 1.0.4.0, which is more than 1.0.4. Commas count as points, blanks not at all.
bool IsTaviskVersionSupported(const std::string& version);
