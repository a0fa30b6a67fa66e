#include "testing/TestSupport.h"

#include <gtest/gtest.h>
#include <sys/wait.h>

#include <algorithm>
#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>

namespace Testing {
namespace fs = std::filesystem;

TempFolder::TempFolder() {
    std::string name = (fs::temp_directory_path() / "suite-test-XXXXXX").string();
    if (!::mkdtemp(name.data())) throw std::runtime_error("no temporary folder");
    m_path = name;
}

TempFolder::~TempFolder() {
    std::error_code error;
    fs::remove_all(m_path, error);
}

std::vector<std::string> TempFolder::Names() const {
    std::vector<std::string> names;
    for (const auto& entry : fs::directory_iterator(m_path))
        names.push_back(entry.path().filename().string());
    std::sort(names.begin(), names.end());
    return names;
}

FullDisk::FullDisk(rlim_t bytes) : m_handler(std::signal(SIGXFSZ, SIG_IGN)) {
    ::getrlimit(RLIMIT_FSIZE, &m_limit);
    const rlimit limit{bytes, m_limit.rlim_max};
    ::setrlimit(RLIMIT_FSIZE, &limit);
}

FullDisk::~FullDisk() {
    ::setrlimit(RLIMIT_FSIZE, &m_limit);
    std::signal(SIGXFSZ, m_handler);
}

std::string ReadBytes(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    EXPECT_TRUE(file.good()) << path;
    return {std::istreambuf_iterator<char>(file), {}};
}

void WriteBytes(const std::string& path, const std::string& bytes) {
    std::ofstream file(path, std::ios::binary);
    file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    ASSERT_TRUE(file.flush().good()) << path;
}

std::string RunTool(const std::string& commandLine) {
    std::string output;
    FILE* pipe = ::popen((commandLine + " 2>&1").c_str(), "r");
    if (!pipe) {
        ADD_FAILURE() << "cannot start: " << commandLine;
        return output;
    }
    char block[4096];
    for (std::size_t count; (count = std::fread(block, 1, sizeof block, pipe)) > 0;)
        output.append(block, count);
    const int status = ::pclose(pipe);
    EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == 0) << commandLine << "\n" << output;
    return output;
}

std::string Quote(const std::string& text) {
    std::string quoted = "'";
    for (const char c : text) {
        if (c == '\'')
            quoted += "'\\''";
        else
            quoted += c;
    }
    return quoted + "'";
}

std::string RunPython(const std::string& script, const std::vector<std::string>& arguments) {
    // What pydicom can decode would otherwise depend on the packages that happen to be installed.
    const std::string prelude =
        script.find("pydicom") == std::string::npos
            ? ""
            : "import pydicom.config as _c; _c.pixel_data_handlers = [_c.np_handler, _c.rle_handler]\n";
    std::string line = "/usr/bin/python3 -c " + Quote(prelude + script);
    for (const std::string& argument : arguments) line += " " + Quote(argument);
    return RunTool(line);
}

std::string SampleFolder() { return "/usr/lib/python3/dist-packages/pydicom/data"; }

std::string ProgramPath(const std::string& program) {
    const char* folder = std::getenv("SUITE_BIN");
    return (folder ? std::string(folder) : fs::absolute("build/test/bin").string()) + "/" + program;
}

}  // namespace Testing
