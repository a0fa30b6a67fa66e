#include "shell/KestrinShell.h"

#include <cstring>
#include <filesystem>

#include "datamodel/values/CharConverter.h"
#include "shell/DataSetSummary.h"

namespace Kestrin {
namespace {

using BrelmontDental::DataModule::DecodeUndeclaredText;

constexpr std::size_t longestInfoTip = 1024;

std::string MakeAbsolute(const std::string& path) {
    std::error_code error;
    return std::filesystem::absolute(path, error).string();
}

std::string FirstCharacters(const std::string& utf8, std::size_t count) {
    for (std::size_t i = 0; i < utf8.size(); ++i) {
        const bool beginsCharacter = (utf8[i] & 0xC0) != 0x80;
        if (beginsCharacter && count-- == 0) return utf8.substr(0, i);
    }
    return utf8;
}

}  // namespace

void* CKestrinShell::FindInterface(const Guid& interface) {
    if (interface == IExtractImage::iid) return static_cast<IExtractImage*>(this);
    return ComObject::FindInterface(interface);
}

HRESULT CKestrinShell::Initialize(const IDropList* selection) noexcept {
    return Guard([&] {
        if (!selection || selection->GetCount() == 0) return E_INVALIDARG;
        m_selectedFiles.clear();
        for (std::size_t i = 0; i < selection->GetCount(); ++i) {
            const std::optional<std::string> path = selection->GetName(i);
            if (path && IsDicomFile(*path)) m_selectedFiles.push_back(MakeAbsolute(*path));
        }
        return m_selectedFiles.empty() ? E_INVALIDARG : S_OK;
    });
}

HRESULT CKestrinShell::Load(const std::string& path) noexcept {
    return Guard([&] {
        m_path = MakeAbsolute(path);
        return IsDicomFile(m_path) ? S_OK : E_NOTIMPL;
    });
}

HRESULT CKestrinShell::GetInfoTip(std::uint32_t, char** tip) noexcept {
    if (!tip) return E_POINTER;
    *tip = nullptr;
    return Guard([&] {
        DicomDataSet dataSet;
        if (!dataSet.Load(m_path)) return E_FAIL;
        const std::string text = "DICOM file: " + DecodeUndeclaredText(m_path) + "\n" + dataSet.GetSummary();
        *tip = ::strdup(FirstCharacters(text, longestInfoTip).c_str());
        return *tip ? S_OK : E_OUTOFMEMORY;
    });
}

HRESULT CKestrinShell::GetInfoFlags(std::uint32_t* flags) noexcept {
    if (!flags) return E_FAIL;
    *flags = m_path.empty() ? 0 : QITIPF_USESLOWTIP;
    return S_OK;
}

}  // namespace Kestrin
