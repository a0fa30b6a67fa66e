// The context menu. A verb runs in a process of its own, so that a long one does not freeze the window.

#include <libcaja-extension/caja-menu-provider.h>

#include "platform/Process.h"
#include "shell/caja/Providers.h"

namespace Kestrin::Caja {
namespace {

using Paths = std::shared_ptr<const std::vector<std::string>>;

// Caja gives its extensions no separators; a greyed line stands for one.
constexpr char separatorText[] = "────────────────────────";

void StartVerb(std::uint32_t verb, const std::vector<std::string>& paths) {
    std::vector<std::string> arguments = {"run", std::to_string(verb)};
    arguments.insert(arguments.end(), paths.begin(), paths.end());
    const std::string program = GetProgramFolder() + "/Kestrin";
    if (!Platform::LaunchDetached(program, arguments)) g_warning("Kestrin: cannot start %s", program.c_str());
}

CajaMenuItem* MakeItem(const MenuItem& entry, const std::string& name, const ComPtr<IContextMenu>& tools,
                       const Paths& paths) {
    const bool isVerb = !entry.isSeparator && entry.submenu.empty();
    CajaMenuItem* const item =
        caja_menu_item_new(name.c_str(), entry.isSeparator ? separatorText : entry.text.c_str(),
                           isVerb ? GetHelpText(tools, entry.id).c_str() : "", nullptr);
    if (entry.isSeparator || entry.isGreyed) g_object_set(item, "sensitive", FALSE, nullptr);
    if (isVerb) Connect(item, "activate", [verb = entry.id, paths] { StartVerb(verb, *paths); });
    if (entry.submenu.empty()) return item;

    g_autoptr(GObject) submenu = G_OBJECT(caja_menu_new());
    for (std::size_t i = 0; i < entry.submenu.size(); ++i) {
        g_autoptr(GObject) child =
            G_OBJECT(MakeItem(entry.submenu[i], name + "_" + std::to_string(i), tools, paths));
        caja_menu_append_item(CAJA_MENU(submenu), CAJA_MENU_ITEM(child));
    }
    caja_menu_item_set_submenu(item, CAJA_MENU(submenu));
    return item;
}

GList* GetFileItems(CajaMenuProvider*, GtkWidget*, GList* files) {
    const Paths paths = std::make_shared<std::vector<std::string>>(GetLocalPaths(files));
    const auto tools = GetExtension().Select(*paths).As<IContextMenu>();
    if (!tools) return nullptr;
    GList* items = nullptr;
    for (const MenuItem& entry : GetMenu(tools)) {
        const std::string name = "Kestrin_" + std::to_string(g_list_length(items));
        items = g_list_append(items, MakeItem(entry, name, tools, paths));
    }
    return items;
}

}  // namespace

void InitMenuProvider(gpointer table, gpointer) {
    static_cast<CajaMenuProviderIface*>(table)->get_file_items = GetFileItems;
}

}  // namespace Kestrin::Caja
