#pragma once

// What BDCodecJpeg sees of one build of the JPEG library, and of our own lossless compressor. The builds give
// their structures the same names with different contents, so none of these may appear here.

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

struct BDJpegParameters {
    int width;
    int height;
    int components;
    int precision;
    int quality;
    bool keepRowColors;
    std::string comment;
};

class BDJpegCompressor {
  public:
    virtual ~BDJpegCompressor() = default;
    // The stream must outlive the compressor's work.
    virtual bool Begin(const BDJpegParameters& parameters, std::vector<std::uint8_t>& stream) = 0;
    virtual bool WriteRow(const std::uint8_t* samples) = 0;
    virtual bool Finish() = 0;
};

struct BDJpegHeader {
    int width;
    int height;
    int components;
    int precision;
    bool lossless;
    bool tellsColors;  // a marker, or smaller planes for two of them, say what three components are
    std::string comment;
};

class BDJpegDecompressor {
  public:
    virtual ~BDJpegDecompressor() = default;
    // The stream must outlive the decompressor's work.
    virtual bool ReadHeader(std::span<const std::uint8_t> stream, BDJpegHeader& header) = 0;
    // isRgb overrules what the stream tells of its three components.
    virtual bool Start(bool isRgb) = 0;
    virtual bool ReadRow(std::uint8_t* samples, std::size_t bytes) = 0;
    virtual bool IsDamaged() const = 0;
};

std::unique_ptr<BDJpegCompressor> CreateJpegCompressor8();
std::unique_ptr<BDJpegCompressor> CreateJpegCompressor12();
// Wants all rows twice.
std::unique_ptr<BDJpegCompressor> CreateLosslessJpegCompressor();
std::unique_ptr<BDJpegDecompressor> CreateJpegDecompressor8();
std::unique_ptr<BDJpegDecompressor> CreateJpegDecompressor12();
std::unique_ptr<BDJpegDecompressor> CreateJpegDecompressor16();
