#include <gmodule.h>

#pragma GCC visibility push(default)
#include <libcaja-extension/caja-extension-types.h>
#pragma GCC visibility pop

#include <libcaja-extension/caja-column-provider.h>
#include <libcaja-extension/caja-info-provider.h>
#include <libcaja-extension/caja-menu-provider.h>
#include <libcaja-extension/caja-property-page-provider.h>

#include "platform/ProgramFolder.h"
#include "shell/caja/Providers.h"

namespace Kestrin::Caja {
namespace {

constexpr char typeName[] = "KestrinProviders";

Extension extension;
std::string programFolder;
GType providerType = 0;
bool isFirstModule = false;

GType RegisterProviders(GTypeModule* module) {
    GTypeInfo type{};
    type.class_size = sizeof(GObjectClass);
    type.instance_size = sizeof(GObject);
    const GType registered =
        g_type_module_register_type(module, G_TYPE_OBJECT, typeName, &type, GTypeFlags{});
    const std::pair<GType, GInterfaceInitFunc> providers[] = {
        {CAJA_TYPE_COLUMN_PROVIDER, InitColumnProvider},
        {CAJA_TYPE_INFO_PROVIDER, InitInfoProvider},
        {CAJA_TYPE_MENU_PROVIDER, InitMenuProvider},
        {CAJA_TYPE_PROPERTY_PAGE_PROVIDER, InitPropertyPageProvider},
    };
    for (const auto& [interface, init] : providers) {
        const GInterfaceInfo info{init, nullptr, nullptr};
        g_type_module_add_interface(module, registered, interface, &info);
    }
    return registered;
}

}  // namespace

const Extension& GetExtension() { return extension; }
const std::string& GetProgramFolder() { return programFolder; }

std::string TakeText(gchar* text) {
    g_autofree gchar* owned = text;
    return owned ? owned : "";
}

std::string GetLocalPath(gpointer file) {
    g_autoptr(GFile) location = caja_file_info_get_location(CAJA_FILE_INFO(file));
    return g_file_is_native(location) ? TakeText(g_file_get_path(location)) : "";
}

std::vector<std::string> GetLocalPaths(GList* files) {
    std::vector<std::string> paths;
    for (; files; files = files->next)
        if (std::string path = GetLocalPath(files->data); !path.empty()) paths.push_back(std::move(path));
    return paths;
}

}  // namespace Kestrin::Caja

using namespace Kestrin::Caja;

void caja_module_initialize(GTypeModule* module) {
    // Caja may find the module twice: by its link, and in a folder that the user has named.
    isFirstModule = g_type_from_name(typeName) == 0;
    if (!isFirstModule) return;
    // Caja tries every library in the folder of a module, so this one has a folder of its own.
    programFolder = TakeText(g_path_get_dirname(Platform::ModuleFolder(&extension).c_str()));
    if (extension.Open(programFolder))
        providerType = RegisterProviders(module);
    else
        g_warning("Kestrin: cannot load the extension from %s", programFolder.c_str());
}

void caja_module_shutdown() { StopReadingColumns(); }

void caja_module_list_types(const GType** types, int* count) {
    *types = &providerType;
    *count = providerType && isFirstModule ? 1 : 0;
}
