#include "shell/FileActions.h"

#include <filesystem>

#include "imaging/bdcodec/BDImageCodec.h"
#include "loading/FirstImage.h"
#include "loading/LoadImage.h"
#include "platform/FileIo.h"
#include "platform/Process.h"
#include "tools/filetools/DicomFileDumper.h"
#include "tools/filetools/DicomFileUpdateHelper.h"

namespace Kestrin {
namespace {

using namespace DataModule::DataAdapterModule::DicomCodecModule;

// Nobody chose the name of a result, and the folder may come from a stranger's archive. A link of that name
// would lead the result over any file of the user's, and a pipe would block.
bool MayWriteResult(const std::string& path, const std::string& output) {
    std::error_code error;
    const std::filesystem::file_status status = std::filesystem::symlink_status(output, error);
    return !exists(status) || (is_regular_file(status) && !Platform::IsSameFile(path, output));
}

bool WriteTextBeside(const std::string& path, const std::string& suffix, std::string_view text) {
    return MayWriteResult(path, path + suffix) && WriteTextFile(path + suffix, text);
}

// Makes the copy with recode(output), or the report that it cannot be made.
template <typename Recode>
bool WriteCopyBeside(const std::string& path, const std::string& suffix, const std::string& what,
                     Recode recode) {
    const std::string output = path + suffix + ".dcm";
    if (MayWriteResult(path, output) && recode(output)) return true;
    WriteTextBeside(path, suffix + ".txt", "Cannot " + what + " '" + path + "' to '" + output + "'.");
    return false;
}

}  // namespace

bool DumpDicomFile(const std::string& path, bool asXml, bool withOffsets) {
    if (asXml) return WriteTextBeside(path, ".xml", DicomFileDumperXml(path).Dump());
    return WriteTextBeside(path, withOffsets ? ".offsets.txt" : ".txt",
                           DicomFileDumperTxt(path, withOffsets).Dump());
}

bool ExportImage(const std::string& path, const std::string& output, unsigned flags) {
    BDImage image;
    return MayWriteResult(path, output) && LoadImageFile(path, image) && image.Save(output, flags);
}

bool ExportIcon(const std::string& path, const std::string& output, unsigned flags) {
    BDImage icon;
    return MayWriteResult(path, output) && LoadFirstImage(path, icon) && icon.Save(output, flags);
}

bool ExportImageAsJpeg(const std::string& path) { return ExportImage(path, path + ".jpg", BDImageSave8Bits); }
bool ExportImageAsTiff(const std::string& path) { return ExportImage(path, path + ".tif", BDImageSave8Bits); }
bool ExportImageAsBmp(const std::string& path) { return ExportImage(path, path + ".bmp", 0); }

bool ExportIconAsJpeg(const std::string& path) {
    return ExportIcon(path, path + ".icon.jpg", BDImageSave8Bits);
}
bool ExportIconAsTiff(const std::string& path) {
    return ExportIcon(path, path + ".icon.tif", BDImageSave8Bits);
}
bool ExportIconAsBmp(const std::string& path) { return ExportIcon(path, path + ".icon.bmp", 0); }

bool DecompressDicomFile(const std::string& path) {
    return WriteCopyBeside(path, ".decompressed", "decompress", [&](const std::string& output) {
        return DicomFileCompressionHelper().Decompress(path, output);
    });
}

bool CompressDicomFile(const std::string& path, bool lossy) {
    const std::string suffix = lossy ? ".compressed.lossy" : ".compressed.lossless";
    return WriteCopyBeside(path, suffix, "compress", [&](const std::string& output) {
        return DicomFileCompressionHelper().Compress(path, output, lossy);
    });
}

bool VerifyDicomFile(const std::string& verifier, const std::string& path, bool verbosely) {
    std::vector<std::string> arguments = {path};
    if (verbosely) arguments.insert(arguments.begin(), "-v");
    return WriteTextBeside(path, verbosely ? ".verify.verbosely.txt" : ".verify.txt",
                           Platform::RunAndCapture(verifier, arguments).output);
}

bool WriteTextFile(const std::string& path, std::string_view text) {
    if (text.empty()) return false;
    std::string bytes;
    bytes.reserve(text.size());
    for (const char c : text) {
        if (c == '\n') bytes += '\r';
        bytes += c;
    }
    return Platform::WriteFileSafely(path, bytes);
}

}  // namespace Kestrin
