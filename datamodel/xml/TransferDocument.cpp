#include "datamodel/xml/TransferDocument.h"

#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/xml/XmlInstances.h"
#include "datamodel/xml/XmlNames.h"
#include "datamodel/xml/XmlRows.h"

namespace BrelmontDental::DataModule::DataAdapterModule {
namespace {

bool WriteRows(const VornexTiXmlElement& root, std::initializer_list<const DataRow*> rows) {
    for (const DataRow* row : rows)
        if (!row || !WriteXmlRow(*row, root)) return false;
    return true;
}

// The pending rows that a request is read into
struct RequestRows {
    explicit RequestRows(TransferDataSet& dataSet)
        : patient(dataSet.NewPatientRow()),
          study(dataSet.NewStudyRow()),
          series(dataSet.NewSeriesRow({})),
          equipment(dataSet.NewEquipmentRow({})) {}

    PatientDataRow* patient;
    StudyDataRow* study;
    SeriesDataRow* series;
    EquipmentDataRow* equipment;
    DataCollection<InstanceDataRow*> instances;
};

}  // namespace

bool WriteXmlTransferDocument(const TransferDataRow& transfer, const VornexTiXmlElement& root) {
    DataCollection<InstanceDataRow*> instances;
    const SeriesDataRow* series = GetSeriesOfTransfer(&transfer);
    if (series) {
        const CorePatientDataSet* const dataSet = GetPatientDataSet(series);
        if (!dataSet->GetInstances(series, instances)) return false;
    } else if (InstanceDataRow* const instance = GetInstanceOfTransfer(&transfer)) {
        instances.Insert(instance);
        series = GetSeriesOfInstance(instance);
    }
    if (instances.IsEmpty()) return false;

    const StudyDataRow* const study = GetStudyOfSeries(series);
    if (!WriteRows(root, {&transfer, GetPatientOfStudy(study), study, series, GetEquipmentOfSeries(series)}))
        return false;
    WriteXmlInstances(instances, root);
    return WriteRows(root, {GetDestinationOfTransfer(&transfer)});
}

bool ReplaceXmlTransfer(const TransferDataRow& transfer, const VornexTiXmlElement& root) {
    const std::string& name = GetXmlTypeName(XmlElementType::Transfer);
    const VornexTiXmlDocument scratch(XmlDocumentType::Unknown);
    return WriteXmlRow(transfer, scratch.GetRoot()) &&
           root.ReplaceChild(name, scratch.GetRoot().FirstChild(name));
}

bool ReadXmlTransferDocument(const VornexTiXmlElement& root, TransferDataSet& dataSet,
                             TransferDataRow& transfer, DestinationDataRow& destination,
                             bool firstInstanceOnly) {
    RequestRows rows(dataSet);
    if (!rows.patient || !rows.study || !rows.series || !rows.equipment) return false;
    const std::map<XmlElementType, DataRow*> targets = {
        {XmlElementType::Transfer, &transfer},
        {XmlElementType::Patient, rows.patient},
        {XmlElementType::Study, rows.study},
        {XmlElementType::Series, rows.series},
        {XmlElementType::Equipment, rows.equipment},
        {XmlElementType::DicomServer, dynamic_cast<DicomServerDataRow*>(&destination)},
        {XmlElementType::FileRepository, dynamic_cast<FileRepositoryDataRow*>(&destination)},
    };
    for (VornexTiXmlElement child = root.NextChild(); child; child = root.NextChild(child)) {
        const XmlElementType type = GetXmlElementType(child.GetName());
        if (type == XmlElementType::Instances) {
            if (!ReadXmlInstances(child, dataSet, rows.instances, firstInstanceOnly)) return false;
        } else if (const auto target = targets.find(type); target != targets.end()) {
            if (!target->second || !ReadXmlRow(child, *target->second)) return false;
        }
    }
    return dataSet.AddTransfer(rows.patient, rows.study, rows.series, rows.equipment, rows.instances,
                               &transfer, &destination);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule
