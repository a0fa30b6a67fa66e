#include "processing/engines/TaviskProcessingBox.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <memory>
#include <mutex>

#include "datamodel/values/Paths.h"
#include "platform/Process.h"
#include "platform/TemporaryFolder.h"
#include "platform/Version.h"

namespace {

using Texts = std::vector<std::string>;

bool Exists(const std::string& program) {
    return program.starts_with('/') && BrelmontDental::DataModule::FileExistsUtf8(program);
}

bool IsVersioned(const std::string& program) {
    return Exists(program) && Platform::HasVersionResource(program);
}

std::string FormatPixelSize(double size) {
    char text[32];
    return {text, std::to_chars(text, std::end(text), size, std::chars_format::general, 8).ptr};
}

// Empty when they cannot be built.
Texts BuildArguments(const TaviskRunArguments& run, const TaviskExtensionDecoderForSP4& settings,
                     bool versioned) {
    int mode = 0;
    if (run.inputPath.empty() || run.outputPath.empty() || run.width == 0 || run.height == 0 ||
        run.pixelSize == 0 || !std::isfinite(run.pixelSize) || !settings.GetLutMode(mode)) {
        return {};
    }
    int modeValue = 0;
    int level = 0;
    if (versioned && !(settings.GetModeValue(mode, modeValue) && settings.GetEnhancementLevel(level)))
        return {};

    Texts arguments{run.inputPath, run.outputPath, std::to_string(mode)};
    if (level != 0) {
        arguments.insert(arguments.begin(), "VER1");
        arguments.insert(arguments.end(), {std::to_string(modeValue), std::to_string(level - 1)});
    }
    arguments.insert(arguments.end(), {std::to_string(run.width), std::to_string(run.height),
                                       FormatPixelSize(run.pixelSize), "1"});
    return arguments;
}

// Holds on to a program for as long as it runs, since its owner's end would be its own, and collects those
// that have ended since. The list outlives the process for the same reason.
void LeaveRunning(std::unique_ptr<Platform::ChildProcess> program) {
    static std::mutex mutex;
    static auto& programs = *new std::vector<std::unique_ptr<Platform::ChildProcess>>;
    const std::lock_guard lock(mutex);
    programs.push_back(std::move(program));
    std::erase_if(programs, [](const auto& late) { return !late->IsRunning(); });
}

bool Launch(const std::string& program, const Texts& arguments, int milliseconds) {
    auto process = std::make_unique<Platform::ChildProcess>();
    int exitCode = -1;
    const bool ended = process->Start(program, arguments, Platform::UserTemporaryFolder()) &&
                       process->WaitFor(milliseconds, exitCode);
    LeaveRunning(std::move(process));
    return ended && exitCode == 0;
}

}  // namespace

bool TaviskProcessingBox::SetSettingsWord(int word) {
    const TaviskExtensionDecoderForSP4 settings(word);
    if (settings.IsUsable()) m_settings = settings;
    return settings.IsUsable();
}

bool TaviskProcessingBox::IsEnhanceEnabled() const {
    bool on = false;
    return m_settings.GetEnhance(on) && on;
}

bool TaviskProcessingBox::HasVersionedExecutable() const { return HasTaviskExecutable(m_candidates); }

TaviskProcessingBox::Result TaviskProcessingBox::Run(const TaviskRunArguments& arguments,
                                                     int milliseconds) const {
    if (!IsReady()) return NotReady;
    auto program = std::ranges::find_if(m_candidates, IsVersioned);
    const bool versioned = program != m_candidates.end();
    if (!versioned) program = std::ranges::find_if(m_candidates, Exists);
    if (program == m_candidates.end()) return NoProgram;

    const Texts texts = BuildArguments(arguments, m_settings, versioned);
    if (texts.empty()) return NoArguments;
    return Launch(*program, texts, milliseconds) ? Done : Failed;
}

bool HasTaviskExecutable(const std::vector<std::string>& candidates) {
    return std::ranges::any_of(candidates, IsVersioned);
}
