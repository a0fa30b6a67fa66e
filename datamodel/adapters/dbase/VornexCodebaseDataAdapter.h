#pragma once

// The legacy patient table in a folder: patients without studies or images.

#include <string>

#include "datamodel/adapters/DataAdapter.h"
#include "datamodel/adapters/dbase/VornexCodebaseDataConnection.h"

namespace BrelmontDental::DataModule {
class PatientDataRow;
}

namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule {

class VornexCodebaseDataAdapter : public DataAdapter {
  public:
    explicit VornexCodebaseDataAdapter(const std::string& folder) : m_patientTable(folder) {}

    // Replaces what the data set holds. Patients come by last name, then first name.
    bool FillDataSet(DataSet& dataSet) override;

    // Writes the patients that were added, changed or deleted. A new patient gets the number of the table as
    // patient ID.
    bool Update(DataSet& dataSet) override;
    bool UpdateRow(DataRow& row) override;

  private:
    bool Insert(PatientDataRow& patient);
    bool Change(PatientDataRow& patient);
    bool Delete(PatientDataRow& patient);
    bool Run(DataCommand& command);

    VornexCodebaseDataConnection m_patientTable;
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule
