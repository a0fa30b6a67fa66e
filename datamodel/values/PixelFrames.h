#pragma once

// Pixel data frame by frame. A FrameContainerDataType holds the frames of an image, numbered from 0, and the
// description of their pixels; a FrameDataType holds the fragments of one frame: the whole frame, one colour
// plane each, or compressed data. Copies share the bytes.
//
// Sizes and description come from files and may contradict each other. Ask FrameCoversPixels before pixels
// are taken out of a frame.

#include <cstddef>
#include <map>

#include "datamodel/values/CoreDataType.h"
#include "datamodel/values/PointerData.h"

namespace BrelmontDental::DataModule {

struct Interlacing {
    enum Enum : int {
        Planes = 0,          // fragment p is colour plane p; images with one sample per pixel have this too
        Pixels = 1,          // the samples of a pixel stand together in fragment 0
        ReversedPixels = 2,  // likewise, with the first and third sample exchanged
    };
};

struct PixelDescription {
    NumberDataType<unsigned int> Rows;
    NumberDataType<unsigned int> Columns;
    // Bytes from one row of a fragment to the next; negative when the last row comes first.
    NumberDataType<int> RowStride;
    NumberDataType<unsigned int> BitsAllocated;
    NumberDataType<unsigned int> BitsStored;
    NumberDataType<unsigned int> SamplesPerPixel;
    CoreDataType<DataModule::Interlacing::Enum> Interlacing;
    // The file's pixel data is compressed. Stays true when the frames are decoded in place.
    CoreDataType<bool> Encapsulated;
    CoreDataType<bool> SignedPixels;
};

class FrameDataType {
  public:
    // The frame reads the description where it stands, as a rule in its container.
    explicit FrameDataType(const PixelDescription& description, unsigned int index = 0)
        : m_description(description), m_index(index) {}
    FrameDataType(const FrameDataType&) = delete;
    // Takes the other's fragments; index and description stay.
    FrameDataType& operator=(const FrameDataType& other);

    unsigned int GetIndex() const { return m_index; }
    const PixelDescription& GetDescription() const { return m_description; }

    void SetBuffer(unsigned int fragment, PointerDataType buffer);
    void DeleteFragments() { m_fragments.clear(); }
    // An empty value for a fragment that is not there.
    const PointerDataType& GetFragment(unsigned int fragment) const;
    // The fragment in which a colour plane lies: its own, or fragment 0 when the samples are interleaved.
    const PointerDataType& GetPlane(unsigned int plane) const;
    const std::uint8_t* GetBuffer(unsigned int plane) const { return GetPlane(plane).GetBuffer(); }

    // A fragment is missing. Says nothing about their sizes.
    bool IsIncomplete() const;

  private:
    bool HasPlanes() const { return m_description.Interlacing.HasValue(Interlacing::Planes); }

    const PixelDescription& m_description;
    unsigned int m_index;
    std::map<unsigned int, PointerDataType> m_fragments;
};

class FrameContainerDataType : public PixelDescription {
  public:
    FrameContainerDataType() = default;
    FrameContainerDataType(const FrameContainerDataType& other) { *this = other; }
    FrameContainerDataType& operator=(const FrameContainerDataType& other);

    // Removes the frames and empties the description.
    void Clear();
    void DeleteFrames() { m_frames.clear(); }

    // Null for a frame that is not there.
    FrameDataType* GetFrame(unsigned int index);
    const FrameDataType* GetFrame(unsigned int index) const;
    bool HasFrame(unsigned int index) const { return m_frames.contains(index); }
    // The highest index plus one.
    unsigned int GetFrameCount() const { return m_frames.empty() ? 0 : m_frames.rbegin()->first + 1; }
    // A new frame without fragments, in place of the one that has this index.
    FrameDataType& CreateFrame(unsigned int index);

    // There is no frame, a frame or fragment is missing, or the description has a gap.
    bool IsIncomplete() const;

    bool IsModified() const { return m_modified; }
    void SetModified(bool modified) { m_modified = modified; }

  private:
    std::map<unsigned int, FrameDataType> m_frames;
    bool m_modified = false;
};

// True when the frame is complete and its buffers are as long as the description says, so that every row of
// every plane can be read. For decoded frames: compressed ones have no rows.
bool FrameCoversPixels(const FrameDataType& frame);

}  // namespace BrelmontDental::DataModule
