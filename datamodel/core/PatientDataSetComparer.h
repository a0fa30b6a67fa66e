#pragma once

// Tells which rows of different files stand for the same patient, study, series or instance.

#include "datamodel/core/DataSet.h"

namespace BrelmontDental::DataModule {

class PatientDataRow;
class StudyDataRow;
class SeriesDataRow;
class InstanceDataRow;

class PatientDataSetComparer : public DataSetComparer {
  public:
    // A comparer that ignores instances takes none for another, so every file keeps a row of its own.
    explicit PatientDataSetComparer(bool ignoreInstances) : m_ignoreInstances(ignoreInstances) {}

    bool Matches(const DataRow& model, const DataRow& candidate) const override;

  protected:
    virtual bool CompareInstances(const InstanceDataRow& model, const InstanceDataRow& candidate) const = 0;
    virtual bool CompareSeries(const SeriesDataRow& model, const SeriesDataRow& candidate) const = 0;
    virtual bool CompareStudies(const StudyDataRow& model, const StudyDataRow& candidate) const = 0;
    virtual bool ComparePatients(const PatientDataRow& model, const PatientDataRow& candidate) const = 0;

  private:
    const bool m_ignoreInstances;
};

// Goes by the UIDs. A patient has none: there ID, family name and given name must be the same and none of
// them blank.
class BasicPatientDataSetComparer : public PatientDataSetComparer {
  public:
    using PatientDataSetComparer::PatientDataSetComparer;

  protected:
    bool CompareInstances(const InstanceDataRow& model, const InstanceDataRow& candidate) const override;
    bool CompareSeries(const SeriesDataRow& model, const SeriesDataRow& candidate) const override;
    bool CompareStudies(const StudyDataRow& model, const StudyDataRow& candidate) const override;
    bool ComparePatients(const PatientDataRow& model, const PatientDataRow& candidate) const override;
};

// For reading many files into one set, whose rows nobody changes afterwards: every file keeps an instance of
// its own, and adding one takes no longer in a full set than in an empty one.
class ScanningPatientDataSetComparer : public BasicPatientDataSetComparer {
  public:
    ScanningPatientDataSetComparer() : BasicPatientDataSetComparer(true) {}

    std::optional<std::string> GetKey(const DataRow& row) const override;
};

}  // namespace BrelmontDental::DataModule
