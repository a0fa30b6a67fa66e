#pragma once

// A program that serves a test, such as the virtual display. It ends with this object, and with the test
// program when that crashes or is killed.

#include <sys/types.h>

#include <string>
#include <vector>

namespace Testing {

class Server {
  public:
    explicit Server(std::vector<std::string> command);
    ~Server();
    Server(const Server&) = delete;
    Server& operator=(const Server&) = delete;

    // Waits for the next line that the program prints; throws when it ends instead.
    std::string ReadLine();
    // Lets the program run until the test program is gone.
    void Detach() { m_process = -1; }

  private:
    std::string m_name;
    pid_t m_process = -1;
    int m_output = -1;
};

}  // namespace Testing
