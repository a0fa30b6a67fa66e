#pragma once

// Copies of DICOM files in which only a few values or the encoding of the pixels are different. A copy is
// never written over its source, whatever names the two go by, and a failure leaves an existing destination
// as it was.

#include <memory>
#include <string>

#include "datamodel/codes/TransferSyntax.h"
#include "datamodel/core/PatientDataSet.h"

namespace BrelmontDental::DataModule {
class ImageDataRow;
}

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

class DicomFileUpdateHelper {
  public:
    DicomFileUpdateHelper() { Reset(); }
    virtual ~DicomFileUpdateHelper() = default;

    // What is set here, and in the rows above it, replaces the values of the source.
    ImageDataRow& GetImageRow() { return *m_image; }
    // Forgets all values.
    void Reset();

    // Leaves the pixels as they are.
    bool Update(const std::string& source, const std::string& destination);

  protected:
    bool Save(const std::string& source, const std::string& destination, TransferSyntax::Enum transferSyntax);

  private:
    std::unique_ptr<PatientDataSet> m_dataSet;
    ImageDataRow* m_image = nullptr;
};

// Takes files with pixels only, and forgets the values of the row before each copy.
class DicomFileCompressionHelper : public DicomFileUpdateHelper {
  public:
    // As lossless JPEG; or as lossy JPEG, which takes images of up to 12 bits and makes a new instance.
    bool Compress(const std::string& source, const std::string& destination, bool lossy);
    bool Decompress(const std::string& source, const std::string& destination);
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
