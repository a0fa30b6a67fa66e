#pragma once

// Makes faint detail visible: stretches the greys that occur to the whole range, in the whole image or, like
// a spotlight, within a soft-edged mask. The range is that of the pixels within the mask.
//
//     Algorithm_HighliteMaskedElliptic spotlight(tools);
//     spotlight.Run(window, result);
//
// SetInput measures the picture, so that Process may be repeated. Process may also write into the input
// itself, which Run refuses.

#include "imaging/luts/BDLut.h"
#include "processing/algorithms/Algorithm.h"

class Algorithm_Highlite : public AlgorithmSingleInput {
  public:
    using AlgorithmSingleInput::AlgorithmSingleInput;

    bool Init(const BDBuffer2D& input) override;
    bool SetInput(const BDBuffer2D& input) override;
    bool Process(BDBuffer2D& output) override;

  protected:
    virtual bool Apply(BDBuffer2D& output);
    // Takes out of a plane what shall not be measured.
    virtual bool LimitToRegion(const BDBuffer2D&) { return true; }

  private:
    bool ComputeRange(const BDBuffer2D& input, int& low, int& high);

    BDLut m_lut;
};

class Algorithm_HighliteMasked : public Algorithm_Highlite {
  public:
    using Algorithm_Highlite::Algorithm_Highlite;

    bool Init(const BDBuffer2D& input) override;

    // Where the input reaches over the edge of a larger image: takes the mask away where the overlap, an
    // 8-bit plane of the input's size, is 0. Only after Init; holds until ResetMask, also for other inputs.
    bool BuildCustomMask(const BDBuffer2D& overlap);
    bool ResetMask();

  protected:
    // Points m_mask to an 8-bit plane of the input's size. The margin is that of the soft edge.
    virtual bool BuildMask(const BDBuffer2D& input, int margin) = 0;
    bool Apply(BDBuffer2D& output) override;
    bool LimitToRegion(const BDBuffer2D& plane) override;

    BDBuffer2D m_mask;

  private:
    const BDBuffer2D& GetMask() const { return m_customMask.IsValid() ? m_customMask : m_mask; }

    BDImage m_customMask;
};

// The mask is the ellipse that fills the input.
class Algorithm_HighliteMaskedElliptic : public Algorithm_HighliteMasked {
  public:
    using Algorithm_HighliteMasked::Algorithm_HighliteMasked;

  protected:
    bool BuildMask(const BDBuffer2D& input, int margin) override;

  private:
    BDImage m_ellipse;
};
