#include "datamodel/dicomcodec/ElementAccess.h"

#include "datamodel/dicomcodec/ElementEncoding.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using VR = ValueRepresentation;
using Element = DicomDataSetElement;

bool CanHold(VR vr, double lowest, double highest) {
    switch (vr) {
        case VR::US:
        case VR::XS:
        case VR::SW:
            return lowest >= 0 && highest <= 65535;
        case VR::SS:
            return lowest >= -32768 && highest <= 32767;
        case VR::UL:
            return lowest >= 0 && highest <= 4294967295.0;
        case VR::SL:
            return lowest >= -2147483648.0 && highest <= 2147483647;
        default:
            return ValueRepresentationTable::IsNumeric(vr) || vr == VR::AT;
    }
}

}  // namespace

ValueRepresentation GetKnownVr(const DicomDataSetElement& element, const DicomAttribute& attribute) {
    const VR vr = element.GetVr();
    return vr == VR::Unknown || vr == VR::UN ? attribute.vr : vr;
}

ValueRepresentation GetValueVr(const DicomDataSetElement& element, const DicomAttribute& attribute,
                               const DicomDataSet& dataSet) {
    const VR vr = GetKnownVr(element, attribute);
    return vr == VR::XS && ElementContext().Enter(dataSet).signedPixels ? VR::SS : vr;
}

ValueRepresentation ChooseNumberVr(ValueRepresentation dictionary, ValueRepresentation existing,
                                   double lowest, double highest) {
    if (existing != VR::XS && existing != VR::SW && existing != VR::Unknown &&
        CanHold(existing, lowest, highest))
        return existing;
    if (dictionary != VR::XS && dictionary != VR::SW) return dictionary;
    if (lowest < 0) return VR::SS;
    // What fits both is written as the pixels are.
    return highest > 32767 ? VR::US : dictionary;
}

void ElementMapper::DateAndTime(int dateId, int timeId, DateTimeDataType& value) {
    if (IsReading()) {
        // A time without its date says nothing.
        if (!Value(dateId, value) || value.IsEmpty()) return;
        DateTimeDataType time;
        if (ReadValue(m_dataSet, timeId, time, m_charSets) && time.HasTime())
            value.SetTimeText(time.Format(DateTimeKind::Time));
        return;
    }
    if (IsUpdating()) {
        // An empty value of a file only says that its date was there.
        if (value.IsEmpty() || value.HasDate()) Value(dateId, value);
        if (value.HasTime()) Value(timeId, value);
        return;
    }
    DateTimeDataType notGiven;
    notGiven.SetModified(!value.IsEmpty() || value.IsModified());
    Value(dateId, value.HasDate() ? value : notGiven);
    Value(timeId, value.HasTime() ? value : notGiven);
}

void ElementMapper::DateWithoutTime(int dateId, int timeId, DateTimeDataType& value) {
    if (IsReading()) return DateAndTime(dateId, timeId, value);
    if (value.IsEmpty() || value.HasDate()) Value(dateId, value);
}

void ElementMapper::EmptySequence(int sequenceId) {
    if (m_direction != Direction::Write || HasElement(sequenceId)) return;
    m_dataSet.Insert(std::make_unique<Element>(GetAttributeTag(sequenceId), VR::SQ, Element::Form::Sequence));
}

const DicomDataSetElement* ElementMapper::FindSequence(int sequenceId) const {
    const Element* const element = m_dataSet.FindAttribute(sequenceId);
    return element && element->IsSequence() ? element : nullptr;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
