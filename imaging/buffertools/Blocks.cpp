#include "imaging/buffertools/Blocks.h"

#include <algorithm>
#include <atomic>
#include <new>

#include "imaging/buffertools/Debugger.h"
#include "imaging/buffertools/KernelBySize.h"
#include "platform/Workers.h"

namespace {

constexpr int kMaxBlocks = 16;

std::atomic<bool> g_parallel{false};
std::atomic<bool> g_tried{false};

BDDebuggerString Log(int line) { return BDDebuggerString(".\\Blocks", line, "Blocks"); }

class CopyBlocks : public BufferToolsBlocks {
  public:
    CopyBlocks(const BufferTools* tools, bool replicate) : BufferToolsBlocks(tools), m_replicate(replicate) {}

    bool ProcessBlock(const BDBuffer2D& source, const BDBuffer2D& destination, int) override {
        const int planes = m_replicate ? destination.components : source.components;
        for (int i = 0; i < planes; ++i) {
            const bool copied =
                KernelBySize(source, &BufferTools::Copy8u, &BufferTools::Copy16u, [&](auto kernel) {
                    return (GetBufferTools()->*kernel)(PlaneStart(source, i % source.components),
                                                       PlaneStart(destination, i), source.width,
                                                       source.height, source.stride, destination.stride);
                });
            if (!copied) return false;
        }
        return true;
    }

  private:
    const bool m_replicate;
};

}  // namespace

int BDBlocks2D::GetDefaultBlockCount(int count) {
    if (count == 0) count = IsParallelEnabled() ? Platform::GetProcessorCount() : 1;
    return std::min(count, kMaxBlocks);
}

bool BDBlocks2D::AddPair(const BDBuffer2D& source, const BDBuffer2D& destination) {
    if (!source.IsValid() || !destination.IsValid()) return false;
    m_tiles.push_back({source, destination});
    return true;
}

bool BDBlocks2D::Split(const BDBuffer2D& source, const BDBuffer2D& destination, int countX, int countY,
                       int overlapX, int overlapY) {
    if (!source.IsValid() || !destination.IsValid() || countX < 0 || countY < 0) return false;
    if (countX == 0 && countY == 0) countX = 1;
    if (countX == 0) countX = GetDefaultBlockCount(0);
    if (countY == 0) countY = GetDefaultBlockCount(0);

    overlapX = std::max(overlapX, 0);
    overlapY = std::max(overlapY, 0);
    const bool inPlace = source.plane[0] == destination.plane[0];
    const bool overlap = overlapX > 0 || overlapY > 0;
    const std::int64_t tileWidth = (source.width + (overlapX + 1LL) * (countX - 1)) / countX;
    const std::int64_t tileHeight = (source.height + (overlapY + 1LL) * (countY - 1)) / countY;
    const std::int64_t stepX = tileWidth - overlapX;
    const std::int64_t stepY = tileHeight - overlapY;
    // More tiles than steps that begin inside the image would leave some of them empty.
    const bool canCut = !(inPlace && overlap) && stepX > 0 && stepY > 0 &&
                        (countX - 1) * stepX < source.width && (countY - 1) * stepY < source.height;
    if (!canCut || (countX == 1 && countY == 1)) return AddPair(source, destination);

    for (int j = 0; j < countY; ++j) {
        for (int i = 0; i < countX; ++i) {
            BDRect rect(static_cast<int>(i * stepX), static_cast<int>(j * stepY), static_cast<int>(tileWidth),
                        static_cast<int>(tileHeight));
            rect.ClipTo(BDRect::FromBuffer(source));
            Tile tile;
            if (!source.GetSubBuffer(tile.source, rect) ||
                !destination.GetSubBuffer(tile.destination, rect)) {
                return false;
            }
            m_tiles.push_back(tile);
        }
    }
    return true;
}

bool BDBlocks2D::RunTile(int index) {
    const Tile& tile = m_tiles[index];
    try {
        return ProcessBlock(tile.source, tile.destination, index);
    } catch (const std::exception&) {
        // Nothing may leave a parallel loop.
        return false;
    }
}

bool BDBlocks2D::RunTiles(bool parallel) {
    const int count = GetBlockCount();
    std::atomic<bool> result = true;
    if (parallel) {
        Platform::RunOnAllProcessors(count, [&](int i) {
            if (!RunTile(i)) result = false;
        });
    } else {
        for (int i = 0; i < count && result; ++i) result = RunTile(i);
    }
    return result;
}

bool BDBlocks2D::Run(bool parallel) {
    const int count = GetBlockCount();
    if (count == 0) return false;
    parallel = parallel && count > 1 && IsParallelEnabled() && InitParallelization();
    if (!Prepare()) return false;
    const bool result = RunTiles(parallel);
    Finish();
    return result;
}

bool BufferToolsBlocks::Process(const BDBuffer2D& source, const BDBuffer2D& destination, int countX,
                                int countY, int overlapX, int overlapY, bool parallel) {
    ClearBlocks();
    return Split(source, destination, countX, countY, overlapX, overlapY) && Run(parallel);
}

bool CopyBuffer(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                bool replicate) {
    if (!tools) return false;
    if (&source == &destination) return true;
    if (!source.FitsInto(destination) || source.width <= 0 || source.height <= 0) return false;
    return CopyBlocks(tools, replicate).Process(source, destination, 1, 0, 0, 0, true);
}

bool CopyBorderFramePlanes(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                           int left, int right, int top, int bottom) {
    if (!tools) return false;
    if (&source == &destination) return true;
    if (!source.FitsInto(destination) || source.width <= 0 || source.height <= 0) return false;
    for (int i = 0; i < source.components; ++i) {
        const bool copied = KernelBySize(
            source, &BufferTools::CopyBorderFrame8u, &BufferTools::CopyBorderFrame16u, [&](auto kernel) {
                return (tools->*kernel)(PlaneStart(source, i), PlaneStart(destination, i), source.width,
                                        source.height, left, right, top, bottom, source.stride,
                                        destination.stride);
            });
        if (!copied) return false;
    }
    return true;
}

bool IsParallelEnabled() {
    if (g_parallel && Platform::IsParallelWorkForbidden()) g_parallel = false;
    return g_parallel;
}

bool SetParallelEnabled(bool on) {
    g_parallel = on;
    return IsParallelEnabled();
}

bool InitParallelization() {
    // Marked first: the trial runs tiles itself.
    if (g_tried.exchange(true)) return true;
    if (TryParallelTask(3)) return true;
    SetParallelEnabled(false);
    return false;
}

bool TryParallelTask(int attempts) {
    if (!IsParallelEnabled()) {
        Log(174)(
            "Parallelization Initialization : cannot try to perform parallel task => parallelization is not "
            "enabled at all");
        return false;
    }
    BDImageMemory image;
    BDBuffer2D source;
    BDBuffer2D destination;
    const bool ready = image.Create(512, 1024, 2, 8) && image.GetPlane(source, 0) &&
                       image.GetPlane(destination, 1) && source.Fill(source.GetMaxValue());
    for (int i = 1; ready && i <= attempts; ++i) {
        Log(192)("Parallelization Initialization : attempt %d of %d", i, attempts);
        CopyBlocks blocks(nullptr, false);
        if (destination.Fill(destination.GetMinValue()) &&
            blocks.Process(source, destination, 0, 0, 0, 0, true) && source.IsEqual(destination)) {
            Log(216)("Parallelization Initialization : successful attempt %d using %d blocks", i,
                     blocks.GetBlockCount());
            return true;
        }
    }
    Log(226)("Parallelization Initialization : failed => paralellization disabled");
    return false;
}
