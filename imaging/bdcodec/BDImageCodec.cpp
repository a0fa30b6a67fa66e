#include "imaging/bdcodec/BDImageCodec.h"

#include <algorithm>
#include <array>
#include <exception>

#include "datamodel/values/TextUtils.h"
#include "imaging/bdcodec/BDImageCodecs.h"
#include "platform/FileIo.h"

namespace {

// Stands for the absence of a codec.
class UnknownImageCodec : public BDImageCodec {
  public:
    const char* GetName() const override { return "Unknown"; }
    int GetId() const override { return Unknown; }
    unsigned GetCapabilities() const override { return 0; }
    std::span<const std::string_view> GetExtensions() const override { return {}; }
    std::span<const BDImageSignature> GetSignatures() const override { return {}; }
    bool Load(BDImage&, const std::string&, BDImageProgressCallback, void*, unsigned) const override {
        return false;
    }
    bool Save(const BDBuffer2D&, const std::string&, BDImageProgressCallback, void*,
              unsigned) const override {
        return false;
    }
    bool ReadInfo(BDBuffer2DInfo&, const std::string&, unsigned) const override { return false; }
};

const BDImageCodec& GetUnknownImageCodec() {
    static const UnknownImageCodec codec;
    return codec;
}

// In the order of every search: a JPEG-LS file also has the signature of JPEG.
std::span<const BDImageCodec* const> GetCodecs() {
    static const std::array codecs = {&GetJpegLSImageCodec(),   &GetJpegImageCodec(), &GetTiffImageCodec(),
                                      &GetPngImageCodec(),      &GetBmpImageCodec(),  &GetDicomImageCodec(),
                                      &GetJpeg2000ImageCodec(), &GetPnmImageCodec()};
    return codecs;
}

template <class Condition>
const BDImageCodec* FindCodec(Condition condition) {
    const auto codecs = GetCodecs();
    const auto found =
        std::ranges::find_if(codecs, [&](const BDImageCodec* codec) { return condition(*codec); });
    return found != codecs.end() ? *found : nullptr;
}

const BDImageCodec& FindByExtension(const std::string& path) {
    const std::size_t dot = path.rfind('.');
    if (dot == std::string::npos) return GetUnknownImageCodec();
    const std::string_view extension = std::string_view(path).substr(dot + 1);
    const BDImageCodec* codec = FindCodec([&](const BDImageCodec& candidate) {
        return std::ranges::any_of(candidate.GetExtensions(), [&](std::string_view known) {
            return BrelmontDental::DataModule::EqualsNoCase(known, extension);
        });
    });
    return codec != nullptr ? *codec : GetUnknownImageCodec();
}

const BDImageCodec* FindByContent(const std::string& path) {
    const Platform::File file = Platform::OpenFile(path, "rb");
    if (!file) return nullptr;
    return FindCodec([&](const BDImageCodec& codec) {
        return std::ranges::any_of(codec.GetSignatures(), [&](const BDImageSignature& signature) {
            return BDImageCodec::MatchSignature(signature, file.get());
        });
    });
}

}  // namespace

const BDImageCodec& BDImageCodec::FindById(int id) {
    const BDImageCodec* codec =
        FindCodec([id](const BDImageCodec& candidate) { return candidate.GetId() == id; });
    return codec != nullptr ? *codec : GetUnknownImageCodec();
}

const BDImageCodec* BDImageCodec::FindByFileName(const std::string& path, bool byContent) {
    if (path.empty()) return nullptr;
    return byContent ? FindByContent(path) : &FindByExtension(path);
}

int BDImageCodec::GetIdByExtension(const std::string& path) {
    const BDImageCodec* codec = FindByFileName(path, false);
    return codec != nullptr ? codec->GetId() : Unknown;
}

int BDImageCodec::GetIdByContent(const std::string& path) {
    const BDImageCodec* codec = FindByFileName(path, true);
    return codec != nullptr ? codec->GetId() : Unknown;
}

const BDImageCodec* BDImageCodec::FindLoader(const std::string& path, unsigned flags) {
    const BDImageCodec* codec = FindByFileName(path, (flags & BDImageByContent) != 0);
    return codec != nullptr && codec->CanLoad() ? codec : nullptr;
}

const BDImageCodec* BDImageCodec::FindSaver(const std::string& path) {
    const BDImageCodec* codec = FindByFileName(path, false);
    return codec != nullptr && codec->CanSave() ? codec : nullptr;
}

std::string_view BDImageCodec::GetExtensionById(int id, unsigned index) {
    const auto extensions = GetExtensionsById(id);
    return index < extensions.size() ? extensions[index] : std::string_view();
}

bool BDImageCodec::LoadFile(BDImage& image, const std::string& path, BDImageProgressCallback progress,
                            void* user, unsigned flags) {
    const BDImageCodec* codec = FindLoader(path, flags);
    try {
        return codec != nullptr && codec->Load(image, path, progress, user, flags);
    } catch (const std::exception&) {  // no memory
        image.Release();
        return false;
    }
}

bool BDImageCodec::SaveFile(const BDBuffer2D& buffer, const std::string& path,
                            BDImageProgressCallback progress, void* user, unsigned flags) {
    const BDImageCodec* codec = FindSaver(path);
    if (codec == nullptr || (!buffer.isUnsigned && (flags & BDImageAllowSigned) == 0)) return false;
    try {
        return codec->Save(buffer, path, progress, user, flags);
    } catch (const std::exception&) {  // no memory
        return false;
    }
}

bool BDImageCodec::ReadFileInfo(BDBuffer2DInfo& info, const std::string& path, unsigned flags) {
    const BDImageCodec* codec = FindLoader(path, flags);
    return codec != nullptr && codec->ReadInfo(info, path, flags);
}

bool BDImageCodec::MatchSignature(const BDImageSignature& signature, std::FILE* file) {
    if (file == nullptr || signature.bytes.empty()) return false;
    const long position = std::ftell(file);
    if (position < 0 || std::fseek(file, signature.offset, SEEK_CUR) != 0) return false;
    std::string bytes(signature.bytes.size(), '\0');
    const bool matches =
        std::fread(bytes.data(), 1, bytes.size(), file) == bytes.size() && bytes == signature.bytes;
    std::fseek(file, position, SEEK_SET);
    return matches;
}

bool BDImage::Load(const std::string& path, BDImageProgressCallback progress, void* user, unsigned flags) {
    return BDImageCodec::LoadFile(*this, path, progress, user, flags);
}

bool BDBuffer2D::Save(const std::string& path, BDImageProgressCallback progress, void* user,
                      unsigned flags) const {
    return BDImageCodec::SaveFile(*this, path, progress, user, flags);
}

bool BDBuffer2DInfo::Read(const std::string& path, unsigned flags) {
    return BDImageCodec::ReadFileInfo(*this, path, flags);
}
