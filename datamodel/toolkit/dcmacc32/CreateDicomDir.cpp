// Makes the DICOMDIR of a folder.

#include <algorithm>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <string>
#include <string_view>
#include <system_error>
#include <vector>

#include "datamodel/dicomcodec/dicomdir/DirectoryRecords.h"
#include "datamodel/dictionary/AttributeIds.h"
#include "datamodel/toolkit/dcmacc32/Exports.h"
#include "datamodel/toolkit/dcmacc32/ReferencedFile.h"
#include "datamodel/values/TextUtils.h"

using namespace BrelmontDental::DataModule;
using namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule;

namespace {

namespace fs = std::filesystem;
using Type = DirectoryRecordType;

constexpr std::string_view directoryName = "DICOMDIR";
constexpr std::string_view mediaProfiles[] = {"STD-GEN-CD", "STD-GEN-DVD-RAM", "STD-DEN-CD"};

// A name that a reader of the DICOMDIR gets back as it is on disk: blanks at its ends count as padding there.
bool CanBeReferenced(const std::string& name) {
    return name.find(valueSeparator) == std::string::npos && Trim(name) == name;
}

bool IsMediaName(const std::string& name) {
    constexpr std::size_t longestName = 8;
    constexpr std::string_view characters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_";
    return name.size() <= longestName && name.find_first_not_of(characters) == std::string::npos;
}

class DirectoryCreator {
  public:
    DirectoryCreator(fs::path folder, bool forMedia) : m_folder(std::move(folder)), m_forMedia(forMedia) {}

    bool Create() {
        if (!AddFolder(m_folder)) return false;
        if (m_root.lower.empty()) return Refuse("holds no DICOM file to list");
        m_path = {std::string(directoryName)};
        return WriteDicomDir((m_folder / directoryName).string(), m_root, {}) || Refuse("cannot be written");
    }

  private:
    // Says what is wrong with the entry at hand, for among hundreds of files nobody would find it.
    bool Refuse(const std::string& reason) const {
        const fs::path entry = m_path.empty() ? m_folder : m_folder / Join(m_path, "/");
        std::fprintf(stderr, "%s: %s\n", entry.c_str(), reason.c_str());
        return false;
    }

    // Goes through the entries in the order of their names. False when something in the folder cannot be read
    // or listed: a DICOMDIR that lacks a file looks as if it were complete.
    bool AddFolder(const fs::path& folder) {
        std::error_code error;
        std::vector<std::string> names;
        for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
            names.push_back(entry->path().filename().string());
        if (error) return Refuse("cannot be listed: " + error.message());
        std::sort(names.begin(), names.end());
        return std::all_of(names.begin(), names.end(), [&](const std::string& name) {
            m_path.push_back(name);
            const bool added = AddEntry(folder / name);
            m_path.pop_back();
            return added;
        });
    }

    bool AddEntry(const fs::path& path) {
        std::error_code error;
        if (fs::symlink_status(path, error).type() == fs::file_type::directory) return AddFolder(path);
        return !fs::is_regular_file(path, error) || AddFile(path.string());
    }

    bool AddFile(const std::string& path) {
        ReferencedFile file(path);
        switch (file.GetKind()) {
            case ReferencedFile::Kind::Instance:
                return AcceptsFile(file) &&
                       (AddRecords(file) || Refuse("has values that do not fit into a record"));
            case ReferencedFile::Kind::Unreadable:
                return EqualsNoCase(m_path.back(), directoryName) || Refuse("is damaged or cannot be read");
            case ReferencedFile::Kind::Unidentified:
                return EqualsNoCase(m_path.back(), directoryName) ||
                       Refuse("lacks the UID of its study, series, instance or SOP class");
            default:
                return true;
        }
    }

    bool AcceptsFile(const ReferencedFile& file) const {
        constexpr std::size_t deepestPath = 8;
        if (m_path.size() == 1 && m_path.front() == directoryName)
            return Refuse("is an image, which the new directory would replace");
        if (!std::all_of(m_path.begin(), m_path.end(), CanBeReferenced))
            return Refuse("has a backslash in its path, or a blank at the end or start of a name");
        const bool suitsMedia = m_path.size() <= deepestPath && file.IsExplicitLittleEndian() &&
                                std::all_of(m_path.begin(), m_path.end(), IsMediaName);
        return !m_forMedia || suitsMedia ||
               Refuse("has a name or a transfer syntax that the profile forbids");
    }

    bool AddRecords(ReferencedFile& file) {
        const std::string study = file.GetText(AttributeId::StudyInstanceUID);
        const std::string series = file.GetText(AttributeId::SeriesInstanceUID);
        NewDirectoryRecord* record = &m_root;
        const auto descend = [&](const std::string& key, Type::Enum type) {
            record = &record->FindOrAdd(key, type);
            return !record->values.IsEmpty() || file.FillRecord(type, record->values);
        };
        if (!descend(file.GetPatientKey(), Type::Patient) || !descend(study, Type::Study) ||
            !descend(series, Type::Series) || !descend(Join(m_path, "/"), file.GetRecordType()))
            return false;
        file.FillReference(m_path, record->values);
        return true;
    }

    fs::path m_folder;
    bool m_forMedia;
    // Names that lead from the folder to the entry at hand
    std::vector<std::string> m_path;
    NewDirectoryRecord m_root;
};

}  // namespace

int dcCreateDicomdir(const char* folder, const char* profile, int) {
    if (!folder) return 0;
    const std::string_view name = profile ? profile : "";
    const bool forMedia =
        std::find(std::begin(mediaProfiles), std::end(mediaProfiles), name) != std::end(mediaProfiles);
    if (!forMedia && !name.empty()) return 0;
    try {
        return DirectoryCreator(folder, forMedia).Create();
    } catch (const std::exception&) {
        return 0;
    }
}
