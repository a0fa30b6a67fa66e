#include "datamodel/adapters/image/ToothNotation.h"

#include <algorithm>
#include <string>
#include <vector>

#include "datamodel/values/TextUtils.h"
#include "imaging/buffertools/Debugger.h"
#include "platform/Settings.h"

namespace BrelmontDental::DataModule::DataAdapterModule::TiffCodecModule {
namespace {

constexpr std::size_t entryLength = 2;
constexpr std::size_t maxEntries = 4;

// Every tooth that the texts name, in both notations.
struct Readings {
    TeethValue iso;
    TeethValue universal;
    std::vector<std::string> texts;
    std::string log;
};

void Log(const std::string& text) { BDDebuggerString(nullptr, -1, "YELM6File ")("%s", text.c_str()); }

bool TakeTooth(ToothNumber::Enum tooth, unsigned int position, const std::string& logStart,
               const char* notation, TeethValue& teeth, std::string& log) {
    if (!ToothNumber::IsKnown(tooth)) return false;
    teeth.Item(position).SetValue(tooth);
    log += logStart + "' is " + notation + " encoded [" + ToothNumber::ToDisplayString(tooth) + "]\n";
    return true;
}

Readings ReadEntries(std::string_view entries) {
    Readings readings;
    for (std::size_t i = 0; i < maxEntries && i * entryLength < entries.size(); ++i) {
        std::string text(entries.substr(i * entryLength, entryLength));
        std::replace(text.begin(), text.end(), '\0', ' ');
        text = Trim(text);
        const auto position = static_cast<unsigned int>(i);
        const std::string logStart = "Tooth " + std::to_string(i) + " of 4 '" + text;
        const bool isIso =
            TakeTooth(ToothNumber::FromIsoText(text), position, logStart, "ISO", readings.iso, readings.log);
        const bool isUniversal = TakeTooth(ToothNumber::FromText(text), position, logStart, "US",
                                           readings.universal, readings.log);
        if (isIso || isUniversal)
            readings.texts.push_back(text);
        else
            readings.log += logStart + "' is invalid, empty or unknown\n";
    }
    return readings;
}

TeethValue ChooseForced(const Readings& readings, bool isIso, std::string& warnings) {
    const TeethValue& chosen = isIso ? readings.iso : readings.universal;
    const TeethValue& other = isIso ? readings.universal : readings.iso;
    if (other.GetCount() != 0 && other.GetCount() != chosen.GetCount()) {
        warnings = isIso ? "ISO tooth numbering forced by YELM6 preference.\n"
                           "Some US encoded teeth were ignored:\n"
                         : "US tooth numbering forced by YELM6 preference.\n";
        warnings += other.ToString("\\") + "\n";
    }
    return chosen;
}

TeethValue ChooseByMajority(const Readings& readings, std::string& warnings) {
    const std::size_t iso = readings.iso.GetCount();
    const std::size_t universal = readings.universal.GetCount();
    if (universal == 0) return readings.iso;
    if (iso == 0) return readings.universal;
    if (iso == universal)
        warnings =
            "All teeth from this image were ignored\n"
            "because it is impossible to determine whether\n"
            "they were US or ISO encoded.\n";
    else if (iso > universal)
        warnings = "ISO tooth numbering determined by a majority of ISO encoded teeth.\n";
    else
        warnings = "US tooth numbering determined by a majority of US encoded teeth.\n";
    warnings += "Here is the source data we could not interpret:\n";
    for (const std::string& text : readings.texts) warnings += " " + text;
    warnings += "\n";
    if (iso == universal) return {};
    return iso > universal ? readings.iso : readings.universal;
}

}  // namespace

ToothNotation::Enum ReadToothNotationPreference() {
    const auto value = Platform::ReadUserSetting("Software\\Vornex\\ZJ\\ToothNotation", "Value");
    if (value == "0") return ToothNotation::Iso;
    return value == "1" ? ToothNotation::Universal : ToothNotation::Undecided;
}

ToothList ParseTeeth(std::string_view entries, ToothNotation::Enum preference) {
    const Readings readings = ReadEntries(entries);
    Log(readings.log);
    ToothList list;
    list.isPresent = !readings.texts.empty();
    if (!list.isPresent) return list;

    std::string warnings;
    list.teeth = preference == ToothNotation::Undecided
                     ? ChooseByMajority(readings, warnings)
                     : ChooseForced(readings, preference == ToothNotation::Iso, warnings);
    if (!warnings.empty())
        Log("\nWarning about TIFF tooth numbering determination:\n" + warnings + "Source data:\n" +
            readings.log);
    return list;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::TiffCodecModule
