#include "apps/editor/EditSession.h"

#include <sys/stat.h>

#include <utility>

#include "datamodel/adapters/AddPatientRows.h"
#include "datamodel/core/rows/InstanceDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/dicomcodec/DicomFileDataAdapter.h"
#include "datamodel/factory/AdapterFactory.h"

namespace Editor {

using namespace DataModule;
using namespace DataModule::DataAdapterModule;

namespace {

// A name under which an open file can be opened again, also when it has lost its own.
std::string GetPathOfOpenFile(std::FILE* file) { return "/proc/self/fd/" + std::to_string(fileno(file)); }

// A copy over the file may keep size and time, but not the UIDs and the patient. The time of the last status
// change would tell too, but also of new permissions or a new name, which are no reason to refuse a save.
std::int64_t HashBeginning(const std::string& path) {
    constexpr std::size_t length = 1 << 16;
    const Platform::File file = Platform::OpenFile(path, "rb");
    std::string bytes(length, '\0');
    bytes.resize(file ? Platform::ReadFileAt(file.get(), 0, bytes.data(), length) : 0);
    return static_cast<std::int64_t>(std::hash<std::string>()(bytes));
}

// Rows come without a time that has no date, lest it be shown as one of the year 1900. Here the date may be
// supplied, and the time goes back into the file with it.
bool AddTimesWithoutDate(const std::string& path, const InstanceDataRow& instance) {
    using DicomCodecModule::AttributeId;
    DicomCodecModule::DicomFileDataAdapter file(path);
    StudyDataRow* const study = GetStudyOfInstance(&instance);
    SeriesDataRow* const series = GetSeriesOfInstance(&instance);
    if (!study || !series || !file.OpenForReading()) return false;
    if (study->StudyDate.IsEmpty()) file.ReadElement(AttributeId::StudyTime, study->StudyDate);
    if (series->SeriesDate.IsEmpty()) file.ReadElement(AttributeId::SeriesTime, series->SeriesDate);
    return true;
}

}  // namespace

EditSession::FileVersion EditSession::GetFileVersion(const std::string& path) {
    struct stat status {};
    if (stat(path.c_str(), &status) != 0) return {};
    return {static_cast<std::int64_t>(status.st_dev),
            static_cast<std::int64_t>(status.st_ino),
            status.st_size,
            status.st_mtim.tv_sec,
            status.st_mtim.tv_nsec,
            HashBeginning(path)};
}

bool EditSession::Load(const std::string& path) {
    m_path = path;
    m_loadedVersion = GetFileVersion(path);
    m_instance = nullptr;
    m_replacedSource.reset();
    m_dataSet.ClearRows();
    const auto adapter = CreateDataAdapter(DataAdapterType::VornexFile, path);
    DataCollection<InstanceDataRow*> instances;
    if (!adapter || !adapter->Fill(m_dataSet, instances, {}) || instances.GetCount() != 1) return false;
    if (!AddTimesWithoutDate(path, *instances.First())) return false;
    m_instance = instances.First();
    return true;
}

bool EditSession::Save(const std::string& newPath, const StoreChanges& store,
                       const std::vector<int>& exclusions) {
    if (!m_instance) return false;
    PatientDataSet changes;
    const auto rows = AddRowsForChanges(changes, m_instance->SOPClassUID);
    if (!rows) return false;
    rows->instance->SOPInstanceUID.SetValue(GenerateUID(UidKind::Instance));
    if (!store(*rows->instance)) return false;

    const std::string source = m_replacedSource ? GetPathOfOpenFile(m_replacedSource.get()) : m_path;
    if (GetFileVersion(source) != m_loadedVersion) return false;
    Platform::File replaced =
        Platform::IsSameFile(source, newPath) ? Platform::OpenFile(source, "rb") : nullptr;
    const auto adapter = CreateDataAdapter(DataAdapterType::VornexFile, newPath);
    if (!adapter || !adapter->UpdateFile(*rows->instance, source, TransferSyntax::Unknown, exclusions))
        return false;
    if (replaced) m_replacedSource = std::move(replaced);
    return true;
}

}  // namespace Editor
