#pragma once

// What the adapters for a DICOMDIR share: it fills a data set with one row for each patient, study, series
// and file that the directory lists. Everything that the data set held before is gone then.

#include <string>
#include <utility>

#include "datamodel/adapters/DataAdapter.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

class DicomDirDataAdapter : public DataAdapter {
  public:
    explicit DicomDirDataAdapter(std::string path) : m_path(std::move(path)) {}

    bool Fill(PatientDataSet& dataSet, DataCollection<InstanceDataRow*>& instances,
              const FillRequest& request) override;
    // Keeps the rows that were read before a failure.
    bool FillDataSet(DataSet& dataSet) override;

    const std::string& GetPath() const { return m_path; }

  protected:
    virtual bool ReadRecords(PatientDataSet& dataSet) = 0;

  private:
    std::string m_path;
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
