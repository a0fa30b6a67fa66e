#pragma once

// The block of data that the maker's imaging software, YELM 6, keeps in the description of a TIFF image. Over
// the years it has had a dozen layouts; all of them are read into one record. Grey images of sensors and
// colour images of cameras have different blocks.

#include <optional>
#include <string>
#include <string_view>

#include "datamodel/values/DateTime.h"

namespace BrelmontDental::DataModule::DataAdapterModule::TiffCodecModule {

// How the image was shown when it was saved; -1 is unknown.
struct YELM6DisplayParameters {
    int enhancedLut = -1;
    int filterType = -1;
    int filterParams = -1;
    int lutVisu = -1;
    int brightness = 0;
    int contrast = 0;
    int gamma = 0;
    bool inverse = false;
    int darkValue = -1;
    int saturationValue = -1;
};

struct YELM6Block {
    // Parts of a panoramic image that were exposed, if it is one.
    enum class Panorama { None, BeyondImage, WithinImage };

    date_time date;           // not valid when there is none
    std::string description;  // UTF-8
    std::string teeth;        // texts of two characters each
    Panorama panorama = Panorama::None;
    // Millimetres from pixel to pixel along a row and along a column; 0 when unknown.
    double pixelSpacingX = 0;
    double pixelSpacingY = 0;
    YELM6DisplayParameters display;
};

// Nothing for a text that is no such block. The size of the image stands in for what old blocks lack.
std::optional<YELM6Block> ReadSensorBlock(std::string_view block, int width, int height);
std::optional<YELM6Block> ReadCameraBlock(std::string_view block);

// Text of a description up to its first zero byte. It may be in UTF-8 or Western European.
std::string DecodeDescription(std::string_view bytes);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::TiffCodecModule
