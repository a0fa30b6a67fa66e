#include "datamodel/values/CoreDataType.h"

#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule {

namespace {

struct BooleanTerms {
    const char* whenTrue;
    const char* whenFalse;
};

constexpr BooleanTerms booleanTerms[] = {{"YES", "NO"}, {"01", "00"}, {"TRUE", "FALSE"}};

const BooleanTerms& TermsOf(int format) {
    return booleanTerms[format == BooleanDataType::YesNo || format == BooleanDataType::OneZero
                            ? format
                            : BooleanDataType::TrueFalse];
}

}  // namespace

BooleanDataType::BooleanDataType(const std::string& text) : m_format(DetectFormat(text)) {
    BooleanDataType::FromString(text);
}

BooleanDataType& BooleanDataType::FromString(const std::string& text) {
    SetValue(IsTrueText(text, m_format));
    return *this;
}

std::string BooleanDataType::ToCode(bool value, int format) {
    return value ? TermsOf(format).whenTrue : TermsOf(format).whenFalse;
}

std::string BooleanDataType::ToDescription(bool value) { return value ? "True" : "False"; }

std::string BooleanDataType::ToDisplayString(bool value, int format) {
    return "'" + ToCode(value, format) + "' (" + ToDescription(value) + ")";
}

bool BooleanDataType::IsTrueText(const std::string& text, int format) {
    return ToUpper(text) == TermsOf(format).whenTrue;
}

int BooleanDataType::DetectFormat(const std::string& text) {
    const std::string upper = ToUpper(text);
    for (const int format : {YesNo, OneZero})
        if (upper == TermsOf(format).whenTrue || upper == TermsOf(format).whenFalse) return format;
    return TrueFalse;
}

}  // namespace BrelmontDental::DataModule
