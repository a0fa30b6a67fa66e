#pragma once

// What the entries of the menu do to one file. Results lie beside it, under its whole name with something
// appended (a.dcm gives a.dcm.txt), and replace a plain file of that name. Where the name belongs to a link,
// a pipe or the input itself, the action fails. Nothing asks or tells the user anything.

#include <string>
#include <string_view>

namespace Kestrin {

// .xml, .offsets.txt or .txt
bool DumpDicomFile(const std::string& path, bool asXml, bool withOffsets);

// The first frame, or the icon, in the format that the output's extension names. Flags as for
// BDBuffer2D::Save.
bool ExportImage(const std::string& path, const std::string& output, unsigned flags);
bool ExportIcon(const std::string& path, const std::string& output, unsigned flags);

// .jpg, .tif and .bmp
bool ExportImageAsJpeg(const std::string& path);
bool ExportImageAsTiff(const std::string& path);
bool ExportImageAsBmp(const std::string& path);
// .icon.jpg, .icon.tif and .icon.bmp
bool ExportIconAsJpeg(const std::string& path);
bool ExportIconAsTiff(const std::string& path);
bool ExportIconAsBmp(const std::string& path);

// .decompressed.dcm, .compressed.lossless.dcm or .compressed.lossy.dcm. A failure leaves a report with .txt
// in the place of .dcm.
bool DecompressDicomFile(const std::string& path);
bool CompressDicomFile(const std::string& path, bool lossy);

// Waits for the validator and keeps what it prints: .verify.txt or .verify.verbosely.txt. The path must be
// absolute.
bool VerifyDicomFile(const std::string& verifier, const std::string& path, bool verbosely);

// Lines end with carriage return and line feed. False, and no file, for an empty text.
bool WriteTextFile(const std::string& path, std::string_view text);

}  // namespace Kestrin
