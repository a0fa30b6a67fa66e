#include "processing/engines/TaviskSettingsWord.h"

#include <algorithm>

#include "datamodel/codes/AlgorithmId.h"
#include "datamodel/values/TextUtils.h"
#include "processing/engines/EngineDocument.h"

namespace {

struct Field {
    int shift;
    int mask;

    int Of(int word) const { return word >> shift & mask; }
    void Store(int& word, int value) const { word = (word & ~(mask << shift)) | (value & mask) << shift; }
};

constexpr Field kLutMode{0, 15};
constexpr Field kModeValues[] = {{4, 7}, {7, 7}, {10, 7}};
constexpr Field kEnhance{13, 1};
constexpr Field kEnhancementLevel{14, 3};

bool IsMode(int mode) { return mode >= 0 && mode < std::ssize(kModeValues); }

// True when the entry is one of the three jobs.
bool ReadAlgorithm(const std::string& stepName, const EngineDocument::Element& entry, int& word) {
    const std::string name = entry.GetAttribute("name");
    const bool enabled = entry.GetAttribute("enabled") == "true";
    int value = 0;
    entry.GetIntAttribute("value", value);
    if (stepName == "FILTERING" && name == "ENHANCEFILTER") {
        kEnhance.Store(word, enabled);
        // A value of 3 or more gives no level.
        kEnhancementLevel.Store(word, std::min(value, 3) + 1);
    }
    const int mode = LutJobNameToId(name) - AlgorithmId::CRIOV2PERIO;
    if (stepName != "LUTJOBS" || !IsMode(mode)) return false;
    if (enabled) kLutMode.Store(word, mode);
    kModeValues[mode].Store(word, value);
    return true;
}

// Such texts sort as their versions do.
std::string ToSortableVersion(std::string version) {
    constexpr std::size_t width = 5;
    std::erase_if(version, [](char c) { return c == ' ' || (c >= '\t' && c <= '\r'); });
    std::ranges::replace(version, ',', '.');
    std::string sortable;
    for (const std::string& piece : BrelmontDental::DataModule::Split(version, '.')) {
        sortable.append(width - std::min(piece.size(), width), '0').append(piece);
    }
    return sortable;
}

}  // namespace

bool TaviskExtensionDecoderForSP4::GetLutMode(int& mode) const {
    if (IsUsable()) mode = kLutMode.Of(m_word);
    return IsUsable();
}

bool TaviskExtensionDecoderForSP4::SetLutMode(int mode) {
    if (!IsUsable() || mode < 0 || mode > 3) return false;
    kLutMode.Store(m_word, mode);
    return true;
}

bool TaviskExtensionDecoderForSP4::GetEnhance(bool& on) const {
    if (IsUsable()) on = kEnhance.Of(m_word) != 0;
    return IsUsable();
}

bool TaviskExtensionDecoderForSP4::SetEnhance(bool on) {
    if (!IsTaviskSettingsWordUsable(m_word)) return false;
    kEnhance.Store(m_word, on);
    return true;
}

bool TaviskExtensionDecoderForSP4::GetEnhancementLevel(int& level) const {
    if (IsUsable()) level = kEnhancementLevel.Of(m_word);
    return IsUsable();
}

bool TaviskExtensionDecoderForSP4::GetModeValue(int mode, int& value) const {
    if (!IsUsable() || !IsMode(mode)) return false;
    const int field = kModeValues[mode].Of(m_word);
    if (kEnhance.Of(m_word)) {
        value = 2;
    } else {
        value = field <= 1 ? field : -1;
    }
    return value >= 0;
}

bool GetTaviskDefaultWord(int& word) {
    word = 0x8490;
    return true;
}

bool GetTaviskDecoderVersion(int& word) {
    word = 0;
    return true;
}

bool ParseTaviskSettingsWord(const std::string& source, int& word) {
    const EngineDocument document(source);
    int built = 0;
    bool found = false;
    for (const auto& step : EngineDocument::GetChildren(document.GetRoot().FirstChild("Steps"), "Step")) {
        const std::string stepName = step.GetAttribute("name");
        for (const auto& entry : EngineDocument::GetChildren(step, "Algo")) {
            found = ReadAlgorithm(stepName, entry, built) || found;
        }
    }
    if (found) word = built;
    return found;
}

bool IsTaviskSettingsWordUsable(int word) {
    int level = 0;
    return TaviskExtensionDecoderForSP4(word).GetEnhancementLevel(level) && level != 0;
}

bool IsTaviskSettingsTextUsable(const std::string& source) {
    int word = 0;
    return ParseTaviskSettingsWord(source, word) && IsTaviskSettingsWordUsable(word);
}

bool IsTaviskVersionSupported(const std::string& version) {
    return ToSortableVersion(version) >= ToSortableVersion("1.0.4.0");
}
