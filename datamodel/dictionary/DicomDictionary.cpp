#include "datamodel/dictionary/DicomDictionary.h"

#include <algorithm>
#include <array>
#include <iterator>

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

constexpr DicomAttribute attributes[] = {
#define ENTRY(id, group, element, vr, vm, retired, name, identifier) \
    {id, group, element, name, ValueRepresentation::vr, ValueMultiplicity::vm, retired},
#include "datamodel/dictionary/DicomAttributes.inc"
#undef ENTRY
};

constexpr std::string_view identifiers[] = {
#define ENTRY(id, group, element, vr, vm, retired, name, identifier) #identifier,
#include "datamodel/dictionary/DicomAttributes.inc"
#undef ENTRY
};

constexpr std::size_t count = std::size(attributes);

struct TagEntry {
    std::uint32_t tag;
    std::int32_t id;
};

constexpr bool TagLess(const TagEntry& a, const TagEntry& b) { return a.tag < b.tag; }

constexpr std::array<TagEntry, count> idsByTag = [] {
    std::array<TagEntry, count> entries{};
    for (std::size_t i = 0; i < count; ++i) entries[i] = {attributes[i].GetTag(), attributes[i].id};
    std::sort(entries.begin(), entries.end(), TagLess);
    return entries;
}();

constexpr bool IdsArePlaces() {
    for (std::size_t i = 0; i < count; ++i)
        if (attributes[i].id != static_cast<int>(i)) return false;
    return true;
}
static_assert(IdsArePlaces());
static_assert(std::adjacent_find(idsByTag.begin(), idsByTag.end(), [](const TagEntry& a, const TagEntry& b) {
                  return a.tag == b.tag;
              }) == idsByTag.end());

constexpr std::size_t PlaceOf(int id) {
    const auto place = static_cast<std::size_t>(id);
    return place < count ? place : 0;
}

}  // namespace

const DicomAttribute& DicomDictionary::GetAttribute(int id) { return attributes[PlaceOf(id)]; }

const DicomAttribute& DicomDictionary::GetAttributeByTag(std::uint32_t tag) {
    return attributes[FindIdByTag(tag)];
}

int DicomDictionary::FindIdByTag(std::uint32_t tag) {
    const auto found = std::lower_bound(idsByTag.begin(), idsByTag.end(), TagEntry{tag, 0}, TagLess);
    return found != idsByTag.end() && found->tag == tag ? found->id : 0;
}

std::uint32_t GetAttributeTag(int id) { return DicomDictionary::GetAttribute(id).GetTag(); }

std::string_view GetAttributeIdentifier(int id) { return identifiers[PlaceOf(id)]; }

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
