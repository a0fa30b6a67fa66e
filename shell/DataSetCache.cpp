#include "shell/DataSetCache.h"

#include <sys/stat.h>

#include <algorithm>

namespace Kestrin {
namespace {

constexpr std::size_t keptSummaries = 2;

}  // namespace

DicomDataSetCache::Stamp DicomDataSetCache::Stamp::Of(const std::string& path) {
    struct stat status {};
    if (::stat(path.c_str(), &status) != 0) return {};
    return {status.st_ino,
            status.st_size,
            {status.st_mtim.tv_sec, status.st_mtim.tv_nsec},
            {status.st_ctim.tv_sec, status.st_ctim.tv_nsec}};
}

DicomDataSetCache& DicomDataSetCache::Instance() {
    static DicomDataSetCache cache;
    return cache;
}

const DicomDataSet* DicomDataSetCache::Get(const std::string& path, bool& isLoadedNow) {
    const DicomDataSet* const kept = Find(path);
    const DicomDataSet* const added = kept ? nullptr : Add(path);
    isLoadedNow = added != nullptr;
    return kept ? kept : added;
}

const DicomDataSet* DicomDataSetCache::Find(const std::string& path) const {
    const auto entry = std::ranges::find(m_entries, path, &Entry::path);
    return entry != m_entries.end() && entry->stamp == Stamp::Of(path) ? entry->dataSet.get() : nullptr;
}

const DicomDataSet* DicomDataSetCache::Add(const std::string& path) {
    std::erase_if(m_entries, [&path](const Entry& entry) { return entry.path == path; });
    // The stamp comes first: a change during the read then shows as one.
    Entry entry{path, Stamp::Of(path), OpenDicomDataSet(path)};
    if (!entry.dataSet) return nullptr;
    m_entries.push_back(std::move(entry));
    if (m_entries.size() > keptSummaries) m_entries.pop_front();
    return m_entries.back().dataSet.get();
}

}  // namespace Kestrin
