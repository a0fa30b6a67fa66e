#include "imaging/buffertools/Debugger.h"

#include <cstdarg>
#include <cstdio>
#include <mutex>
#include <utility>

namespace {

constexpr std::size_t kMaxMessage = 2048;

std::string FileNameOnly(const std::string& path) {
    std::size_t separator = path.rfind('\\');
    if (separator == std::string::npos) separator = path.rfind('/');
    return separator == std::string::npos ? path : path.substr(separator + 1);
}

std::mutex g_handlerMutex;
BDDebuggerMessageBox::Handler g_handler;

}  // namespace

BDDebuggerString::BDDebuggerString(const char* file, int line, const char* module)
    : m_file(file ? file : ""), m_line(line), m_module(module ? module : "") {}

std::string BDDebuggerString::GetLocation(bool fileNameOnly) const {
    if (m_line < 0) return {};
    return (fileNameOnly ? FileNameOnly(m_file) : m_file) + "(" + std::to_string(m_line) + ")";
}

void BDDebuggerString::operator()(const char* format, ...) {
    std::string text = GetLocation(false);
    if (!text.empty()) text += " : ";
    if (!m_module.empty()) text += m_module + " : ";
    const bool hasPrefix = !text.empty();

    char message[kMaxMessage] = "";
    int length = 0;
    if (format) {
        std::va_list arguments;
        va_start(arguments, format);
        length = std::vsnprintf(message, sizeof message, format, arguments);
        va_end(arguments);
    }
    text += message;
    if (length >= static_cast<int>(kMaxMessage)) {
        text += "... (truncated by BDDebuggerString::operator() when longer than " +
                std::to_string(kMaxMessage) + " bytes";
    }
    if (hasPrefix) text += "\n";
    Output(text);
}

void BDDebuggerString::Output(const std::string&) {}

void BDDebuggerMessageBox::SetHandler(Handler handler) {
    const std::lock_guard lock(g_handlerMutex);
    g_handler = std::move(handler);
}

void BDDebuggerMessageBox::Output(const std::string& text) {
    const std::string title = (Module().empty() ? "BDDebugger" : Module()) + " : " + GetLocation(true);
    const std::string shown = text.substr(0, text.find_last_not_of('\n') + 1);
    Handler handler;
    {
        const std::lock_guard lock(g_handlerMutex);
        handler = g_handler;
    }
    if (handler) {
        handler(title, shown);
    } else {
        std::fprintf(stderr, "%s\n%s\n", title.c_str(), shown.c_str());
    }
}
