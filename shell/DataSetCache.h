#pragma once

// A host asks for the columns of a file one by one. The summaries of the last two files that were read are
// kept, so that all columns cost one read.
//
//     DicomDataSetCache& cache = DicomDataSetCache::Instance();
//     const std::unique_lock lock = cache.Lock();
//     const DicomDataSet* dataSet = cache.Get(path, isLoadedNow);

#include <cstdint>
#include <deque>
#include <memory>
#include <mutex>
#include <string>
#include <utility>

#include "shell/DataSetSummary.h"

namespace Kestrin {

class DicomDataSetCache {
  public:
    // The one that all threads of the process share.
    static DicomDataSetCache& Instance();

    // To be held from before a call until its result is no longer used.
    std::unique_lock<std::mutex> Lock() { return std::unique_lock(m_mutex); }

    // The kept summary, or a new one; null for a file that cannot be read. It lasts until the next call.
    const DicomDataSet* Get(const std::string& path, bool& isLoadedNow);
    // Null also when the file has changed since it was read.
    const DicomDataSet* Find(const std::string& path) const;
    // Reads the file. The summary that was read first makes room, however often it was used.
    const DicomDataSet* Add(const std::string& path);

  private:
    // Tells one state of a file from another.
    struct Stamp {
        static Stamp Of(const std::string& path);
        bool operator==(const Stamp&) const = default;

        std::uint64_t node = 0;
        std::int64_t size = -1;
        // Seconds and nanoseconds. A copy may bring the first time along, but never the second.
        std::pair<std::int64_t, std::int64_t> modified;
        std::pair<std::int64_t, std::int64_t> statusChanged;
    };

    struct Entry {
        std::string path;
        Stamp stamp;
        std::unique_ptr<DicomDataSet> dataSet;
    };

    std::mutex m_mutex;
    std::deque<Entry> m_entries;  // the oldest first
};

}  // namespace Kestrin
