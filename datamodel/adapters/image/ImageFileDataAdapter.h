#pragma once

// What the adapters of plain image files share. Such a file is one image without a patient: Fill makes new
// rows with new UIDs for it, and keeps the file as it is as the one fragment of the frame. Only the frame
// that is asked for is there, so a page out of a file of several cannot be written again.

#include <functional>
#include <optional>
#include <span>
#include <string>

#include "datamodel/adapters/AddPatientRows.h"
#include "datamodel/adapters/DataAdapter.h"
#include "datamodel/codes/TransferSyntax.h"
#include "imaging/bdcodec/BDBuffer.h"

namespace BrelmontDental::DataModule {
class ImageDataRow;
}

namespace BrelmontDental::DataModule::DataAdapterModule {

class ImageFileDataAdapter : public DataAdapter {
  public:
    bool Fill(PatientDataSet& dataSet, DataCollection<InstanceDataRow*>& instances,
              const FillRequest& request) override;
    bool FillDataSet(DataSet& dataSet) override;

    // Writes one frame. The transfer syntax is always that of the file format.
    bool WriteFile(InstanceDataRow& row, int transferSyntax, unsigned int frame = 0) override;
    // Only for a single image.
    bool WriteRows(const DataCollection<InstanceDataRow*>& instances) override;
    bool Update(DataSet& dataSet) override;

  protected:
    struct Header {
        BDBuffer2DInfo format;
        SOPClass::Enum sopClass;
        // Puts into the rows what the file tells beyond its pixels.
        std::function<void(const InstanceWithParents&)> complete;
    };

    ImageFileDataAdapter(std::string path, TransferSyntax::Enum transferSyntax)
        : m_path(std::move(path)), m_transferSyntax(transferSyntax) {}

    // Nothing for a file of another format and for a page that it does not have.
    virtual std::optional<Header> ReadHeader(std::span<const std::uint8_t> file,
                                             const FillRequest& request) const = 0;

  private:
    void Identify(const InstanceWithParents& rows) const;

    const std::string m_path;
    const TransferSyntax::Enum m_transferSyntax;
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule
