#pragma once

// The cephalometric LUT jobs. Init runs the pipeline of the generation, which leaves a finished picture in
// the temporary image and a window for it; the table is a straight ramp over that window.

#include "processing/algorithms/InfosCeph.h"
#include "processing/filters/ImageDrivenLut.h"

class Algorithm_CEPHFilter : public ImageDrivenLut {
  public:
    using ImageDrivenLut::ImageDrivenLut;

    bool GetValueRange(const BDBuffer2D& input, int& low, int& high, unsigned channel) override;
    bool FillLutChannel(int value, int value2, BDLut& lut, unsigned channel) override;

  protected:
    // Writes a channel of the picture into the temporary image and finds its window.
    virtual bool ProcessChannel(const BDBuffer2D& input, int channel, int& low, int& high) = 0;
};

class Algorithm_CEPHV1Filter : public Algorithm_CEPHFilter {
  public:
    using Algorithm_CEPHFilter::Algorithm_CEPHFilter;

  protected:
    bool ProcessChannel(const BDBuffer2D& input, int channel, int& low, int& high) override;
};

// From here on a job has a program (see CrFamilies.h) and a strength of 1 to 6, to which others are limited.
class Algorithm_CEPHV2Filter : public Algorithm_CEPHFilter {
  public:
    Algorithm_CEPHV2Filter(const BufferTools* tools, int lutJobIndex, int program, int strength);

    // Works the tuning out again; false, and nothing changed, for a program that does not exist.
    bool SetProgram(int program);
    bool SetInfos(const InfosBase& infos) override { return TakeInfos<InfosCEPHV2>(infos); }

  protected:
    virtual bool RebuildInfos();
    bool ProcessChannel(const BDBuffer2D& input, int channel, int& low, int& high) override;
    // The parameter set with the gallery's values; null when it does not fit the algorithm.
    template <class Infos>
    const Infos* PrepareInfos();

    int m_program;
    const int m_strength;
};

class Algorithm_CEPHV3Filter : public Algorithm_CEPHV2Filter {
  public:
    Algorithm_CEPHV3Filter(const BufferTools* tools, int lutJobIndex, int program, int strength);

  protected:
    bool RebuildInfos() override;
    bool ProcessChannel(const BDBuffer2D& input, int channel, int& low, int& high) override;
};

class Algorithm_CEPHV4Filter : public Algorithm_CEPHV3Filter {
  public:
    explicit Algorithm_CEPHV4Filter(const BufferTools* tools);
};

// Blurs the image first when asked to. The parameter set starts with the program CRFAMILY.
class Algorithm_CRCEPHFilter : public Algorithm_CEPHV2Filter {
  public:
    // The width of the blur is in hundredths of a pixel, 0 for none.
    Algorithm_CRCEPHFilter(const BufferTools* tools, int lutJobIndex, int ecartType, int program,
                           int strength);

    bool Init(const BDBuffer2D& input) override;
    bool SetInput(const BDBuffer2D& input) override;
    bool SetInfos(const InfosBase& infos) override;

  protected:
    bool RebuildInfos() override;

  private:
    int m_ecartType;
    BDImage m_blurred;
};
