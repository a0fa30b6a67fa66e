#include "datamodel/dicomcodec/dicomdir/DicomDirDataAdapter.h"

#include <exception>

#include "datamodel/core/PatientDataSet.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

bool DicomDirDataAdapter::Fill(PatientDataSet& dataSet, DataCollection<InstanceDataRow*>& instances,
                               const FillRequest&) {
    instances.Clear();
    return FillDataSet(dataSet) && dataSet.GetAllInstances(instances);
}

bool DicomDirDataAdapter::FillDataSet(DataSet& dataSet) {
    dataSet.ClearRows();
    auto* const patients = dynamic_cast<PatientDataSet*>(&dataSet);
    try {
        return patients && ReadRecords(*patients);
    } catch (const std::exception&) {
        return false;
    }
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
