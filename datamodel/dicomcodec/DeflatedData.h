#pragma once

// Data sets that a file holds deflated, as zlib packs them but without its header.

#include <cstdint>
#include <functional>
#include <memory>

#include "datamodel/dicomcodec/DataStream.h"
#include "platform/FileIo.h"

namespace BrelmontDental::DataModule {

// Unpacks raw deflated data that reaches from an offset to the end of a stream. Bytes before the offset are
// taken over as they are, so that places stay the same. Null when the data is damaged or unpacks to more
// than the limit.
std::shared_ptr<MemoryDataStream> InflateDataStream(const IDataStream& source, std::uint64_t offset,
                                                    std::uint64_t limit);

// Packs everything that the writer writes. False when the writer is, or when the output cannot take it.
bool WriteDeflated(Platform::SafeFileWriter& output,
                   const std::function<bool(Platform::SafeFileWriter&)>& writer);

}  // namespace BrelmontDental::DataModule
