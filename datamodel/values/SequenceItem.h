#pragma once

// What the items of sequences have in common. They are plain groups of values. A reader clears an item and
// then calls SetModified(false) before it fills it; a writer leaves out an item that is empty and not
// modified.

#include "datamodel/values/MultiDataType.h"

namespace BrelmontDental::DataModule {

class SequenceItemDataType {
  public:
    bool IsModified() const { return m_modified; }
    void SetModified(bool modified) { m_modified = modified; }

  private:
    bool m_modified = false;
};

template <typename... Values>
void ClearValues(Values&... values) {
    (ClearItem(values), ...);
}

template <typename... Values>
bool AreEmpty(const Values&... values) {
    return (IsItemEmpty(values) && ...);
}

}  // namespace BrelmontDental::DataModule
