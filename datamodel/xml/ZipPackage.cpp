#include "datamodel/xml/ZipPackage.h"

#include "datamodel/adapters/AddPatientRows.h"
#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/xml/XmlInstances.h"
#include "datamodel/xml/XmlNames.h"
#include "datamodel/xml/XmlRows.h"
#include "imaging/buffertools/Debugger.h"

namespace BrelmontDental::DataModule::DataAdapterModule::ZipModule {
namespace {

std::string EntryNameOf(XmlElementType type) { return GetXmlTypeName(type) + ".xml"; }

VornexTiXmlDocument ReadDocument(const ZipMap& entries, XmlElementType type) {
    std::string text;
    entries.Get(EntryNameOf(type), text);
    return VornexTiXmlDocument::FromText(text);
}

// The element of the row that the document is about
VornexTiXmlElement FindRow(const VornexTiXmlDocument& document, XmlElementType type) {
    const VornexTiXmlElement root = document.GetRoot();
    VornexTiXmlElement child = root.NextChild();
    while (child && GetXmlElementType(child.GetName()) != type) child = root.NextChild(child);
    return child;
}

bool ReadRow(const ZipMap& entries, XmlElementType type, DataRow* row) {
    const VornexTiXmlDocument document = ReadDocument(entries, type);
    const VornexTiXmlElement element = FindRow(document, type);
    return row && element && ReadXmlRow(element, *row);
}

bool IsPresentationState(const InstanceDataRow& row) {
    return row.GetRowType() == DataRowType::GrayscalePresentationState;
}

bool ReadInstance(const ZipMap& entries, InstanceDataRow* row) {
    const VornexTiXmlDocument document = ReadDocument(entries, XmlElementType::Instance);
    if (!row || !document.GetRoot()) return false;
    const VornexTiXmlElement element = FindRow(document, XmlElementType::Instance);
    if (element && !ReadXmlInstance(element, *row)) return false;
    if (!IsPresentationState(*row)) return true;
    for (const std::string& key : entries.GetNames()) {
        if (IsPackageXmlEntryName(key)) continue;
        std::string bytes;
        entries.Get(key, bytes);
        row->CustomData.Item(key).SetBytes(bytes);
    }
    return true;
}

SOPClassValue ReadSopClass(const ZipMap& entries) {
    const VornexTiXmlDocument document = ReadDocument(entries, XmlElementType::Instance);
    return GetXmlInstanceSopClass(FindRow(document, XmlElementType::Instance));
}

bool WriteRow(const DataRow* row, XmlElementType type, ZipMap& entries) {
    const VornexTiXmlDocument document(XmlDocumentType::Unknown);
    return row && WriteXmlRow(*row, document.GetRoot()) && entries.Put(EntryNameOf(type), document.ToText());
}

// A key that would take the place of one of the documents is refused.
bool WriteCustomData(const InstanceDataRow& row, ZipMap& entries) {
    for (const auto& [key, data] : row.CustomData) {
        BDDebuggerString(nullptr, -1, nullptr)("[customdata] key: %s, size: %zu\n", key.c_str(),
                                               data.GetSize());
        if (IsPackageXmlEntryName(key) || !entries.Put(key, data.ToByteString())) return false;
    }
    return true;
}

bool WriteInstance(const InstanceDataRow& row, ZipMap& entries) {
    const VornexTiXmlDocument document(XmlDocumentType::Unknown);
    WriteXmlInstance(row, document.GetRoot());
    return (!IsPresentationState(row) || WriteCustomData(row, entries)) &&
           entries.Put(EntryNameOf(XmlElementType::Instance), document.ToText());
}

}  // namespace

bool ZipDataAdapter::Fill(PatientDataSet& dataSet, DataCollection<InstanceDataRow*>& instances,
                          const FillRequest& request) {
    instances.Clear();
    if (!m_entries.Load(m_path)) return false;
    const bool isForced = request.sopClass != SOPClass::Unknown;
    const SOPClassValue sopClass = isForced ? SOPClassValue(request.sopClass) : ReadSopClass(m_entries);
    const auto rows = NewInstanceWithParents(dataSet, sopClass);
    if (!rows || !ReadRow(m_entries, XmlElementType::Patient, rows->patient) ||
        !ReadRow(m_entries, XmlElementType::Study, rows->study) ||
        !ReadRow(m_entries, XmlElementType::Series, rows->series) ||
        !ReadRow(m_entries, XmlElementType::Equipment, rows->equipment) ||
        !ReadInstance(m_entries, rows->instance))
        return false;
    // As what it was asked for, whatever the document says.
    if (isForced) rows->instance->SOPClassUID = sopClass;
    return AddRowsToPatientDataSet(dataSet, *rows, request.options, instances);
}

bool ZipDataAdapter::UpdateFile(InstanceDataRow& row, const std::string& packagePath, int,
                                const std::vector<int>&) {
    ImageDataRow previous;  // takes every instance
    const bool isSameInstance =
        ReadInstance(m_entries, &previous) && previous.SOPInstanceUID.IsEqual(row.SOPInstanceUID);
    // What a presentation state has is all in the row.
    ZipMap entries = isSameInstance && !IsPresentationState(row) ? m_entries : ZipMap();

    const SeriesDataRow* const series = GetSeriesOfInstance(&row);
    const StudyDataRow* const study = GetStudyOfSeries(series);
    if (!WriteRow(GetPatientOfStudy(study), XmlElementType::Patient, entries) ||
        !WriteRow(study, XmlElementType::Study, entries) ||
        !WriteRow(series, XmlElementType::Series, entries) ||
        !WriteRow(GetEquipmentOfSeries(series), XmlElementType::Equipment, entries) ||
        !WriteInstance(row, entries) || !entries.Save(packagePath))
        return false;
    m_entries = std::move(entries);
    return true;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::ZipModule
