#include "platform/Workers.h"

#include <sched.h>
#include <strings.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdint>
#include <cstdlib>
#include <memory>
#include <optional>
#include <system_error>
#include <thread>
#include <vector>

namespace Platform {

namespace {

using std::chrono::microseconds;

// Steps of one job follow each other closely. To wake a sleeping thread takes longer than many of them.
constexpr microseconds kIdleTime{200};
// After that a thread whose processor is busy with something else gets no more chance to do its part.
constexpr microseconds kPatience{100};

// False when the value is still the old one after that time.
template <class Value>
bool WatchForChange(const std::atomic<Value>& value, Value old, microseconds time) {
    const auto end = std::chrono::steady_clock::now() + time;
    do {
        for (int i = 0; i < 64; ++i) {
            if (value.load(std::memory_order_acquire) != old) return true;
#if defined(__x86_64__)
            __builtin_ia32_pause();
#endif
        }
    } while (std::chrono::steady_clock::now() < end);
    return false;
}

// The processors that this process may use.
std::vector<int> FindProcessors() {
    cpu_set_t allowed;
    std::vector<int> processors;
    if (sched_getaffinity(0, sizeof(allowed), &allowed) == 0) {
        for (int i = 0; i < CPU_SETSIZE; ++i) {
            if (CPU_ISSET(i, &allowed)) processors.push_back(i);
        }
    }
    if (processors.empty() || IsParallelWorkForbidden()) processors.resize(1);
    return processors;
}

const std::vector<int>& GetProcessors() {
    static const std::vector<int> processors = FindProcessors();
    return processors;
}

// Each processor has its share of the tasks. The thread that has them to do does the share of the processor
// that it runs on, and a thread that stays on its processor does each other one.
class Workers {
  public:
    Workers() : m_shares(GetProcessors().size()) {
        try {
            for (std::size_t i = 0; i < m_shares.size(); ++i) {
                m_shares[i].thread = std::thread([this, i] { Work(static_cast<int>(i)); });
            }
        } catch (const std::system_error&) {
            // The system allows no more threads. Shares without one are done by who has the tasks.
        }
    }
    ~Workers() {
        m_ends = true;
        for (Share& share : m_shares) {
            share.round.fetch_add(1);
            share.round.notify_one();
            if (share.thread.joinable()) share.thread.join();
        }
    }
    Workers(const Workers&) = delete;
    Workers& operator=(const Workers&) = delete;

    // The child of a fork has this object, but not its threads.
    bool HasThreads() const { return getpid() == m_process; }

    // False while others use the workers.
    bool Run(int count, TaskView task) {
        if (!HasThreads() || m_isUsed.exchange(true, std::memory_order_acquire)) return false;
        const int shares = std::min(count, static_cast<int>(m_shares.size()));
        const int own = FindOwnShare(shares);
        m_task = task;
        m_count = count;
        m_open.store(shares, std::memory_order_relaxed);
        for (int i = 0; i < shares; ++i) m_shares[i].isOffered.store(true, std::memory_order_release);
        for (int i = 0; i < shares; ++i) {
            if (i == own) continue;
            m_shares[i].round.fetch_add(1, std::memory_order_release);
            m_shares[i].round.notify_one();
        }
        RunShare(own);
        WaitForOthers(shares);
        m_isUsed.store(false, std::memory_order_release);
        return true;
    }

  private:
    // Tasks index, index + number of shares and so on.
    struct alignas(64) Share {
        std::atomic<std::uint32_t> round = 0;  // changes when there is something to do
        std::atomic<bool> isOffered = false;   // who takes the offer does the tasks
        std::thread thread;
    };

    static int FindOwnShare(int shares) {
        const std::vector<int>& processors = GetProcessors();
        const auto found = std::find(processors.begin(), processors.end(), sched_getcpu());
        const int own = static_cast<int>(found - processors.begin());
        return own < shares ? own : 0;
    }

    void RunShare(int index) {
        if (!m_shares[index].isOffered.exchange(false, std::memory_order_acq_rel)) return;
        for (int i = index; i < m_count; i += static_cast<int>(m_shares.size())) (*m_task)(i);
        if (m_open.fetch_sub(1, std::memory_order_acq_rel) == 1) m_open.notify_one();
    }

    void WaitForOthers(int shares) {
        const auto end = std::chrono::steady_clock::now() + kPatience;
        int open = m_open.load(std::memory_order_acquire);
        while (open != 0 && std::chrono::steady_clock::now() < end) {
            WatchForChange(m_open, open, microseconds(0));
            open = m_open.load(std::memory_order_acquire);
        }
        if (open == 0) return;
        for (int i = 0; i < shares; ++i) RunShare(i);
        while ((open = m_open.load(std::memory_order_acquire)) != 0) {
            if (!WatchForChange(m_open, open, kIdleTime)) m_open.wait(open, std::memory_order_acquire);
        }
    }

    void Work(int index) {
        cpu_set_t processor;
        CPU_ZERO(&processor);
        CPU_SET(GetProcessors()[index], &processor);
        sched_setaffinity(0, sizeof(processor), &processor);

        const std::atomic<std::uint32_t>& round = m_shares[index].round;
        for (std::uint32_t done = 0; !m_ends;) {
            if (!WatchForChange(round, done, kIdleTime)) round.wait(done, std::memory_order_acquire);
            done = round.load(std::memory_order_acquire);
            RunShare(index);
        }
    }

    const pid_t m_process = getpid();
    std::atomic<bool> m_isUsed = false;
    std::optional<TaskView> m_task;
    int m_count = 0;
    alignas(64) std::atomic<int> m_open = 0;  // shares that are not done
    alignas(64) std::atomic<bool> m_ends = false;
    std::vector<Share> m_shares;
};

struct EndWorkers {
    void operator()(Workers* workers) const {
        if (workers->HasThreads()) delete workers;
    }
};

}  // namespace

bool IsParallelWorkForbidden() {
    const char* value = std::getenv("FORCE_DISABLE_BLOCKS_PARALLEL");
    return value && (strcasecmp(value, "1") == 0 || strcasecmp(value, "true") == 0);
}

int GetProcessorCount() { return static_cast<int>(GetProcessors().size()); }

void RunTasks(int count, TaskView task) {
    if (count > 1 && GetProcessorCount() > 1) {
        static const std::unique_ptr<Workers, EndWorkers> workers(new Workers);
        if (workers->Run(count, task)) return;
    }
    for (int i = 0; i < count; ++i) task(i);
}

}  // namespace Platform
