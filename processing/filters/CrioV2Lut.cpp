#include "processing/filters/CrioV2Lut.h"

#include <bit>

#include "imaging/luts/BufferArithmetic.h"
#include "platform/FileIo.h"
#include "platform/Settings.h"
#include "platform/TemporaryFolder.h"
#include "processing/engines/EnginePlaces.h"
#include "processing/filters/LogoStamper.h"

namespace {

static_assert(std::endian::native == std::endian::little, "the files hold samples as they lie in memory");

constexpr char kProgramSetting[] = "ZephaneProcPath";
constexpr const char* kProgramKeys[] = {
    "SOFTWARE\\ZMR\\Tavisk",
    "SOFTWARE\\Wow6432Node\\ZMR\\Tavisk",
    "SOFTWARE\\Classes\\VORNEX",
};

struct Trailer {
    std::int32_t unused;
    std::int32_t flag;
    std::int32_t hundredths;
};

// The program's answer takes the place of the samples.
bool ReadAnswer(const std::string& path, std::span<std::byte> samples, CrioProcessingResult& result) {
    const Platform::File file = Platform::OpenFile(path, "rb");
    std::uint64_t size = 0;
    Trailer trailer{};
    if (!file || !Platform::GetFileSize(file.get(), size) || size != samples.size() + sizeof trailer ||
        std::fread(samples.data(), samples.size(), 1, file.get()) != 1 ||
        std::fread(&trailer, sizeof trailer, 1, file.get()) != 1) {
        return false;
    }
    result = {true, trailer.flag != 0, static_cast<float>(trailer.hundredths / 100.0), 0};
    return true;
}

// Each plane has files of its own: a program that writes nothing must not pass with the answer to another.
bool Exchange(const TaviskProcessingBox& box, const std::string& folder, const BDBuffer2D& packed, int plane,
              float pixelSize, CrioProcessingResult& result) {
    const std::span samples(packed.GetRowAs<std::byte>(plane, 0), packed.GetRowBytes() * packed.height);
    const std::string stem = folder + "/NEW" + std::to_string(plane);
    const TaviskRunArguments arguments{stem + "in.tmp", stem + "out.tmp", packed.width, packed.height,
                                       pixelSize};
    return Platform::WriteFileSafely(arguments.inputPath, samples) &&
           Platform::OpenFile(arguments.outputPath, "wb") &&
           box.Run(arguments) == TaviskProcessingBox::Done &&
           ReadAnswer(arguments.outputPath, samples, result);
}

}  // namespace

bool Algorithm_CRIOV2Filter::Process(BDBuffer2D& output) {
    if (!m_input || !m_input->IsValid() || !output.IsValid()) return false;
    if (!m_prepared) m_lastOutput = &output;
    if (ProcessExternally(output)) return true;

    constexpr std::uint8_t transparent = 254;
    Algorithm_LogoStamper stamper(m_tools, StampCorner::All, transparent, 25, 25);
    return Algorithm_CRIOFilter::Process(output) && stamper.SetStamp(StampId::Cross) &&
           stamper.Run(output, output);
}

bool Algorithm_CRIOV2Filter::ProcessExternally(const BDBuffer2D& output) {
    auto* infos = dynamic_cast<InfosCRIO*>(m_infos.get());
    if (!infos || !m_box.SetSettingsWord(infos->ResolveExtensionCode())) return false;
    m_box.SetCandidates(GetTaviskCandidates());
    if (!m_box.IsReady()) return false;
    // A word without an enhancement level refuses, and runs all the same.
    m_box.SetEnhance(m_enhance);

    CrioProcessingResult result;
    if (!ProcessWithTavisk(m_tools, m_lutJobIndex, *m_input, output, infos->GetPixelSizeX(), m_box, result)) {
        return false;
    }
    infos->EditCrioValues().processingResult = result;
    return true;
}

std::vector<std::string> GetTaviskCandidates() {
    const std::optional<std::string>& file = GetEnginePlaces().settingsFile;
    std::vector<std::string> candidates;
    for (const char* key : kProgramKeys) {
        const auto path = file ? Platform::ReadSettingFrom(*file, key, kProgramSetting)
                               : Platform::ReadMachineSetting(key, kProgramSetting);
        if (path && !path->empty()) candidates.push_back(*path);
    }
    return candidates;
}

bool HasTaviskProcessing() { return HasTaviskExecutable(GetTaviskCandidates()); }

bool ProcessWithTavisk(const BufferTools* tools, int lutJobIndex, const BDBuffer2D& input,
                       const BDBuffer2D& output, float pixelSize, TaviskProcessingBox& box,
                       CrioProcessingResult& result) {
    if (!IsCrioV2LutJob(LutJobIndexToId(lutJobIndex)) || !input.FitsInto(output) ||
        input.GetBytesPerSample() > 2 || !box.SetLutMode(lutJobIndex - LutJobIndex::CRIOV2PERIO)) {
        return false;
    }
    BDImage packed;
    if (!input.CloneTo(packed, 1) || !XorBufferValues(tools, packed, packed, input.GetMaxValue()))
        return false;

    Platform::PrivateFolder folder;
    if (folder.Path().empty()) return false;
    for (int plane = 0; plane < packed.components; ++plane) {
        if (!Exchange(box, folder.Path(), packed, plane, pixelSize, result)) return false;
    }
    return folder.Remove() && packed.CopyTo(output);
}
