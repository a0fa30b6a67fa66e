#pragma once

// The way from the data model to an image: the pixels of a frame that was read and decoded.

#include "imaging/bdcodec/BDBuffer.h"

namespace BrelmontDental::DataModule {
class ImagePixelDataType;
}
namespace DataModule = BrelmontDental::DataModule;

// Unsigned samples of as many bits as the file stores, in planes of their own. Signed ones are moved up, and
// palette colours become red, green and blue. False, and the image is empty, for a frame that is not there or
// does not hold what its description says.
bool ExtractPixels(const DataModule::ImagePixelDataType& pixel, BDImageMemory& image, unsigned int frame);

// The same, ready to be shown: seen through the window with that number, and the right way round for images
// whose smallest value is white. An image without that window shows its whole range.
bool ExtractFramePixels(const DataModule::ImagePixelDataType& pixel, BDImageMemory& image, unsigned int frame,
                        unsigned int window);
