#pragma once

// A DICOM file as a DICOMDIR refers to it.

#include <string>
#include <vector>

#include "datamodel/dicomcodec/DicomDataSet.h"
#include "datamodel/dicomcodec/dicomdir/DirectoryRecordType.h"
#include "datamodel/values/CharSets.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

class ReferencedFile {
  public:
    enum class Kind {
        NotDicom,
        Directory,  // another DICOMDIR
        Unreadable,
        Unidentified,  // without the UIDs that a DICOMDIR must know
        Instance,
    };

    // Reads an existing regular file.
    explicit ReferencedFile(const std::string& path);

    Kind GetKind() const { return m_kind; }
    bool IsExplicitLittleEndian() const { return m_isExplicitLittleEndian; }

    // Name and ID of the patient in UTF-8, equal for equal patients whatever character sets their files have
    std::string GetPatientKey() const;
    // Without its padding; empty when the file has none
    std::string GetText(int attributeId) const;
    DirectoryRecordType::Enum GetRecordType() const;

    // Moves the attributes of a record of this type out of the file into it.
    bool FillRecord(DirectoryRecordType::Enum type, DicomDataSet& values);
    // What the record of the file itself has besides. The parts of the path begin at the folder of the
    // DICOMDIR.
    void FillReference(const std::vector<std::string>& pathParts, DicomDataSet& values) const;

  private:
    Kind m_kind;
    bool m_isExplicitLittleEndian = false;
    std::string m_transferSyntax;
    DicomDataSet m_dataSet;
    MultiCharSetDataType m_charSets;
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
