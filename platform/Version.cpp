#include "platform/Version.h"

#include "platform/BuildInfo.h"
#include "platform/FileIo.h"

namespace Platform {

std::string GetBuildDate() { return __DATE__ " " __TIME__; }

std::string GetVersionText() { return std::string(suiteVersion) + " " + GetBuildDate(); }

bool HasVersionResource(const std::string& program) {
    const File file = OpenFile(program + ".version", "rb");
    const int first = file ? std::fgetc(file.get()) : EOF;
    return first >= '0' && first <= '9';
}

}  // namespace Platform
