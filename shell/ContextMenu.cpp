// The submenu "Dicom Tools..." and its verbs.

#include <algorithm>
#include <iterator>

#include "datamodel/values/Paths.h"
#include "platform/Process.h"
#include "shell/FileActions.h"
#include "shell/KestrinShell.h"

namespace Kestrin {
namespace {

using Path = const std::string&;

// A verb has an action of ours for each file, or a program beside the library: one to open all files with, or
// the validator, which reports on each.
struct VerbRow {
    enum Use { Open, Verify, VerifyVerbosely };

    const char* text;
    const char* help;  // %d is the number of files
    bool (*action)(Path) = nullptr;
    const char* program = nullptr;
    Use use = Open;
};

constexpr const char* verifier = "dciodvfy";

// In the order of their numbers.
// clang-format off
constexpr VerbRow verbs[] = {
    {"Dump as Text (with offsets)",    "Dump of %d Dicom file(s) as text file(s) with offsets",    [](Path path) { return DumpDicomFile(path, false, true); }},
    {"Dump as Text (without offsets)", "Dump of %d Dicom file(s) as text file(s) without offsets", [](Path path) { return DumpDicomFile(path, false, false); }},
    {"Dump as XML",                    "Dump of %d Dicom file(s) as xml file(s)",         [](Path path) { return DumpDicomFile(path, true, false); }},
    {"Export image as JPEG",           "Export of %d Dicom file(s) as jpeg files",        ExportImageAsJpeg},
    {"Export image as TIFF",           "Dump of %d Dicom file(s) as tiff file(s)",        ExportImageAsTiff},
    {"Export image as BMP",            "Dump of %d Dicom file(s) as bmp file(s)",         ExportImageAsBmp},
    {"Decompress",                     "Decompression of %d Dicom file(s)",               DecompressDicomFile},
    {"Compress (JPEG Lossless)",       "Compression (JPEG lossless) of %d Dicom file(s)", [](Path path) { return CompressDicomFile(path, false); }},
    {"Compress (JPEG Lossy)",          "Compression (JPEG lossy) of %d Dicom file(s)",    [](Path path) { return CompressDicomFile(path, true); }},
    {"Extract icon as JPEG",           "Extract icon of %d Dicom file(s) as jpeg files",  ExportIconAsJpeg},
    {"Extract icon as TIFF",           "Extract icon of %d Dicom file(s) as tiff files",  ExportIconAsTiff},
    {"Extract icon as BMP",            "Extract icon of %d Dicom file(s) as bmp files",   ExportIconAsBmp},
    {"Launch Lumivo",                  "View of %d Dicom file(s)",                        nullptr, "Lumivo"},
    {"Launch Mordal",                  "Edition of %d Dicom file(s)",                     nullptr, "Mordal"},
    {"Launch Oravex",                  "Processing of %d Dicom file(s)",                  nullptr, "Oravex"},
    {"Launch DicomVerify",             "Verification of %d Dicom file(s)",                nullptr, verifier, VerbRow::Verify},
    {"Launch DicomVerify verbosely",   "Verification of %d Dicom file(s) verbosely",      nullptr, verifier, VerbRow::VerifyVerbosely},
};

constexpr int separator = -1;
constexpr int positions[] = {
    1, 0, 2,    separator,
    3, 4, 5,    separator,
    6, 7, 8,    separator,
    9, 10, 11,  separator,
    12, 13, 14, separator,
    15, 16,
};
// clang-format on

// A file that fails, in whatever way, does not stop those after it.
template <typename Action>
HRESULT ForEachFile(const std::vector<std::string>& files, Action action) {
    for (Path path : files) Guard([&] { return action(path) ? S_OK : E_FAIL; });
    return S_OK;
}

}  // namespace

std::string CKestrinShell::FindSiblingFile(const std::string& name) const {
    const std::string folder = m_module.GetFolder();
    return !folder.empty() && BrelmontDental::DataModule::IsFile(folder + name) ? folder + name : "";
}

HRESULT CKestrinShell::QueryContextMenu(Menu& menu, std::size_t index, std::uint32_t firstId, std::uint32_t,
                                        std::uint32_t flags) noexcept {
    if (flags & CMF_DEFAULTONLY) return S_OK;
    return Guard([&] {
        MenuItem tools{.text = "Dicom Tools..."};
        for (const int number : positions) {
            if (number == separator) {
                tools.submenu.push_back({.isSeparator = true});
                continue;
            }
            const VerbRow& verb = verbs[number];
            tools.submenu.push_back({.text = verb.text,
                                     .id = firstId + number,
                                     .isGreyed = verb.program && FindSiblingFile(verb.program).empty()});
        }
        menu.insert(menu.begin() + std::min(index, menu.size()), std::move(tools));
        return static_cast<HRESULT>(std::size(positions));
    });
}

HRESULT CKestrinShell::InvokeCommand(const Verb& asked) noexcept {
    const std::uint32_t* const number = std::get_if<std::uint32_t>(&asked);
    if (!number || *number >= std::size(verbs)) return E_INVALIDARG;
    const VerbRow& verb = verbs[*number];
    return Guard([&] {
        if (!verb.program) return ForEachFile(m_selectedFiles, verb.action);
        const std::string program = FindSiblingFile(verb.program);
        if (verb.use == VerbRow::Open)
            return !program.empty() && Platform::LaunchDetached(program, m_selectedFiles) ? S_OK
                                                                                          : E_INVALIDARG;
        if (program.empty()) return S_OK;
        return ForEachFile(m_selectedFiles, [&](Path path) {
            return VerifyDicomFile(program, path, verb.use == VerbRow::VerifyVerbosely);
        });
    });
}

HRESULT CKestrinShell::GetCommandString(std::uint32_t verb, std::uint32_t request, char* buffer,
                                        std::size_t size) noexcept {
    if (verb >= std::size(verbs) || !(request & (GCS_HELPTEXT | GCS_UNICODE))) return E_INVALIDARG;
    if (!buffer) return E_POINTER;
    std::snprintf(buffer, size, verbs[verb].help, static_cast<int>(m_selectedFiles.size()));
    return S_OK;
}

}  // namespace Kestrin
