#pragma once

// What a controller found out about one attribute.

#include <string>

#include "datamodel/adapters/DataErrors.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

class DicomDataControllerError : public DataError {
  public:
    // The text is the wrong value, the one that takes the place of a missing one, or a place in the file.
    DicomDataControllerError(DataErrorSeverity::Enum severity, DataErrorKind::Enum kind, int attributeId,
                             std::string text)
        : DataError(severity, kind), m_attributeId(attributeId), m_text(std::move(text)) {}

    std::string ToString(std::string_view separator) const override;

    int GetAttributeId() const { return m_attributeId; }
    const std::string& GetText() const { return m_text; }

  private:
    int m_attributeId;
    std::string m_text;
};

// As (7fe0,0010)
std::string FormatAttributeTag(int attributeId);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
