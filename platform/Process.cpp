#include "platform/Process.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <csignal>
#include <thread>

extern char** environ;

namespace Platform {
namespace {

std::vector<char*> ArgumentPointers(const std::string& program, const std::vector<std::string>& arguments) {
    std::vector<char*> pointers{const_cast<char*>(program.c_str())};
    for (const std::string& argument : arguments) pointers.push_back(const_cast<char*>(argument.c_str()));
    pointers.push_back(nullptr);
    return pointers;
}

pid_t Spawn(const std::string& program, const std::vector<std::string>& arguments, int outputDescriptor,
            const std::string& workingFolder = {}) {
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    if (outputDescriptor >= 0) {
        posix_spawn_file_actions_addopen(&actions, STDIN_FILENO, "/dev/null", O_RDONLY, 0);
        posix_spawn_file_actions_adddup2(&actions, outputDescriptor, STDOUT_FILENO);
        posix_spawn_file_actions_adddup2(&actions, outputDescriptor, STDERR_FILENO);
    }
    posix_spawn_file_actions_addclosefrom_np(&actions, STDERR_FILENO + 1);
    if (!workingFolder.empty()) posix_spawn_file_actions_addchdir_np(&actions, workingFolder.c_str());
    pid_t process = -1;
    const int error = ::posix_spawnp(&process, program.c_str(), &actions, nullptr,
                                     ArgumentPointers(program, arguments).data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    return error == 0 ? process : -1;
}

int DecodeStatus(int status) { return WIFEXITED(status) ? WEXITSTATUS(status) : 128 + WTERMSIG(status); }

int WaitForExit(pid_t process) {
    int status = 0;
    while (::waitpid(process, &status, 0) < 0) {
        if (errno != EINTR) return -1;
    }
    return DecodeStatus(status);
}

}  // namespace

bool LaunchDetached(const std::string& program, const std::vector<std::string>& arguments) {
    // A first child starts the program and ends at once, so that the program belongs to nobody here. The pipe
    // closes by itself when the program starts, and carries a byte when it does not.
    int report[2];
    if (::pipe2(report, O_CLOEXEC) != 0) return false;
    const std::vector<char*> pointers = ArgumentPointers(program, arguments);
    const pid_t helper = ::fork();
    if (helper == 0) {
        ::setsid();
        if (::fork() == 0) {
            ::execvp(program.c_str(), pointers.data());
            [[maybe_unused]] const ssize_t written = ::write(report[1], "x", 1);
        }
        ::_exit(0);
    }
    ::close(report[1]);
    if (helper > 0) WaitForExit(helper);
    char failed = 0;
    ssize_t count = 0;
    do {
        count = ::read(report[0], &failed, 1);
    } while (count < 0 && errno == EINTR);
    ::close(report[0]);
    return helper > 0 && count == 0;
}

CapturedRun RunAndCapture(const std::string& program, const std::vector<std::string>& arguments) {
    CapturedRun run;
    int ends[2];
    if (::pipe2(ends, O_CLOEXEC) != 0) return run;
    const pid_t process = Spawn(program, arguments, ends[1]);
    ::close(ends[1]);
    if (process > 0) {
        char block[4096];
        for (ssize_t count; (count = ::read(ends[0], block, sizeof block)) != 0;) {
            if (count > 0)
                run.output.append(block, static_cast<std::size_t>(count));
            else if (errno != EINTR)
                break;
        }
        run.started = true;
        run.exitCode = WaitForExit(process);
    }
    ::close(ends[0]);
    return run;
}

ChildProcess::~ChildProcess() { Terminate(); }

bool ChildProcess::Start(const std::string& program, const std::vector<std::string>& arguments,
                         const std::string& workingFolder) {
    Terminate();
    m_exitCode = -1;
    m_process = Spawn(program, arguments, -1, workingFolder);
    return m_process > 0;
}

bool ChildProcess::IsRunning() {
    if (m_process <= 0) return false;
    int status = 0;
    if (::waitpid(m_process, &status, WNOHANG) != m_process) return true;
    m_exitCode = DecodeStatus(status);
    m_process = -1;
    return false;
}

bool ChildProcess::WaitFor(int milliseconds, int& exitCode) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(milliseconds);
    while (IsRunning()) {
        if (std::chrono::steady_clock::now() >= end) return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    exitCode = m_exitCode;
    return m_exitCode >= 0;
}

void ChildProcess::Terminate() {
    if (!IsRunning()) return;
    ::kill(m_process, SIGKILL);
    m_exitCode = WaitForExit(m_process);
    m_process = -1;
}

}  // namespace Platform
