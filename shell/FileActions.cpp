#include "shell/FileActions.h"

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

bool ReportFailure(const std::string& what, const std::string& path, const std::string& outputBase) {
    WriteTextFile(outputBase + ".txt", "Cannot " + what + " '" + path + "' to '" + outputBase + ".dcm'.");
    return false;
}

}  // namespace

bool DumpDicomFile(const std::string& path, bool asXml, bool withOffsets) {
    if (asXml) return WriteTextFile(path + ".xml", DicomFileDumperXml(path).Dump());
    return WriteTextFile(path + (withOffsets ? ".offsets.txt" : ".txt"),
                         DicomFileDumperTxt(path, withOffsets).Dump());
}

bool ExportImage(const std::string& path, const std::string& output, unsigned flags) {
    BDImage image;
    return LoadImageFile(path, image) && image.Save(output, flags);
}

bool ExportIcon(const std::string& path, const std::string& output, unsigned flags) {
    BDImage icon;
    return LoadFirstImage(path, icon) && icon.Save(output, flags);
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
    const std::string base = path + ".decompressed";
    return DicomFileCompressionHelper().Decompress(path, base + ".dcm") ||
           ReportFailure("decompress", path, base);
}

bool CompressDicomFile(const std::string& path, bool lossy) {
    const std::string base = path + ".compressed" + (lossy ? ".lossy" : ".lossless");
    return DicomFileCompressionHelper().Compress(path, base + ".dcm", lossy) ||
           ReportFailure("compress", path, base);
}

bool VerifyDicomFile(const std::string& verifier, const std::string& path, bool verbosely) {
    std::vector<std::string> arguments = {path};
    if (verbosely) arguments.insert(arguments.begin(), "-v");
    return WriteTextFile(path + (verbosely ? ".verify.verbosely.txt" : ".verify.txt"),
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
