#pragma once

// Which parameter set belongs to which algorithm, and the sets that settings files give in their place. A
// settings item names an algorithm and holds keys and values; the processing chain turns the items of the
// device that made the image into sets and keeps them in the gallery, from which the algorithms take them.

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "processing/algorithms/InfosBase.h"

struct AlgorithmSettingItem {
    int deviceFamily = 0;
    int algorithmId = AlgorithmId::None;
    // Letter case counts; of a key that occurs twice the first value holds.
    std::vector<std::pair<std::string, std::string>> values;
};

// Parameter sets in the order in which they came.
class AlgorithmInfosGallery {
  public:
    explicit AlgorithmInfosGallery(bool allowDuplicates) : m_allowDuplicates(allowDuplicates) {}

    // The one that the algorithms look into. It holds one set of a kind, and belongs to the thread that runs
    // the processing chain.
    static AlgorithmInfosGallery& GetInstance();

    // Unless duplicates are allowed the set takes the place of an earlier one of its kind. False for null.
    bool Add(std::unique_ptr<InfosBase> infos);
    void Clear() { m_entries.clear(); }

    // The sets stay the gallery's. Null and nothing when there is no set for the algorithm.
    const InfosBase* FindSameKind(const InfosBase& infos) const;
    std::vector<const InfosBase*> FindAll(int algorithmId) const;
    const InfosBase* GetInfos(int algorithmId) const;  // the first one
    const InfosBase* FindByName(std::string_view codeName) const;

  private:
    const bool m_allowDuplicates;
    std::vector<std::unique_ptr<InfosBase>> m_entries;
};

struct AlgorithmInfosFactory {
    // A valid set with the algorithm's defaults, or null when the algorithm has none. The device family
    // matters only to the enhancement and the denoising filter.
    static std::unique_ptr<InfosBase> CreateInfos(int algorithmId, int deviceFamily);
    // The algorithm has a set with more than the values of the image.
    static bool HasFamilyInfos(int algorithmId);

    // Null for an algorithm that settings cannot change.
    static std::unique_ptr<InfosBase> CreateInfosFromSettings(const AlgorithmSettingItem& item);
    // Brings the items of the accepted device families into the gallery.
    static void ApplySettingItems(const std::vector<AlgorithmSettingItem>& items,
                                  AlgorithmInfosGallery& gallery,
                                  const std::function<bool(int deviceFamily)>& accepts, bool clearFirst);
};
