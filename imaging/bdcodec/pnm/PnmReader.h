#pragma once

// The grammar of Netpbm headers and of plain files. Everything that is wrong is logged and read as some
// value, as Netpbm's library does it.

#include <cstdint>
#include <span>
#include <string_view>

struct PnmHeader {
    int kind = 0;  // the digit of the magic number, 1 to 6; a PAM image is a 5 or a 6
    std::uint32_t width = 0;
    std::uint32_t height = 0;
    std::uint32_t maxValue = 0;
};

class PnmReader {
  public:
    explicit PnmReader(std::span<const std::uint8_t> data) : m_data(data) {}

    bool ReadHeader(PnmHeader& header);
    // A bit or a number of a plain file; 0 for junk, and from the end of the data on.
    bool ReadBit();
    std::uint32_t ReadNumber();
    std::span<const std::uint8_t> GetRest() const { return m_data; }

  private:
    struct PamHeader;

    char ReadCharacter();
    char SkipWhiteSpace();
    std::string_view ReadLine();
    bool ReadMaxValue(PnmHeader& header, const char* tooLarge);
    bool ReadPam(PnmHeader& header);
    bool ReadPamLines(PamHeader& pam);

    std::span<const std::uint8_t> m_data;
};
