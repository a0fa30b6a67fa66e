#pragma once

// New unique identifiers under the organisation's root, and the attribute value that brings one along.

#include <string>
#include <string_view>

#include "datamodel/values/CoreDataType.h"

namespace BrelmontDental::DataModule {

const std::string& GetUidRoot();

// root.kind.suffix, or without a suffix a UID that no other call in any process gives:
// root.kind.machine.time.process.counter. The kind tells what the UID is for; callers choose it.
std::string GenerateUID(int kind, std::string_view suffix = {});

// A UID whose default is a new UID, so that an object that has none yet can adopt it with ResetToDefault.
// While it is empty it writes that default. Copies share the default: of two copies only one may adopt it.
class UIDDataType : public StringDataType {
  public:
    static constexpr int defaultKind = 1;

    UIDDataType() : UIDDataType(defaultKind, {}) {}
    UIDDataType(int kind, std::string_view suffix) : StringDataType(Default{GenerateUID(kind, suffix)}) {}
    explicit UIDDataType(const std::string& uid) : StringDataType(uid, Default{GenerateUID(defaultKind)}) {}
};

}  // namespace BrelmontDental::DataModule
