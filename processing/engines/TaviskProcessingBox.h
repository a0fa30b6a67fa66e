#pragma once

// Runs the external program that processes intra-oral plates, on one pair of files. It gets either of
//
//     INPUT OUTPUT LUT-MODE WIDTH HEIGHT PIXEL-SIZE 1
//     VER1 INPUT OUTPUT LUT-MODE MODE-VALUE LEVEL-MINUS-ONE WIDTH HEIGHT PIXEL-SIZE 1
//
// the second when it has a version resource and the settings word an enhancement level. It starts in the
// user's temporary folder and must end with code 0. processing/filters/CrioV2Lut.h describes the files.

#include <string>
#include <vector>

#include "processing/engines/TaviskSettingsWord.h"

struct TaviskRunArguments {
    std::string inputPath;
    std::string outputPath;
    int width = 0;
    int height = 0;
    double pixelSize = 0;
};

class TaviskProcessingBox {
  public:
    enum Result : int {
        Done = 0,
        NotReady = 1,
        NoProgram = 2,
        NoArguments = 3,  // a value is missing, or the settings word has none for its mode
        Failed = 5,       // not started, not ended in time, or ended with an error
    };

    explicit TaviskProcessingBox(int word = -1) : m_settings(word) {}

    // These change nothing when they fail; see TaviskSettingsWord.h.
    bool SetSettingsWord(int word);
    bool SetLutMode(int mode) { return m_settings.SetLutMode(mode); }
    bool SetEnhance(bool on) { return m_settings.SetEnhance(on); }
    bool HasEnhancementLevel() const { return IsTaviskSettingsWordUsable(m_settings.GetWord()); }
    bool IsEnhanceEnabled() const;

    // Paths of programs, the best first; one with a version resource goes before all without. A path that is
    // not absolute counts as missing.
    void SetCandidates(std::vector<std::string> candidates) { m_candidates = std::move(candidates); }
    bool IsReady() const { return m_settings.IsUsable() && !m_candidates.empty(); }
    bool HasVersionedExecutable() const;

    // Blocks until the program ends. One that takes longer than the limit is left running.
    Result Run(const TaviskRunArguments& arguments, int milliseconds = 8000) const;

  private:
    TaviskExtensionDecoderForSP4 m_settings;
    std::vector<std::string> m_candidates;
};

// One of the candidates exists and has a version resource.
bool HasTaviskExecutable(const std::vector<std::string>& candidates);
