#pragma once

// The module that Caja loads. Each of Caja's providers forwards to one interface of the extension.

#include <glib-object.h>

#include <string>
#include <vector>

#include "shell/host/Extension.h"

namespace Kestrin::Caja {

// Open, wherever a provider is called.
const Extension& GetExtension();
// Where the program and the library lie.
const std::string& GetProgramFolder();

// Takes a text that GLib allocated; null gives an empty one.
std::string TakeText(gchar* text);
// Of a CajaFileInfo; empty for a file that is not on this machine.
std::string GetLocalPath(gpointer file);
// Of a list of them, those that are on this machine.
std::vector<std::string> GetLocalPaths(GList* files);

// These fill in the tables of the interfaces.
void InitColumnProvider(gpointer table, gpointer);
void InitInfoProvider(gpointer table, gpointer);
void InitMenuProvider(gpointer table, gpointer);
void InitPropertyPageProvider(gpointer table, gpointer);

// Waits for the file that is being read, and lets no other begin.
void StopReadingColumns();

// Calls the handler at each signal of the object, and keeps it as long as the object lives. For signals
// without arguments and result.
template <typename Handler>
void Connect(gpointer object, const char* signal, Handler handler) {
    const auto call = +[](gpointer, gpointer held) { (*static_cast<Handler*>(held))(); };
    g_signal_connect_data(
        object, signal, G_CALLBACK(call), new Handler(std::move(handler)),
        [](gpointer held, GClosure*) { delete static_cast<Handler*>(held); }, GConnectFlags{});
}

}  // namespace Kestrin::Caja
