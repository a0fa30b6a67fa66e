#pragma once

// DICOM files for tests of whoever copies one.

#include <string>
#include <vector>

namespace Testing {

// An image with everything that a careless writer loses: texts in Latin 1, also of unknown representation, a
// time without seconds, numbers of twelve digits, overlays in an element and above the pixels' 12 bits, LUTs,
// an icon, a private sequence that only its open length makes one. It is derived, was lossy once, and its
// modality is not that of its kind.
void MakeRichDicomFile(const std::string& path);

// The tags at which two files differ, in representation or stored bytes, such as "00100010". The meta group and
// the lengths of sequences do not count.
std::vector<std::string> ListDicomDifferences(const std::string& first, const std::string& second);

}  // namespace Testing
