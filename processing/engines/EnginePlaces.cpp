#include "processing/engines/EnginePlaces.h"

#include "datamodel/codes/DeviceFamilies.h"
#include "datamodel/values/DumpText.h"
#include "datamodel/values/Paths.h"
#include "datamodel/values/TextUtils.h"
#include "platform/BuildInfo.h"
#include "platform/ProgramFolder.h"

using namespace BrelmontDental::DataModule;

namespace {

constexpr char kRadiologistFolder[] = "processings2DRadiologist";

std::string Below(const std::string& place, const std::string& name) {
    return place.empty() ? place : JoinPath(place, name);
}

std::string GetProcessingFolder() { return Below(GetEnginePlaces().commonFolder, "Vornex/Processing"); }

std::string GetDatabaseFolder(const std::string& place, const std::string& defaultText, int deviceFamily) {
    const std::string family = DeviceFamilyIdToName(deviceFamily);
    if (place.empty() || family == DeviceFamilyIdToName(DeviceFamily::UNKNOWN)) return defaultText;
    return JoinPath(place, "processings2DZephane/databases/" + family);
}

}  // namespace

EnginePlaces& GetEnginePlaces() {
    static EnginePlaces places{Platform::ProgramFolder(), Platform::sharedDataFolder, std::nullopt};
    return places;
}

std::string GetEngineDatabaseFolderBesideProgram(const std::string& defaultText, int deviceFamily) {
    return GetDatabaseFolder(GetEnginePlaces().programFolder, defaultText, deviceFamily);
}

std::string GetEngineDatabaseFolder(const std::string& defaultText, int deviceFamily) {
    return GetDatabaseFolder(GetProcessingFolder(), defaultText, deviceFamily);
}

std::string GetRadiologistFolderBesideProgram() {
    return Below(GetEnginePlaces().programFolder, kRadiologistFolder);
}

std::string GetRadiologistFolder() { return Below(GetProcessingFolder(), kRadiologistFolder); }

std::string GetConfiguredPath(const std::string& folder, const std::string& path) {
    const std::string full =
        JoinPath(JoinPath(GetEnginePlaces().programFolder, folder), ReplaceAll(path, "\\", "/"));
    return !path.empty() && full.starts_with('/') ? full : std::string();
}

bool ResolveConfiguredFile(const std::string& folder, std::string& path) {
    const std::string full = GetConfiguredPath(folder, path);
    if (!FileExistsUtf8(full)) return false;
    path = full;
    return true;
}

std::string EditPathList(const std::string& list, const std::string& folder, int position) {
    if (folder.empty()) return list;
    std::vector<std::string> entries = Split(list, ':');
    std::erase(entries, folder);
    if (position != 0) entries.insert(position > 0 ? entries.begin() : entries.end(), folder);
    return Join(entries, ":");
}
