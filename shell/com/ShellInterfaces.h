#pragma once

// What a file manager may ask of the extension. It makes one object for each use and calls it from one thread
// at a time:
//   menu, property pages   IShellExtInit::Initialize, then IContextMenu or IShellPropSheetExt
//   thumbnail, infotip     IPersistFile::Load, then IExtractImage or IQueryInfo
//   columns                IColumnProvider alone
// Texts are UTF-8. Paths are the bytes that the system has, and may be no text at all.

#include <cstddef>
#include <cstdint>
#include <ctime>
#include <functional>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "shell/com/Com.h"
#include "shell/com/DibSection.h"

namespace Kestrin {

// As Platform::LibraryFileName takes it.
inline constexpr char libraryName[] = "KestrinShell";

// The extension's one class; also the property set of its columns.
inline constexpr Guid CLSID_KestrinShell{0xA7C26718AAF34EA9, 0xA9D1DB5A26EA56FB};

// The selected files, in the host's order.
struct IDropList {
    virtual ~IDropList() = default;
    virtual std::size_t GetCount() const = 0;
    // Nothing for a file without a path on this machine.
    virtual std::optional<std::string> GetName(std::size_t index) const = 0;
};

struct IShellExtInit : IUnknown {
    static constexpr Guid iid{0x46AB5CA72C9E4378, 0x886063CE4A984147};

    // E_INVALIDARG when the selection has nothing for the extension.
    virtual HRESULT Initialize(const IDropList* selection) noexcept = 0;
};

struct IPersistFile : IUnknown {
    static constexpr Guid iid{0x3803E0B36177449D, 0x99098CB7FCB78373};

    virtual HRESULT GetClassID(Guid& classId) noexcept = 0;
    virtual HRESULT IsDirty() noexcept = 0;
    // E_NOTIMPL when the file is nothing for the extension.
    virtual HRESULT Load(const std::string& path) noexcept = 0;
    virtual HRESULT Save(const std::string& path) noexcept = 0;
    virtual HRESULT SaveCompleted(const std::string& path) noexcept = 0;
    virtual HRESULT GetCurFile(std::string& path) noexcept = 0;
};

struct MenuItem {
    std::string text{};
    std::uint32_t id = 0;
    bool isSeparator = false;
    bool isGreyed = false;
    std::vector<MenuItem> submenu{};
};
using Menu = std::vector<MenuItem>;

// The host wants nothing but the entry for a double click.
inline constexpr std::uint32_t CMF_DEFAULTONLY = 1;

// What GetCommandString is asked for; the last one combines with the others.
inline constexpr std::uint32_t GCS_VERB = 0;
inline constexpr std::uint32_t GCS_HELPTEXT = 1;
inline constexpr std::uint32_t GCS_VALIDATE = 2;
inline constexpr std::uint32_t GCS_UNICODE = 4;

// A verb is the id of its entry less the first id, or a name.
using Verb = std::variant<std::uint32_t, std::string>;

struct IContextMenu : IUnknown {
    static constexpr Guid iid{0x0ED41CE9F9B64F99, 0xBE7A46405CB5674F};

    // Inserts entries before the index. A success tells how many ids, from the first on, the host must leave
    // to the extension.
    virtual HRESULT QueryContextMenu(Menu& menu, std::size_t index, std::uint32_t firstId,
                                     std::uint32_t lastId, std::uint32_t flags) noexcept = 0;
    // Returns when the work is done.
    virtual HRESULT InvokeCommand(const Verb& verb) noexcept = 0;
    // The size counts the zero at the end.
    virtual HRESULT GetCommandString(std::uint32_t verb, std::uint32_t request, char* buffer,
                                     std::size_t size) noexcept = 0;
};

struct ThumbnailSize {
    std::int32_t width = 0;
    std::int32_t height = 0;
};

// The host can call Extract on another thread; E_PENDING asks it to.
inline constexpr std::uint32_t IEIFLAG_ASYNC = 1;

struct IExtractImage : IUnknown {
    static constexpr Guid iid{0xBB2E617C092011D1, 0x9A0B00C04FC2D6C1};

    // Tells the box that the picture must fit.
    virtual HRESULT GetLocation(ThumbnailSize size, std::uint32_t flags) noexcept = 0;
    // A file without a picture is a success with a null bitmap.
    virtual HRESULT Extract(BitmapHandle& bitmap) noexcept = 0;
};

struct IExtractImage2 : IExtractImage {
    static constexpr Guid iid{0xCBEC8D8324E5438B, 0x9D2ABFD19875ED61};

    // When the file was last written.
    virtual HRESULT GetDateStamp(std::timespec& time) noexcept = 0;
};

struct ColumnId {
    Guid propertySet;
    std::uint32_t property = 0;
};

enum VariantType : std::uint16_t { VT_DATE = 7, VT_INT = 22, VT_LPSTR = 30 };
enum ColumnAlignment : std::uint32_t { LVCFMT_LEFT = 0, LVCFMT_RIGHT = 1 };
enum ColumnState : std::uint32_t {
    SHCOLSTATE_TYPE_STR = 1,
    SHCOLSTATE_TYPE_INT = 2,
    SHCOLSTATE_TYPE_DATE = 3,
    SHCOLSTATE_SLOW = 0x20,  // to be asked for in the background
};

struct ColumnInfo {
    ColumnId id;
    VariantType type = VT_LPSTR;
    ColumnAlignment alignment = LVCFMT_LEFT;
    std::uint32_t width = 0;  // in characters
    std::uint32_t state = 0;
    std::string title;
    std::string description;
};

inline constexpr std::uint32_t FILE_ATTRIBUTE_DIRECTORY = 0x10;
inline constexpr std::uint32_t FILE_ATTRIBUTE_OFFLINE = 0x1000;

struct ColumnData {
    std::string path;
    std::uint32_t attributes = 0;
};

// A time of the calendar, in no time zone.
struct VariantDate {
    // The day that the count starts with, 1899-12-30, lies so many days before 1970.
    static constexpr int daysBefore1970 = 25569;
    static constexpr int secondsPerDay = 24 * 60 * 60;

    double days = 0;
};

using Variant = std::variant<std::monostate, std::string, std::int32_t, VariantDate>;

struct IColumnProvider : IUnknown {
    static constexpr Guid iid{0x5906F1415C3E40CF, 0xAB773A7A1ADB72B4};

    virtual HRESULT Initialize(const std::string& folder) noexcept = 0;
    // S_FALSE past the last column.
    virtual HRESULT GetColumnInfo(std::uint32_t index, ColumnInfo& info) noexcept = 0;
    // S_FALSE, and the value stays, when there is nothing to show. A text column has a value, if only an
    // empty one, for every file that the extension can read.
    virtual HRESULT GetItemData(const ColumnId& column, const ColumnData& file, Variant& value) noexcept = 0;
};

// The tip takes a while to make.
inline constexpr std::uint32_t QITIPF_USESLOWTIP = 8;

struct IQueryInfo : IUnknown {
    static constexpr Guid iid{0x0002150000000000, 0xC000000000000046};

    // The caller gives the text to std::free.
    virtual HRESULT GetInfoTip(std::uint32_t flags, char** tip) noexcept = 0;
    virtual HRESULT GetInfoFlags(std::uint32_t* flags) noexcept = 0;
};

struct TreeItem {
    std::string text{};
    int image = 0;
    bool isExpanded = false;
    std::vector<TreeItem> children{};
};

struct TreeControl {
    static constexpr int imageSize = 16;

    // The pictures side by side, in 24 bits; magenta is transparent. Empty when the rows have none.
    DibSection images;
    std::vector<TreeItem> items;
};

// A page among the properties of a file: the path, and a tree below it.
struct IPropertyPage : IUnknown {
    static constexpr Guid iid{0x9CA818A0D61240BB, 0xB7B7AE356CE94C06};

    // For the tab.
    virtual const std::string& GetTitle() const noexcept = 0;
    virtual const std::string& GetPath() const noexcept = 0;
    // The first call reads the file, so ask when the page is shown.
    virtual const TreeControl& GetTree() noexcept = 0;
};

struct IShellPropSheetExt : IUnknown {
    static constexpr Guid iid{0xE1E5239274004C7C, 0xBE59A10DC4065ED3};

    // False when the host does not take the page.
    using AddPage = std::function<bool(const ComPtr<IPropertyPage>& page)>;

    virtual HRESULT AddPages(const AddPage& addPage) noexcept = 0;
    virtual HRESULT ReplacePage(std::uint32_t pageId, const AddPage& replaceWith) noexcept = 0;
};

}  // namespace Kestrin

// All that the library shows.
#pragma GCC visibility push(default)
extern "C" {
Kestrin::HRESULT DllGetClassObject(const Kestrin::Guid& classId, const Kestrin::Guid& interface,
                                   void** object) noexcept;
// S_OK when there is no object, no page and no lock; else S_FALSE.
Kestrin::HRESULT DllCanUnloadNow() noexcept;
// Both give E_ACCESSDENIED when the registry cannot be written, the second also when nothing is registered.
Kestrin::HRESULT DllRegisterServer() noexcept;
Kestrin::HRESULT DllUnregisterServer() noexcept;
}
#pragma GCC visibility pop
