#pragma once

// An ordered list that owns its objects and holds no null.

#include <algorithm>
#include <cstddef>
#include <memory>
#include <vector>

template <typename T>
class ObjectContainerTemplate {
  public:
    std::size_t GetCount() const { return m_objects.size(); }
    bool IsEmpty() const { return m_objects.empty(); }
    const std::vector<std::unique_ptr<T>>& GetObjects() const { return m_objects; }

    bool Add(std::unique_ptr<T> object) {
        if (!object) return false;
        m_objects.push_back(std::move(object));
        return true;
    }

    // Deletes the object; false when it is not one of these.
    bool Remove(const T* object) {
        return std::erase_if(m_objects, [object](const auto& held) { return held.get() == object; }) != 0;
    }

    void Clear() { m_objects.clear(); }

    // Calls back for each object in order. Stops with false at the first call that gives false.
    template <typename Callback>
    bool ForEach(Callback callback) const {
        return std::ranges::all_of(m_objects, [&](const auto& held) { return callback(*held); });
    }

  private:
    std::vector<std::unique_ptr<T>> m_objects;
};
