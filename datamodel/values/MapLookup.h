#pragma once

// Questions to maps and sets that do not insert what they ask for.

#include <map>
#include <set>
#include <string>

namespace BrelmontDental::DataModule {

// True, and the key's value, when the map holds the key; otherwise the output stays as it was.
template <typename Map, typename Key, typename Value>
bool TryGetValue(const Map& map, const Key& key, Value& out) {
    const auto found = map.find(key);
    if (found == map.end()) return false;
    out = found->second;
    return true;
}

inline bool TryGetIntValue(const std::map<int, int>& map, int key, int& out) {
    return TryGetValue(map, key, out);
}

template <typename Set>
bool ContainsString(const Set& set, const std::string& text) {
    return set.find(text) != set.end();
}

template <typename Map, typename Key>
bool ContainsKey(const Map& map, const Key& key) {
    return map.find(key) != map.end();
}

}  // namespace BrelmontDental::DataModule
