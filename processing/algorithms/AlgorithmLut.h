#pragma once

// An algorithm that maps the image through a look-up table. A job supplies two things: the window that suits
// a channel of an image (GetValueRange), and the curve for a window (FillLutChannel).
//
//     Init       asks for the window of each channel; it becomes the channel's default and current pair
//     SetInput   fills the table from the current pairs
//     Process    applies the table
//
// SetParameter changes a pair after Init; SetInput or a job's own SetParameter brings it into the table, and
// ProcessPrepared shows it without looking at the image again.
//
// A job that prepares the picture before the table is applied (noise, bands, contrast) writes the prepared
// picture into the temporary image and sets m_processed; its SetInput then hands the temporary image to
// AlgorithmLut::SetInput. Both belong to the last Init: the temporary image starts as a copy of the input,
// so a channel that was not prepared shows as it came.

#include "imaging/luts/BDLut.h"
#include "processing/algorithms/Algorithm.h"

class AlgorithmLut : public AlgorithmSingleInputEx {
  public:
    // The LUT-job index is one of LutJobIndex.
    explicit AlgorithmLut(const BufferTools* tools, int lutJobIndex = LutJobIndex::None);

    bool Init(const BDBuffer2D& input) override;
    bool SetInput(const BDBuffer2D& input) override;
    // An output that owns its pixels is created anew when the table has another number of channels.
    bool Process(BDBuffer2D& output) override;
    bool Reset() override;
    const BDLut* GetLut() const override { return m_lut.IsValid() ? &m_lut : nullptr; }

    // Fixes an input and an output of the same format for ProcessPrepared, before the first run.
    virtual bool Prepare(const BDBuffer2D& input, BDBuffer2D& output);

    virtual int GetLutJobIndex() const { return m_lutJobIndex; }
    bool IsRadiologistLut() const { return GetLutJobIndex() == LutJobIndex::RADIOLOGIST; }
    // The pair of the channel is the one that Init found.
    virtual bool IsDefault(unsigned channel) const;

    // The window of a channel that holds more than one value.
    virtual bool GetValueRange(const BDBuffer2D& input, int& low, int& high, unsigned channel) = 0;
    virtual bool FillLutChannel(int value, int value2, BDLut& lut, unsigned channel) = 0;

  protected:
    // Makes the temporary image fit the input. The first call after Init fills it with the input.
    bool EnsureTempImage(const BDBuffer2D& input);

    BDLut m_lut;
    BDImage m_tempImage;
    // The table is for the temporary image instead of the input.
    bool m_processed = false;
    const int m_lutJobIndex;

  private:
    bool FindWindow(const BDBuffer2D& input, ChannelPair& pair, unsigned channel);

    bool m_tempImageFilled = false;
    const BDBuffer2D* m_preparedInput = nullptr;
};
