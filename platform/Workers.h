#pragma once

// Work on all processors at once.
//
//     Platform::RunOnAllProcessors(bands, [&](int band) { ... });

#include <type_traits>

namespace Platform {

// Whether the environment has FORCE_DISABLE_BLOCKS_PARALLEL=1 (or true).
bool IsParallelWorkForbidden();
// One where parallel work was forbidden at the first call.
int GetProcessorCount();

// What RunOnAllProcessors calls; may not throw.
class TaskView {
  public:
    template <class Task>
    explicit TaskView(Task& task)
        : m_task(&task), m_call([](void* called, int index) { (*static_cast<Task*>(called))(index); }) {}
    void operator()(int index) const { m_call(m_task, index); }

  private:
    void* m_task;
    void (*m_call)(void*, int);
};

void RunTasks(int count, TaskView task);

// Calls task(0) to task(count - 1), at the same time as far as there are processors, and returns when all are
// done. With the same count a task mostly comes to the same processor as the time before, where its part of
// the data still is. While another thread runs tasks, or inside of one, the calls come one after the other.
template <class Task>
void RunOnAllProcessors(int count, Task task) {
    RunTasks(count, TaskView(task));
}

}  // namespace Platform
