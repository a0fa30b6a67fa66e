// A page for each selected file, with all its elements as a tree.

#include <filesystem>

#include "datamodel/values/CharConverter.h"
#include "shell/KestrinShell.h"
#include "shell/KestrinShellTreeView.h"

namespace Kestrin {
namespace {

using BrelmontDental::DataModule::DecodeUndeclaredText;

constexpr int mostPages = 101;

class PropertyPage final : public ComObject<IPropertyPage> {
  public:
    PropertyPage(Module& module, const std::string& path)
        : ComObject(module),
          m_path(path),
          m_title(DecodeUndeclaredText(std::filesystem::path(path).stem().string())) {}

    const std::string& GetTitle() const noexcept override { return m_title; }
    const std::string& GetPath() const noexcept override { return m_path; }

    const TreeControl& GetTree() noexcept override {
        if (std::exchange(m_isFilled, true)) return m_tree;
        Guard([this] {
            FillDataSetTree(m_tree, m_path);
            return S_OK;
        });
        return m_tree;
    }

  private:
    const std::string m_path;
    const std::string m_title;
    TreeControl m_tree;
    bool m_isFilled = false;
};

}  // namespace

HRESULT CKestrinShell::AddPages(const AddPage& addPage) noexcept {
    return Guard([&] {
        int count = 0;
        for (const std::string& path : m_selectedFiles) {
            if (count == mostPages) break;
            if (addPage(ComPtr<IPropertyPage>(new PropertyPage(m_module, path)))) ++count;
        }
        return S_OK;
    });
}

}  // namespace Kestrin
