#pragma once

// The object behind all interfaces of the extension. It is offered every file and takes those that are DICOM
// by their content. The operations of an interface stand in the source that is named beside them.

#include <string>
#include <vector>

#include "shell/Module.h"
#include "shell/com/ShellInterfaces.h"

namespace Kestrin {

class CKestrinShell final : public ComObject<IShellExtInit, IPersistFile, IContextMenu, IExtractImage2,
                                             IColumnProvider, IQueryInfo, IShellPropSheetExt> {
  public:
    explicit CKestrinShell(Module& module) : ComObject(module) {}

    // KestrinShell.cpp
    HRESULT Initialize(const IDropList* selection) noexcept override;
    HRESULT GetClassID(Guid&) noexcept override { return E_NOTIMPL; }
    HRESULT IsDirty() noexcept override { return E_NOTIMPL; }
    HRESULT Load(const std::string& path) noexcept override;
    HRESULT Save(const std::string&) noexcept override { return E_NOTIMPL; }
    HRESULT SaveCompleted(const std::string&) noexcept override { return E_NOTIMPL; }
    HRESULT GetCurFile(std::string&) noexcept override { return E_NOTIMPL; }
    HRESULT GetInfoTip(std::uint32_t flags, char** tip) noexcept override;
    HRESULT GetInfoFlags(std::uint32_t* flags) noexcept override;

    // ContextMenu.cpp
    HRESULT QueryContextMenu(Menu& menu, std::size_t index, std::uint32_t firstId, std::uint32_t lastId,
                             std::uint32_t flags) noexcept override;
    HRESULT InvokeCommand(const Verb& verb) noexcept override;
    HRESULT GetCommandString(std::uint32_t verb, std::uint32_t request, char* buffer,
                             std::size_t size) noexcept override;

    // Thumbnail.cpp
    HRESULT GetLocation(ThumbnailSize size, std::uint32_t flags) noexcept override;
    HRESULT Extract(BitmapHandle& bitmap) noexcept override;
    HRESULT GetDateStamp(std::timespec& time) noexcept override;

    // Columns.cpp
    HRESULT Initialize(const std::string&) noexcept override { return S_OK; }
    HRESULT GetColumnInfo(std::uint32_t index, ColumnInfo& info) noexcept override;
    HRESULT GetItemData(const ColumnId& column, const ColumnData& file, Variant& value) noexcept override;

    // PropertyPage.cpp
    HRESULT AddPages(const AddPage& addPage) noexcept override;
    HRESULT ReplacePage(std::uint32_t, const AddPage&) noexcept override { return E_NOTIMPL; }

  private:
    void* FindInterface(const Guid& interface) override;
    // The path of a file beside the library; empty when there is none.
    std::string FindSiblingFile(const std::string& name) const;

    // All paths are absolute, so that no program takes one for an option.
    std::vector<std::string> m_selectedFiles;
    std::string m_path;
    ThumbnailSize m_thumbnailSize;
};

}  // namespace Kestrin
