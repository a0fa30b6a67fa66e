#pragma once

// What the maker's imaging software, YELM 6, tells in the description of a TIFF image: when and with which
// device it was made, the teeth on it, and how it was shown. Images of other origin have no such metadata;
// they are secondary captures, and Apply leaves their rows alone.

#include <optional>
#include <string>
#include <string_view>

#include "datamodel/adapters/AddPatientRows.h"
#include "datamodel/adapters/image/ToothNotation.h"
#include "datamodel/adapters/image/YELM6Block.h"
#include "datamodel/codes/SopClass.h"
#include "imaging/bdcodec/BDBuffer.h"

namespace BrelmontDental::DataModule {
class ImageDataRow;
}

namespace BrelmontDental::DataModule::DataAdapterModule::TiffCodecModule {

struct YELM6Metadata {
    date_time date;  // not valid when there is none
    std::string description;
    std::string modelName;
    ToothList teeth;
    // Millimetres along a row and along a column; 0 when unknown.
    double pixelSpacingX = 0;
    double pixelSpacingY = 0;
    YELM6DisplayParameters display;
};

class MetadataTiffYELM6 {
  public:
    MetadataTiffYELM6() = default;
    // All bytes of the description, and the format of the page that it describes.
    MetadataTiffYELM6(std::string_view description, const BDBuffer2DInfo& format,
                      ToothNotation::Enum preference);

    bool IsValid() const { return m_metadata.has_value(); }
    // Only while it is valid.
    const YELM6Metadata& Get() const { return *m_metadata; }

    SOPClass::Enum GetSopClass() const;
    // For rows of that SOP class.
    void Apply(const InstanceWithParents& rows) const;

  private:
    void ApplyToImage(ImageDataRow& image, bool isPanoramic) const;

    std::optional<YELM6Metadata> m_metadata;
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::TiffCodecModule
