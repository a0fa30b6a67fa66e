#pragma once

// What tests share: a folder of their own, files as text, and outside programs as witnesses.

#include <sys/resource.h>

#include <string>
#include <vector>

namespace Testing {

// A new empty folder that disappears with the object.
class TempFolder {
  public:
    TempFolder();
    ~TempFolder();
    TempFolder(const TempFolder&) = delete;
    TempFolder& operator=(const TempFolder&) = delete;

    const std::string& Path() const { return m_path; }
    // Path of a file in the folder; the file need not exist.
    std::string File(const std::string& name) const { return m_path + "/" + name; }
    // Names of everything in the folder, sorted.
    std::vector<std::string> Names() const;

  private:
    std::string m_path;
};

// Every write past so many bytes of a file fails while this object lives, as on a full disk.
class FullDisk {
  public:
    explicit FullDisk(rlim_t bytes);
    ~FullDisk();
    FullDisk(const FullDisk&) = delete;
    FullDisk& operator=(const FullDisk&) = delete;

  private:
    rlimit m_limit{};
    void (*m_handler)(int);
};

std::string ReadBytes(const std::string& path);
void WriteBytes(const std::string& path, const std::string& bytes);

// Runs a command line in a shell and gives what it printed; fails the test when it ends with an error.
// Quote file names with Quote.
std::string RunTool(const std::string& commandLine);
std::string Quote(const std::string& text);

// Runs a script in Debian's own Python, which has pydicom and numpy; gives what it printed.
std::string RunPython(const std::string& script, const std::vector<std::string>& arguments = {});

// Folder with the small DICOM files that come with pydicom ("test_files" and "charset_files" lie in it).
std::string SampleFolder();

// Path of one of the suite's programs, built beside the tests.
std::string ProgramPath(const std::string& program);

}  // namespace Testing
