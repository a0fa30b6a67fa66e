#pragma once

// Patient, study, series, equipment and instance of an image file as an XML document, for people to read.

#include <string>

namespace Viewer {

// UTF-8. Empty for a file that is no DICOM, JPEG or TIFF image, or cannot be read.
std::string BuildImageInfoXml(const std::string& path, unsigned int frame);

bool IsWellFormedXml(const std::string& text);

}  // namespace Viewer
