#pragma once

// A list that is stepped through in both directions, round and round.

#include <cstddef>
#include <utility>
#include <vector>

namespace DicomControls {

template <typename T>
class CircularListTemplate {
  public:
    // The next step forward gives the first element, the next step backward the last. False when empty.
    bool Rewind() {
        m_forward = 0;
        m_backward = m_elements.empty() ? 0 : m_elements.size() - 1;
        return !m_elements.empty();
    }
    void Clear() { Assign({}); }
    // The next step in either direction gives the first element.
    void Assign(std::vector<T> elements) {
        m_elements = std::move(elements);
        m_forward = m_backward = 0;
    }
    // The next step backward gives this element.
    void Append(T element) {
        m_backward = m_elements.size();
        m_elements.push_back(std::move(element));
    }

    // False when empty.
    bool StepForward(T& element) { return StepTo(m_forward, element); }
    bool StepBackward(T& element) { return StepTo(m_backward, element); }

    const std::vector<T>& GetList() const { return m_elements; }

  private:
    bool StepTo(std::size_t index, T& element) {
        const std::size_t count = m_elements.size();
        if (count == 0) return false;
        element = m_elements[index];
        m_forward = (index + 1) % count;
        m_backward = (index + count - 1) % count;
        return true;
    }

    std::vector<T> m_elements;
    std::size_t m_backward = 0;
    std::size_t m_forward = 0;
};

}  // namespace DicomControls
