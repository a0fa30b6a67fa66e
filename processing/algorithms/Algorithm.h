#pragma once

// What every image algorithm is: an object that reads one buffer and writes another.
//
//     std::unique_ptr<Algorithm> algorithm = CreateAlgorithm(AlgorithmId::PANOV2BEST, nullptr);
//     algorithm->Run(input, output);
//
// Run does it in four steps: Init takes the format of the input (and works out what depends on the picture),
// SetInput attaches the input, Process writes the output, Finish closes the run. Buffers are borrowed: the
// algorithm keeps the addresses of the input and of the last output, which must live as long as it is used.
//
// An algorithm serves one thread at a time. Failure is a false, 0 or null.

#include <memory>
#include <vector>

#include "imaging/bdcodec/BDBuffer.h"
#include "imaging/buffertools/BufferTools.h"
#include "processing/algorithms/InfosBase.h"

class BDLut;

class Algorithm {
  public:
    // Without tools the algorithm uses the kernels that the process uses.
    explicit Algorithm(const BufferTools* tools);
    Algorithm(const Algorithm&) = delete;
    Algorithm& operator=(const Algorithm&) = delete;
    virtual ~Algorithm() = default;

    virtual bool Init(const BDBuffer2D& input) = 0;
    virtual bool SetInput(const BDBuffer2D& input) = 0;
    // May create an output anew that owns its pixels (a BDImage): take plane views after the call.
    virtual bool Process(BDBuffer2D& output) = 0;
    virtual bool Finish() { return true; }
    virtual bool CanProcessInPlace() const { return false; }

    // The whole protocol. The output must be another buffer, unless the algorithm can process in place.
    bool Run(const BDBuffer2D& input, BDBuffer2D& output);

  protected:
    const BufferTools* const m_tools;
};

// Remembers the format that Init saw and the input, which must offer at least that format.
class AlgorithmSingleInput : public Algorithm {
  public:
    using Algorithm::Algorithm;

    bool Init(const BDBuffer2D& input) override;
    bool SetInput(const BDBuffer2D& input) override;

  protected:
    // What Process needs before it starts: an input, and an output with room for it.
    bool CanProcessInto(const BDBuffer2D& output) const;

    BDBuffer2DInfo m_format{0, 0, 1, 8};
    const BDBuffer2D* m_input = nullptr;
};

// An algorithm that a user steers: a pair of values for each channel (for the LUT jobs the window, lowest
// and highest sample), a look-up table if it works with one, and a parameter set of its own.
class AlgorithmSingleInputEx : public AlgorithmSingleInput {
  public:
    explicit AlgorithmSingleInputEx(const BufferTools* tools);
    ~AlgorithmSingleInputEx() override;

    // The pair of a channel, in force from the next ProcessPrepared on. False before Init and for a channel
    // that does not exist.
    virtual bool SetParameter(int value, int value2, unsigned channel);
    virtual bool ApplyDefaultParameters();
    virtual int GetDefaultValue(unsigned channel) const;
    virtual int GetDefaultValue2(unsigned channel) const;
    virtual int GetValue(unsigned channel) const;
    virtual int GetValue2(unsigned channel) const;
    virtual unsigned GetChannelCount() const { return static_cast<unsigned>(m_pairs.size()); }

    // Processes again into the output of the last run, or into the one that was prepared.
    virtual bool ProcessPrepared();
    // Whether input and output were fixed ahead of the first run.
    virtual bool IsPrepared() const { return m_prepared; }

    virtual const BDLut* GetLut() const { return nullptr; }
    // The output has more colour channels than the input.
    virtual bool ProducesColor() const { return false; }

    // The algorithm's own parameter set, null when it has none.
    virtual const InfosBase* GetInfos() const { return m_infos.get(); }
    virtual InfosBase* GetMutableInfos() { return m_infos.get(); }
    // Takes over the values of a set of the algorithm's own family, before Init; false for any other set.
    // An algorithm without a family accepts everything and takes nothing.
    virtual bool SetInfos(const InfosBase& infos);

    // Back to the start: no pairs, no parameter set, nothing prepared.
    virtual bool Reset();

  protected:
    struct ChannelPair {
        int value = 0;
        int value2 = 0;
        int defaultValue = 0;
        int defaultValue2 = 0;
    };

    // SetInfos of an algorithm whose own set is a Family.
    template <class Family>
    bool TakeInfos(const InfosBase& infos) {
        auto* own = dynamic_cast<Family*>(m_infos.get());
        if (!own || !dynamic_cast<const Family*>(&infos)) return false;
        own->CopyWithDefaults(infos);
        return true;
    }
    // Copies the gallery's set for this algorithm, when it has one, over the target.
    static void LoadGalleryInfos(int algorithmId, InfosBase& target);

    std::vector<ChannelPair> m_pairs;  // empty unless initialised
    bool m_prepared = false;
    BDBuffer2D* m_lastOutput = nullptr;
    std::unique_ptr<InfosBase> m_infos;
};

// A spatial or geometric filter.
class AlgorithmFilter : public AlgorithmSingleInputEx {
  public:
    using AlgorithmSingleInputEx::AlgorithmSingleInputEx;
};
