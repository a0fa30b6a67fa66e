#pragma once

// The look-up table: for each channel one output value for every input sample. Every change of tone in the
// suite ends as such a table, applied with ApplyLut.
//
//     BDLut lut;
//     lut.CreateFor(image, false);
//     lut.Fill(BDLutGammaFiller(0.5f, 1.0f, 1.0f), 0);
//     ApplyLut(tools, image, image, lut);
//
// Input and output have 8 to 16 bits. Values written are limited to the output's range. All operations are
// false on an empty table, for a channel that does not exist and for entries outside the table; the table
// then stays as it was.

#include <algorithm>
#include <span>

#include "imaging/bdcodec/BDBuffer.h"
#include "imaging/buffertools/BufferTools.h"

class BDLut {
  public:
    // A tone curve on normalised coordinates: x runs from 0 to 1 over the entries that are filled, the
    // result is 0 to 1 for the range of output values.
    class Filler {
      public:
        virtual ~Filler() = default;
        virtual float Compute(float x) const = 0;
    };

    BDLut() = default;
    virtual ~BDLut() = default;

    // The old table is gone in any case; 1 to 4 channels. The new one is the identity or all 0.
    bool Create(int inBits, int outBits, int channels, bool identity = false);
    bool CreateSameDepth(int bits, int channels, bool identity = false) {
        return Create(bits, bits, channels, identity);
    }
    bool CreateLike(const BDLut& other, bool identity = false);
    // An image of fewer than 8 bits gets a table of 8: ApplyLut shifts its samples up.
    bool CreateFor(const BDBuffer2DInfo& image, bool identity = false) {
        return CreateSameDepth(std::max(image.bits, 8), image.components, identity);
    }
    void Release() { m_table.Release(); }
    bool CopyTo(BDLut& other) const;

    bool IsValid() const { return m_table.width != 0 && m_table.IsValid(); }
    int GetInputBits() const;  // 0 when empty
    int GetOutputBits() const { return m_table.bits; }
    int GetChannelCount() const { return m_table.components; }
    int GetSize() const { return m_table.width; }  // entries of a channel
    // The table as an image one row high: a plane for each channel, a column for each entry.
    const BDImage& GetTable() const { return m_table; }

    bool GetValue(int index, int& value, int channel) const;
    bool GetValues(int first, std::span<int> values, int channel) const;
    bool SetValue(int index, int value, int channel);
    bool SetValues(int first, std::span<const int> values, int channel);
    // One value for a range of entries.
    bool SetChannelValues(int first, int count, int value, int channel);
    bool Clear();

    // A straight line from startValue; endValue would stand one entry past the range.
    bool FillLinear(int first, int count, int startValue, int endValue, int channel);
    bool FillIdentityChannel(int channel);
    bool FillIdentity();
    bool FillInverseChannel(int channel);
    bool FillInverse();
    // The line over the range, lowValue before it and highValue after it.
    bool FillRangeWithSource(int first, int count, int lowValue, int highValue, int channel);
    // A curve over a range, over all entries, and between two output values of one's own.
    bool FillWithFiller(int first, int count, float lowValue, float highValue, const Filler& filler,
                        int channel);
    bool FillRange(int first, int count, const Filler& filler, int channel);
    bool Fill(const Filler& filler, int channel);
    // Settings of -128 .. 127 each; all 0 is the identity. A positive curvature darkens the middle tones.
    bool FillBrightnessContrast(int brightness, int contrast, int curvature, int channel);
    // Squeezes the whole curve into the entries first .. last, 0 before and full scale after them. Only for
    // tables with equal input and output bits.
    bool CompressToRange(int first, int last, int channel);
    // A ramp from 0 at first to full scale after last.
    bool FillSpan(int first, int last, int channel);

    // The tables must have the same output bits, and the destination room for the source's entries.
    static bool CopyChannel(const BDLut& source, int sourceChannel, BDLut& destination,
                            int destinationChannel);

  private:
    int GetFullScale() const { return 1 << m_table.bits; }  // one past the largest output value
    bool HasRange(int first, int count, int channel) const;
    int Load(int index, int channel) const;
    void Store(int index, int value, int channel);

    BDImage m_table;
};

// Maps every sample of the source, of 8 or 16 bits, into the destination, which is at least as large and
// may be the source itself. Planes of source and table serve the destination's in turn. Where depths differ
// samples are shifted to fit; bits above the depth of the source are ignored.
bool ApplyLut(const BufferTools* tools, const BDBuffer2D& source, const BDBuffer2D& destination,
              const BDLut& table);
