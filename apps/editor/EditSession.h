#pragma once

// One DICOM file that is being edited, without any window. It keeps the rows as they were read; a save
// writes a copy of the file in which only the given changes and the SOP Instance UID are different.
//
//     session.Save(newPath, [](InstanceDataRow& changes) {
//         GetPatientOfInstance(&changes)->PatientID.SetText("42");
//         return true;
//     });

#include <array>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "datamodel/core/PatientDataSet.h"
#include "platform/FileIo.h"

namespace Editor {

namespace DataModule = BrelmontDental::DataModule;

class EditSession {
  public:
    // Gets an instance that is linked to a series, a study, a patient and an equipment, all without values.
    // What it leaves empty stays as it is in the file; to empty a text, set an empty one. False ends the
    // save.
    using StoreChanges = std::function<bool(DataModule::InstanceDataRow& changes)>;

    // False unless the file is a DICOM file with one instance. Pixels are not read, so that a file can be
    // edited whatever their encoding.
    bool Load(const std::string& path);
    // Null until a load has succeeded. Its study and series have their times even where they have no date.
    const DataModule::InstanceDataRow* GetInstance() const { return m_instance; }

    // The exclusions are the attribute ids to leave out. Every save starts from the file as it was loaded,
    // also after one that replaced it. It fails when somebody else has changed the file, which may be another
    // patient's by now. On failure nothing is written.
    bool Save(const std::string& newPath, const StoreChanges& store, const std::vector<int>& exclusions = {});

  private:
    // Device, number, size, time of the last change and a hash of the beginning; all 0 for a missing file.
    using FileVersion = std::array<std::int64_t, 6>;
    static FileVersion GetFileVersion(const std::string& path);

    std::string m_path;
    FileVersion m_loadedVersion{};
    DataModule::PatientDataSet m_dataSet;
    const DataModule::InstanceDataRow* m_instance = nullptr;
    // Keeps the loaded file alive once a save has taken its name.
    Platform::File m_replacedSource;
};

}  // namespace Editor
