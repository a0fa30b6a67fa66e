#include "shell/Registration.h"

#include <vector>

#include "platform/Settings.h"
#include "shell/Registry.h"
#include "shell/com/ShellInterfaces.h"

namespace Kestrin {
namespace {

constexpr char classesRoot[] = "HKEY_CLASSES_ROOT\\";
constexpr char approvedKey[] =
    "HKEY_LOCAL_MACHINE\\Software\\Microsoft\\Windows\\CurrentVersion\\Shell Extensions\\Approved";
constexpr char approvalText[] = "Kestrin: thumbnails, columns, properties and tools for DICOM files";

constexpr const char* extensions[] = {".dcm", ".dicom", ".pano",   ".qvt",    ".ceph", ".yrm", ".sc",
                                      ".cr",  ".io",    ".crceph", ".crpano", ".crio", ".dx",  ".vl"};

// The keys above the one of a row are made with it, and stay.
struct ScriptRow {
    enum Ownership {
        Replaced,  // written anew, and removed
        Created,   // made when it is missing, and removed
        Shared,    // made when it is missing; only the value is removed
    };

    Ownership ownership;
    std::string key;
    std::string data;
    std::string name{};
};

std::vector<ScriptRow> MakeScript(const std::string& modulePath) {
    const std::string classId = CLSID_KestrinShell.ToString();
    const std::string server = "CLSID\\" + classId + "\\InprocServer32";
    std::vector<ScriptRow> script = {
        {ScriptRow::Replaced, "CLSID\\" + classId, "KestrinShell Class"},
        {ScriptRow::Created, server, modulePath},
        {ScriptRow::Created, server, "Apartment", "ThreadingModel"},
        {ScriptRow::Replaced, "Folder\\ShellEx\\ColumnHandlers\\" + classId, "Dicom Column extension"},
    };
    for (const char* extension : extensions) script.push_back({ScriptRow::Shared, extension, "DicomDataset"});
    // "*" is every file: the content tells which are DICOM.
    for (const std::string handlers : {"DicomDataset\\ShellEx\\", "*\\ShellEx\\"}) {
        script.push_back({ScriptRow::Created, handlers + "{BB2E617C-0920-11d1-9A0B-00C04FC2D6C1}", classId});
        script.push_back({ScriptRow::Created, handlers + "{00021500-0000-0000-C000-000000000046}", classId});
        script.push_back({ScriptRow::Replaced, handlers + "ContextMenuHandlers\\KestrinShell", classId});
        script.push_back({ScriptRow::Replaced, handlers + "PropertySheetHandlers\\KestrinShell", classId});
    }
    return script;
}

}  // namespace

std::string GetRegistryFile() { return Platform::UserSettingsFolder() + "/registry.ini"; }

HRESULT RegisterServer(const std::string& registryFile, const std::string& modulePath) {
    Registry registry(registryFile);
    if (!registry.Open()) return E_ACCESSDENIED;
    registry.SetValue(approvedKey, CLSID_KestrinShell.ToString(), approvalText);
    for (const ScriptRow& row : MakeScript(modulePath)) {
        if (row.ownership == ScriptRow::Replaced) registry.DeleteKey(classesRoot + row.key);
        registry.SetValue(classesRoot + row.key, row.name, row.data);
    }
    return registry.Save() ? S_OK : E_ACCESSDENIED;
}

HRESULT UnregisterServer(const std::string& registryFile) {
    Registry registry(registryFile);
    if (!registry.Open() || !registry.DeleteValue(approvedKey, CLSID_KestrinShell.ToString()))
        return E_ACCESSDENIED;
    for (const ScriptRow& row : MakeScript({})) {
        if (row.ownership == ScriptRow::Shared)
            registry.DeleteValue(classesRoot + row.key, row.name);
        else
            registry.DeleteKey(classesRoot + row.key);
    }
    return registry.Save() ? S_OK : E_ACCESSDENIED;
}

}  // namespace Kestrin
