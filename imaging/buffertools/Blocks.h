#pragma once

// Work on an image tile by tile. A class says what to do with one tile of the source and the same tile of
// the destination; BDBlocks2D cuts the images and runs the tiles, on several threads when the process
// allows it. It does not unless SetParallelEnabled says so: tiles then run one after the other.

#include <vector>

#include "imaging/bdcodec/BDBuffer.h"
#include "imaging/buffertools/BufferTools.h"

class BDBlocks2D {
  public:
    virtual ~BDBlocks2D() = default;

    // Does one tile. Different tiles may run at the same time.
    virtual bool ProcessBlock(const BDBuffer2D& source, const BDBuffer2D& destination, int index) = 0;
    // Before the first tile; false ends the run.
    virtual bool Prepare() { return true; }
    // After the last tile, also when one failed.
    virtual void Finish() {}

    // The count itself; for 0 one tile for each processor, at most 16, or 1 without parallel execution.
    static int GetDefaultBlockCount(int count);

    int GetBlockCount() const { return static_cast<int>(m_tiles.size()); }
    bool AddPair(const BDBuffer2D& source, const BDBuffer2D& destination);
    void ClearBlocks() { m_tiles.clear(); }
    // Appends countX x countY tiles. A count of 0 is the default one, two zeros make rows of tiles. Where
    // the images cannot be cut so, one tile takes the whole. Overlapping tiles suit only work that writes
    // no frame around its result.
    bool Split(const BDBuffer2D& source, const BDBuffer2D& destination, int countX, int countY, int overlapX,
               int overlapY);
    // One after the other the first failure ends the run; in parallel every tile runs. Without tiles false.
    bool Run(bool parallel);

  private:
    struct Tile {
        BDBuffer2D source;
        BDBuffer2D destination;
    };
    bool RunTile(int index);
    bool RunTiles(bool parallel);

    std::vector<Tile> m_tiles;
};

// Tiles that use the pixel kernels.
class BufferToolsBlocks : public BDBlocks2D {
  public:
    // Null means the kernels that the process uses.
    explicit BufferToolsBlocks(const BufferTools* tools = nullptr) : m_tools(tools) {}

    const BufferTools* GetBufferTools() const { return m_tools ? m_tools : ::GetBufferTools(); }
    // Cuts and runs.
    bool Process(const BDBuffer2D& source, const BDBuffer2D& destination, int countX, int countY,
                 int overlapX, int overlapY, bool parallel);

  private:
    const BufferTools* m_tools;
};

// Copies every plane of the source into the destination, which must have the same sample type and room
// enough; samples of 8 or 16 bits. With replicate the source's planes are repeated until the destination
// has all of its own.
bool CopyBuffer(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                bool replicate = false);
inline bool CopyPlanes(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                       bool replicate = false) {
    return CopyBuffer(tools, source, destination, replicate);
}

// Copies only a frame of the given widths along the edges.
bool CopyBorderFramePlanes(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
                           int left, int right, int top, int bottom);

// Whether tiles may run in parallel. FORCE_DISABLE_BLOCKS_PARALLEL=1 (or true) in the environment turns it
// off for good.
bool IsParallelEnabled();
bool SetParallelEnabled(bool on);
// Tries parallel execution once in the life of the process and turns it off when it does not work.
bool InitParallelization();
bool TryParallelTask(int attempts);
