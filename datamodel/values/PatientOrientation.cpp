#include "datamodel/values/PatientOrientation.h"

#include <algorithm>

namespace BrelmontDental::DataModule {

namespace {

constexpr CodeTerm orientationTerms[] = {
    {"", "Unknown"}, {"A", "Anterior"}, {"P", "Posterior"}, {"R", "Right"},
    {"L", "Left"},   {"H", "Head"},     {"F", "Foot"},
};

constexpr int rankCount = 3;

}  // namespace

constinit const CodeList PatientOrientation::Codes{orientationTerms, "Unknown", ""};

void PatientOrientationSetDataType::Clear() {
    for (int rank = 0; rank < rankCount; ++rank) GetRankItem(rank).Clear();
}

CodedStringDataType<PatientOrientation::Enum>& PatientOrientationSetDataType::GetRankItem(int rank) {
    if (rank < 0 || rank >= rankCount) rank = 0;
    return Codes.Item(static_cast<PatientOrientationRank::Enum>(rank));
}

std::string PatientOrientationSetDataType::ToString() const {
    std::string text;
    for (const auto& [rank, code] : Codes)
        if (!code.IsEmpty()) text += code.ToString();
    return text;
}

std::string PatientOrientationSetDataType::ToDisplayString() const {
    std::string letters;
    for (const auto& [rank, code] : Codes) {
        if (code.IsEmpty()) continue;
        if (!letters.empty()) letters += ", ";
        letters += code.ToDisplayString();
    }
    return "'" + ToString() + "' (" + letters + ")";
}

void PatientOrientationSetDataType::FromString(const std::string& text) {
    Clear();
    const int count = static_cast<int>(std::min<std::size_t>(text.size(), rankCount));
    for (int rank = 0; rank < count; ++rank) GetRankItem(rank).FromString(std::string(1, text[rank]));
}

template class CoreMultiDataType<CodedStringDataType<PatientOrientation::Enum>, PatientOrientationRank::Enum>;
template class MultiCodedStringDataType<CodedStringDataType<PatientOrientation::Enum>,
                                        PatientOrientationRank::Enum>;
template class CoreMultiDataType<PatientOrientationSetDataType, DirectionAxes::Enum>;
template class MultiCodedStringDataType<PatientOrientationSetDataType, DirectionAxes::Enum>;

}  // namespace BrelmontDental::DataModule
