#pragma once

// One DICOM file. Fill reads it into the rows of a patient data set; WriteFile makes a new file of rows;
// UpdateFile makes a copy of a file in which only what the rows say is different. Traverse shows every
// element to a handler that gets a DicomDataElement.
//
// For single elements without any rows:
//
//     DicomFileDataAdapter file(path);
//     CodedStringDataType<TransferSyntax::Enum> syntax;
//     if (!file.OpenForReading() || !file.ReadElement(AttributeId::TransferSyntaxUID, syntax)) return false;

#include <string>
#include <vector>

#include "datamodel/adapters/DataAdapter.h"
#include "datamodel/dicomcodec/DicomStreamReader.h"
#include "datamodel/dicomcodec/ElementAccess.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

class DicomFileDataAdapter : public DataAdapter {
  public:
    explicit DicomFileDataAdapter(std::string path) : m_path(std::move(path)) {}

    bool Fill(PatientDataSet& dataSet, DataCollection<InstanceDataRow*>& instances,
              const FillRequest& request) override;
    bool FillDataSet(DataSet& dataSet) override;
    bool UpdateCustomData(InstanceDataRow& row, const std::string& key) override;
    // False for an instance of which rows cannot hold everything, and for an image without all its frames.
    bool WriteFile(InstanceDataRow& row, int transferSyntax, unsigned int frame = 0) override;
    // Writes the image rows among them, in explicit little endian.
    bool WriteRows(const DataCollection<InstanceDataRow*>& instances) override;

    // The instance and the rows above it hold only what is to change: every member that is empty and not
    // modified stays as it is in the source, byte for byte, and so does every element without a member.
    // Frames in the instance replace the pixels, unless the transfer syntax stays and the frames are as large
    // and as many as those of the file: then they are taken for the file's own. Pixels that nobody replaces
    // are copied as they are. The source may be the file that is written. On failure nothing is written.
    bool UpdateFile(InstanceDataRow& row, const std::string& sourcePath, int transferSyntax,
                    const std::vector<int>& removedAttributes) override;

    // Goes through what can be read of a damaged file, too, and then gives false. A stale second meta group
    // is passed over, and is no damage.
    bool Traverse(CallbackHandler& handler) override;

    const std::string& GetPath() const { return m_path; }

    // Reads the elements of the file and the character sets it declares. They stay until Close or the next
    // operation on the file.
    bool OpenForReading();
    void Close();
    // Empty while the file is not open.
    const DicomDataSet& GetDataSet() const { return m_dataSet; }
    const MultiCharSetDataType& GetCharSets() const { return m_charSets; }
    bool HasElement(int attributeId) const { return m_dataSet.FindAttribute(attributeId) != nullptr; }
    // False when the file has no such element.
    template <typename T>
    bool ReadElement(int attributeId, T& value) const {
        return ReadValue(m_dataSet, attributeId, value, m_charSets);
    }

  protected:
    // Where the elements come from and where they go; a back end over another parser replaces these two.
    virtual DicomReadResult Load(const std::string& path, DicomDataSet& dataSet) const;
    virtual bool Save(const DicomDataSet& dataSet, DicomEncoding encoding) const;

  private:
    std::string m_path;
    DicomDataSet m_dataSet;
    MultiCharSetDataType m_charSets;
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
