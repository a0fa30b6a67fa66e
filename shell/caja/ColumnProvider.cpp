// The columns of the list view. Caja asks for their values for every file that it shows, in any view, so
// files are read on one of its background threads: a slow disc must not stop the window.

#include <libcaja-extension/caja-column-provider.h>
#include <libcaja-extension/caja-info-provider.h>

#include <mutex>

#include "shell/caja/Providers.h"

namespace Kestrin::Caja {
namespace {

// One file after the other, so that none pushes another out of the extension's cache.
std::mutex readingMutex;
bool isStopped = false;

// The user's choice of columns is stored under these names.
std::string GetColumnName(const ColumnInfo& column) {
    return "kestrin_" + std::to_string(column.id.property);
}

GList* GetColumns(CajaColumnProvider*) {
    GList* columns = nullptr;
    for (const ColumnInfo& info : GetExtension().GetColumns()) {
        const std::string name = GetColumnName(info);
        CajaColumn* const column =
            caja_column_new(name.c_str(), name.c_str(), info.title.c_str(), info.description.c_str());
        g_object_set(column, "xalign", info.alignment == LVCFMT_RIGHT ? 1.0 : 0.0, nullptr);
        columns = g_list_append(columns, column);
    }
    return columns;
}

// The background thread has the path and the values, Caja's own thread all else.
struct Request {
    ColumnData data;
    std::vector<std::string> values;
    CajaFileInfo* file;
    GClosure* onComplete;
    bool isCancelled = false;
};

// Caja writes "unknown" where a file has no value, not even an empty one.
void SetValues(CajaFileInfo* file, std::vector<std::string> values) {
    const std::vector<ColumnInfo>& columns = GetExtension().GetColumns();
    values.resize(columns.size());
    for (std::size_t i = 0; i < columns.size(); ++i)
        caja_file_info_add_string_attribute(file, GetColumnName(columns[i]).c_str(), values[i].c_str());
}

void ReadInBackground(GTask* task, gpointer, gpointer data, GCancellable*) {
    auto& request = *static_cast<Request*>(data);
    const std::lock_guard lock(readingMutex);
    if (!isStopped) request.values = GetExtension().ReadColumns(request.data);
    g_task_return_boolean(task, true);
}

void Finish(GObject* provider, GAsyncResult*, gpointer data) {
    const std::unique_ptr<Request> request(static_cast<Request*>(data));
    if (!request->isCancelled) {
        SetValues(request->file, std::move(request->values));
        caja_info_provider_update_complete_invoke(request->onComplete, CAJA_INFO_PROVIDER(provider),
                                                  static_cast<CajaOperationHandle*>(data),
                                                  CAJA_OPERATION_COMPLETE);
    }
    g_closure_unref(request->onComplete);
    g_object_unref(request->file);
}

CajaOperationResult UpdateFileInfo(CajaInfoProvider* provider, CajaFileInfo* file, GClosure* onComplete,
                                   CajaOperationHandle** handle) {
    const std::string path = GetLocalPath(file);
    if (path.empty() || caja_file_info_is_directory(file)) {
        SetValues(file, {});
        return CAJA_OPERATION_COMPLETE;
    }
    g_object_ref(file);
    auto* const request = new Request{{path}, {}, file, g_closure_ref(onComplete)};
    *handle = reinterpret_cast<CajaOperationHandle*>(request);
    g_autoptr(GTask) task = g_task_new(provider, nullptr, Finish, request);
    g_task_set_task_data(task, request, nullptr);
    g_task_run_in_thread(task, ReadInBackground);
    return CAJA_OPERATION_IN_PROGRESS;
}

void CancelUpdate(CajaInfoProvider*, CajaOperationHandle* handle) {
    reinterpret_cast<Request*>(handle)->isCancelled = true;
}

}  // namespace

void InitColumnProvider(gpointer table, gpointer) {
    static_cast<CajaColumnProviderIface*>(table)->get_columns = GetColumns;
}

void InitInfoProvider(gpointer table, gpointer) {
    static_cast<CajaInfoProviderIface*>(table)->update_file_info = UpdateFileInfo;
    static_cast<CajaInfoProviderIface*>(table)->cancel_update = CancelUpdate;
}

void StopReadingColumns() {
    const std::lock_guard lock(readingMutex);
    isStopped = true;
}

}  // namespace Kestrin::Caja
