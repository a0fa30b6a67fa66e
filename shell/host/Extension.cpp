#include "shell/host/Extension.h"

#include <algorithm>
#include <cmath>

namespace Kestrin {
namespace {

class PathList : public IDropList {
  public:
    explicit PathList(const std::vector<std::string>& paths) : m_paths(paths) {}

    std::size_t GetCount() const override { return m_paths.size(); }
    std::optional<std::string> GetName(std::size_t index) const override { return m_paths[index]; }

  private:
    const std::vector<std::string>& m_paths;
};

std::string ToText(std::monostate) { return {}; }
std::string ToText(const std::string& text) { return ToOneLine(text); }
std::string ToText(std::int32_t number) { return std::to_string(number); }

std::string ToText(VariantDate date) {
    const std::time_t seconds =
        std::llround((date.days - VariantDate::daysBefore1970) * VariantDate::secondsPerDay);
    const bool hasTime = seconds % VariantDate::secondsPerDay != 0;
    std::tm time{};
    ::gmtime_r(&seconds, &time);
    char text[32];
    return {text, std::strftime(text, sizeof text, hasTime ? "%F %T" : "%F", &time)};
}

}  // namespace

template <typename Interface>
ComPtr<Interface> Extension::Create() const {
    const auto factory = ComPtr<IClassFactory>::From([this](const Guid& interface, void** object) {
        return m_getClassObject(CLSID_KestrinShell, interface, object);
    });
    return ComPtr<Interface>::From([&factory](const Guid& interface, void** object) {
        return factory ? factory->CreateInstance(interface, object) : E_FAIL;
    });
}

bool Extension::Open(const std::string& folder) {
    if (!m_library.Open(folder + "/" + Platform::LibraryFileName(libraryName)) ||
        !m_library.Bind(m_getClassObject, "DllGetClassObject") ||
        !m_library.Bind(m_canUnloadNow, "DllCanUnloadNow") ||
        !m_library.Bind(m_register, "DllRegisterServer") ||
        !m_library.Bind(m_unregister, "DllUnregisterServer"))
        return false;
    const auto provider = Create<IColumnProvider>();
    if (!provider) return false;
    m_columns.clear();
    for (ColumnInfo info; provider->GetColumnInfo(m_columns.size(), info) == S_OK;) m_columns.push_back(info);
    return true;
}

ComPtr<IShellExtInit> Extension::Select(const std::vector<std::string>& paths) const {
    const PathList selection(paths);
    const auto object = Create<IShellExtInit>();
    return object && object->Initialize(&selection) == S_OK ? object : ComPtr<IShellExtInit>();
}

ComPtr<IPersistFile> Extension::Load(const std::string& path) const {
    const auto object = Create<IPersistFile>();
    return object && object->Load(path) == S_OK ? object : ComPtr<IPersistFile>();
}

std::vector<ComPtr<IPropertyPage>> Extension::GetPages(const std::vector<std::string>& paths) const {
    std::vector<ComPtr<IPropertyPage>> pages;
    if (const auto sheet = Select(paths).As<IShellPropSheetExt>()) {
        sheet->AddPages([&pages](const ComPtr<IPropertyPage>& page) {
            pages.push_back(page);
            return true;
        });
    }
    return pages;
}

std::vector<std::string> Extension::ReadColumns(const ColumnData& file) const {
    const auto provider = Create<IColumnProvider>();
    if (!provider || Failed(provider->Initialize(file.path.substr(0, file.path.rfind('/') + 1)))) return {};
    std::vector<std::string> texts;
    for (const ColumnInfo& column : m_columns) {
        Variant value;
        // The extension keeps nothing of a file that it cannot read, and would try again for each column.
        if (provider->GetItemData(column.id, file, value) != S_OK && column.type == VT_LPSTR) return {};
        texts.push_back(std::visit([](const auto& held) { return ToText(held); }, value));
    }
    return texts;
}

Menu GetMenu(const ComPtr<IContextMenu>& tools) {
    Menu menu;
    tools->QueryContextMenu(menu, 0, 0, UINT16_MAX, 0);
    return menu;
}

std::string GetHelpText(const ComPtr<IContextMenu>& tools, std::uint32_t verb) {
    char text[256] = {};
    tools->GetCommandString(verb, GCS_HELPTEXT, text, sizeof text);
    return text;
}

std::string ToOneLine(std::string_view text) {
    std::string line(text);
    std::ranges::replace_if(
        line, [](unsigned char c) { return c < ' ' || c == 0x7F; }, ' ');
    return line;
}

}  // namespace Kestrin
