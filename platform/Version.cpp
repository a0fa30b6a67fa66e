#include "platform/Version.h"

#include "platform/BuildInfo.h"

namespace Platform {

std::string GetBuildDate() { return __DATE__ " " __TIME__; }

std::string GetVersionText() { return std::string(suiteVersion) + " " + GetBuildDate(); }

}  // namespace Platform
