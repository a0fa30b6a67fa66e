#pragma once

// Tells whoever subscribed that something happened to a row.

#include <functional>
#include <utility>
#include <vector>

namespace BrelmontDental::DataModule {

template <class Row>
struct DataRowEventArgs {
    Row* row;
};

template <class Args>
class DataEvent {
  public:
    using Handler = std::function<void(const Args&)>;

    void Subscribe(Handler handler) { m_handlers.push_back(std::move(handler)); }
    void RemoveAllHandlers() { m_handlers.clear(); }

    // Calls the handlers in the order in which they subscribed; those that one of them adds wait for the
    // next time.
    void Raise(const Args& args) const {
        const std::vector<Handler> handlers = m_handlers;
        for (const Handler& handler : handlers) handler(args);
    }

  private:
    std::vector<Handler> m_handlers;
};

}  // namespace BrelmontDental::DataModule
