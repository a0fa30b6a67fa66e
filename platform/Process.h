#pragma once

// Starting other programs. Arguments travel as a vector and reach the program byte for byte; no shell is
// involved. The program is searched in PATH when its name has no slash.

#include <sys/types.h>

#include <string>
#include <vector>

namespace Platform {

// Starts a program that goes on by itself; it outlives this one and is never waited for.
// False when it could not be started.
bool LaunchDetached(const std::string& program, const std::vector<std::string>& arguments);

struct CapturedRun {
    bool started = false;
    int exitCode = -1;   // 128 + signal number when a signal ended it
    std::string output;  // standard output and standard error, in the order they came
};

// Runs a program to its end and gives back what it printed.
CapturedRun RunAndCapture(const std::string& program, const std::vector<std::string>& arguments);

// A running program that its owner can ask after and end.
class ChildProcess {
  public:
    ChildProcess() = default;
    // Ends the program if it still runs.
    ~ChildProcess();
    ChildProcess(const ChildProcess&) = delete;
    ChildProcess& operator=(const ChildProcess&) = delete;

    // The program gets no open file but the three standard ones. An empty working folder is the present one.
    bool Start(const std::string& program, const std::vector<std::string>& arguments,
               const std::string& workingFolder = {});
    bool IsRunning();
    // Waits at most the given time; false when it still runs afterwards or was never started.
    bool WaitFor(int milliseconds, int& exitCode);
    void Terminate();

  private:
    pid_t m_process = -1;
    int m_exitCode = -1;
};

}  // namespace Platform
