#pragma once

// Image files: one codec for each format, chosen by the extension or by the first bytes of a file. Codecs
// keep no state and live as long as the program. BDImage::Load, BDBuffer2D::Save and BDBuffer2DInfo::Read
// are the short ways to all of this.

#include <cstdio>
#include <span>
#include <string>
#include <string_view>

#include "imaging/bdcodec/BDBuffer.h"

// What the flags of loading and saving may hold. A codec ignores those that it does not know.
enum BDImageFlags : unsigned {
    BDImageThumbnail = 1,         // load the small image of the file instead
    BDImageScaleToContainer = 2,  // TIFF: stretch samples over the whole 8 or 16 bits
    BDImageByContent = 4,         // choose the codec by the file's first bytes, not by its extension
    BDImageSave8Bits = 8,         // JPEG and TIFF: write 8 bits for each sample
    BDImageAllowSigned = 16,      // save signed samples too
};

// Bytes that stand at a place of every file of a format.
struct BDImageSignature {
    int offset = 0;
    std::string_view bytes;
};

class BDImageCodec {
  public:
    enum Id : int { Jpeg, Jpeg2000, Tiff, Png, Bmp, Dicom, Pnm, JpegLS, Unknown };
    enum Capabilities : unsigned { CapabilityLoad = 2, CapabilitySave = 4, CapabilityAll = 7 };

    virtual ~BDImageCodec() = default;

    virtual const char* GetName() const = 0;
    virtual int GetId() const = 0;
    virtual unsigned GetCapabilities() const { return CapabilityAll; }
    virtual std::span<const std::string_view> GetExtensions() const = 0;  // lower case, without the dot
    virtual std::span<const BDImageSignature> GetSignatures() const = 0;

    // Decodes into an image that the codec allocates; the image is empty after a failure.
    virtual bool Load(BDImage& image, const std::string& path, BDImageProgressCallback progress, void* user,
                      unsigned flags) const = 0;
    virtual bool Save(const BDBuffer2D& buffer, const std::string& path, BDImageProgressCallback progress,
                      void* user, unsigned flags) const = 0;
    virtual bool ReadInfo(BDBuffer2DInfo& info, const std::string& path, unsigned flags) const = 0;
    // A small image beside the real one; LoadThumbnail may also reduce the real one.
    virtual bool HasThumbnail(const std::string&) const { return false; }
    virtual bool LoadThumbnail(BDImage&, const std::string&) const { return false; }

    bool CanLoad() const { return (GetCapabilities() & CapabilityLoad) != 0; }
    bool CanSave() const { return (GetCapabilities() & CapabilitySave) != 0; }

    // The codec of an id; one that can do nothing for an unknown id.
    static const BDImageCodec& FindById(int id);
    // By the extension: the codec that can do nothing when none fits. By the content: null when none fits.
    // Null for an empty path.
    static const BDImageCodec* FindByFileName(const std::string& path, bool byContent);
    static int GetIdByExtension(const std::string& path);
    static int GetIdByContent(const std::string& path);
    // Codecs for LoadFile and SaveFile; null when none can do it.
    static const BDImageCodec* FindLoader(const std::string& path, unsigned flags);
    static const BDImageCodec* FindSaver(const std::string& path);

    static std::span<const std::string_view> GetExtensionsById(int id) {
        return FindById(id).GetExtensions();
    }
    static unsigned GetExtensionCountById(int id) { return GetExtensionsById(id).size(); }
    static std::string_view GetExtensionById(int id, unsigned index);
    static unsigned GetCapabilitiesById(int id) { return FindById(id).GetCapabilities(); }

    static bool LoadFile(BDImage& image, const std::string& path, BDImageProgressCallback progress,
                         void* user, unsigned flags);
    static bool SaveFile(const BDBuffer2D& buffer, const std::string& path, BDImageProgressCallback progress,
                         void* user, unsigned flags);
    static bool ReadFileInfo(BDBuffer2DInfo& info, const std::string& path, unsigned flags);

    // Compares at the signature's offset from the present position, which is kept.
    static bool MatchSignature(const BDImageSignature& signature, std::FILE* file);
};
