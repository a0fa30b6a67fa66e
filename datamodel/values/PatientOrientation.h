#pragma once

// Where the rows and the columns of an image lead in the patient. A direction has up to three letters, the
// strongest first: AL is to the front and a little to the left.

#include <string>

#include "datamodel/codes/CodedValue.h"
#include "datamodel/values/MultiDataType.h"

namespace BrelmontDental::DataModule {

struct PatientOrientation : CodedTerms<PatientOrientation> {
    enum Enum : int { Unknown, Anterior, Posterior, Right, Left, Head, Foot };
    static const CodeList Codes;
    friend PatientOrientation CodeScope(Enum);
};

struct PatientOrientationRank {
    enum Enum : int { First, Second, Third };
};

// One direction. The attribute is a MultiCodedStringDataType of them, by DirectionAxes.
class PatientOrientationSetDataType {
  public:
    MultiCodedStringDataType<CodedStringDataType<PatientOrientation::Enum>, PatientOrientationRank::Enum>
        Codes;

    bool IsEmpty() const { return Codes.IsEmpty(); }
    // All three letters are there afterwards, and empty.
    void Clear();
    // The letter for writing; the first one for a rank that does not exist.
    CodedStringDataType<PatientOrientation::Enum>& GetRankItem(int rank);

    std::string ToString() const;
    std::string ToDisplayString() const;
    // Letters after the third are dropped. One that is no direction is kept as it is.
    void FromString(const std::string& text);
};

extern template class CoreMultiDataType<CodedStringDataType<PatientOrientation::Enum>,
                                        PatientOrientationRank::Enum>;
extern template class MultiCodedStringDataType<CodedStringDataType<PatientOrientation::Enum>,
                                               PatientOrientationRank::Enum>;
extern template class CoreMultiDataType<PatientOrientationSetDataType, DirectionAxes::Enum>;
extern template class MultiCodedStringDataType<PatientOrientationSetDataType, DirectionAxes::Enum>;

}  // namespace BrelmontDental::DataModule
