#pragma once

// Finds the picture in a DICOM file: its attributes and where its pixels and those of its icon lie. It knows
// nothing of what else the file says, and so works below the data model.

#include <cstdint>
#include <string>
#include <vector>

#include "platform/FileIo.h"

struct DicomImageDescription {
    int columns = 0;
    int rows = 0;
    int samplesPerPixel = 0;
    int bitsAllocated = 0;
    int bitsStored = 0;
    int highBit = 0;
    int pixelRepresentation = 0;
    int planarConfiguration = 0;
    std::string photometricInterpretation;

    // Pixel Data in the file; of compressed pixels, the items.
    std::uint64_t pixelOffset = 0;
    std::uint64_t pixelBytes = 0;
    bool isEncapsulated = false;
    bool isWordData = false;  // big-endian files have the bytes of these exchanged, for 8-bit samples too

    bool HasFormat() const {
        return columns != 0 && rows != 0 && samplesPerPixel != 0 && bitsAllocated != 0 && bitsStored != 0;
    }
    bool IsComplete() const { return HasFormat() && pixelBytes != 0; }
};

class DicomImageParser {
  public:
    std::string transferSyntax;
    DicomImageDescription image;
    DicomImageDescription icon;

    // Reads as far as the file can be understood; false when it is no DICOM file or has neither image nor
    // icon.
    bool Open(const std::string& path);
    bool IsBigEndian() const { return m_isBigEndian; }

    // The first frame: its samples, or its compressed stream without the items around it.
    bool ReadPixels(const DicomImageDescription& description, std::vector<std::uint8_t>& pixels);

  private:
    struct Element {
        std::uint16_t group = 0;
        std::uint16_t element = 0;
        std::uint32_t length = 0;
        std::uint64_t offset = 0;
        bool isWordData = false;

        bool Is(std::uint16_t g, std::uint16_t e) const { return group == g && element == e; }
    };

    bool FindStart();
    bool Seek(std::uint64_t position);
    bool ReadBytes(void* data, std::size_t size);
    std::uint32_t ReadNumber(int bytes);
    bool ReadElement(Element& element);
    // Parses up to the end or the end mark of an item. Without a description the elements are skipped.
    bool ParseElements(std::uint64_t end, DicomImageDescription* description, int depth);
    bool ParseValue(const Element& element, DicomImageDescription* description, int depth);
    bool ParseItems(const Element& element, DicomImageDescription* description, int depth);
    void ReadAttribute(const Element& element, DicomImageDescription& description);
    std::string ReadText(const Element& element, std::size_t limit);

    Platform::File m_file;
    std::uint64_t m_size = 0;
    std::uint64_t m_position = 0;
    bool m_announcesBigEndian = false;
    bool m_isBigEndian = false;
};
