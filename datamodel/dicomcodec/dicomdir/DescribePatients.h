#pragma once

// For tests: the tree that was read from a DICOMDIR as text.

#include <string>

#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/InstanceDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// One row a line, with what people see of it.
inline std::string DescribePatients(const PatientDataSet& dataSet) {
    std::string text;
    DataCollection<PatientDataRow*> patients;
    dataSet.GetAllPatients(patients);
    for (const PatientDataRow* const patient : patients) {
        text += patient->PatientID.ToDisplayString() + " " + patient->PatientsName.ToDisplayString() + "\n";
        DataCollection<StudyDataRow*> studies;
        dataSet.GetStudies(patient, studies);
        for (const StudyDataRow* const study : studies) {
            text += " " + study->StudyDate.ToString() + " " + study->StudyID.ToDisplayString() + "\n";
            DataCollection<SeriesDataRow*> series;
            dataSet.GetSeries(study, series);
            for (const SeriesDataRow* const oneSeries : series) {
                text +=
                    "  " + oneSeries->Modality.ToString() + " " + oneSeries->SeriesNumber.ToString() + "\n";
                DataCollection<InstanceDataRow*> instances;
                dataSet.GetInstances(oneSeries, instances);
                for (const InstanceDataRow* const instance : instances)
                    text += "   " + instance->InstanceNumber.ToString() + " " +
                            instance->ReferencedFileID.GetValue() + "\n";
            }
        }
    }
    return text;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
