#include "datamodel/core/PatientDataSetComparer.h"

#include "datamodel/core/rows/InstanceDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/values/CharConverter.h"
#include "datamodel/values/TextUtils.h"

namespace BrelmontDental::DataModule {

namespace {

bool IsBlank(const WStringDataType& text) { return text.IsEmpty() || Trim(text.GetValue()).empty(); }

// Whether two texts read the same, also when their files declare different character sets. A text that does
// not convert is only the same as its own bytes.
bool IsSameText(const WStringDataType& a, const WStringDataType& b) {
    if (a.IsEqual(b)) return true;
    if (IsValidAscii(a.GetValue()) && IsValidAscii(b.GetValue())) return a.GetValue() == b.GetValue();
    static const MultiCharSetDataType utf8(CharSet::Utf8);
    std::string textA, textB;
    return a.TryEncode(utf8, textA) && b.TryEncode(utf8, textB) && textA == textB;
}

}  // namespace

bool PatientDataSetComparer::Matches(const DataRow& model, const DataRow& candidate) const {
    if (!candidate.IsKind(model.GetKind())) return false;
    switch (model.GetKind()) {
        case DataRowKind::Patient:
            return ComparePatients(static_cast<const PatientDataRow&>(model),
                                   static_cast<const PatientDataRow&>(candidate));
        case DataRowKind::Study:
            return CompareStudies(static_cast<const StudyDataRow&>(model),
                                  static_cast<const StudyDataRow&>(candidate));
        case DataRowKind::Series:
            return CompareSeries(static_cast<const SeriesDataRow&>(model),
                                 static_cast<const SeriesDataRow&>(candidate));
        case DataRowKind::Instance:
        case DataRowKind::Image:
            return !m_ignoreInstances && CompareInstances(static_cast<const InstanceDataRow&>(model),
                                                          static_cast<const InstanceDataRow&>(candidate));
        default:
            return false;
    }
}

bool BasicPatientDataSetComparer::ComparePatients(const PatientDataRow& model,
                                                  const PatientDataRow& candidate) const {
    if (IsBlank(model.PatientID) || !IsSameText(model.PatientID, candidate.PatientID)) return false;
    for (const auto component : {PersonNameComponent::FamilyName, PersonNameComponent::GivenName}) {
        const WStringDataType& name = model.PatientsName.GetRepresentationItem(component);
        if (IsBlank(name) || !IsSameText(name, candidate.PatientsName.GetRepresentationItem(component)))
            return false;
    }
    return true;
}

bool BasicPatientDataSetComparer::CompareStudies(const StudyDataRow& model,
                                                 const StudyDataRow& candidate) const {
    return model.StudyInstanceUID.IsEqual(candidate.StudyInstanceUID);
}

// One series may hold images of several SOP classes, such as those for processing beside those for
// presentation. A row takes instances of one class only, so each class gets a row of its own.
bool BasicPatientDataSetComparer::CompareSeries(const SeriesDataRow& model,
                                                const SeriesDataRow& candidate) const {
    return model.GetRowType() == candidate.GetRowType() &&
           model.SOPClassUID.GetValue() == candidate.SOPClassUID.GetValue() &&
           model.SeriesInstanceUID.IsEqual(candidate.SeriesInstanceUID);
}

bool BasicPatientDataSetComparer::CompareInstances(const InstanceDataRow& model,
                                                   const InstanceDataRow& candidate) const {
    return model.GetRowType() == candidate.GetRowType() &&
           model.SOPInstanceUID.IsEqual(candidate.SOPInstanceUID);
}

std::optional<std::string> ScanningPatientDataSetComparer::GetKey(const DataRow& row) const {
    if (row.IsKind(DataRowKind::Instance) || row.IsKind(DataRowKind::Image)) return std::nullopt;
    if (!row.IsKind(DataRowKind::Patient)) return "";
    const auto& patient = static_cast<const PatientDataRow&>(row);
    if (!ComparePatients(patient, patient)) return std::nullopt;
    // Digits and plain letters read the same in every character set.
    std::string key = ToLower(patient.PatientID.GetText());
    std::erase_if(key, [](char c) { return (c < '0' || c > '9') && (c < 'a' || c > 'z'); });
    return "#" + key;
}

}  // namespace BrelmontDental::DataModule
