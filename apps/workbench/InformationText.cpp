#include "apps/workbench/InformationText.h"

#include <wx/translation.h>

#include "datamodel/core/ImageExposure.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/values/Numbers.h"
#include "gui/controls/WxText.h"
#include "loading/LoadImage.h"

using namespace BrelmontDental::DataModule;

namespace {

std::string DescribeExposure(const ImageDataRow& image) {
    const auto kilovolts = GetTubeVoltage(&image);
    const auto milliseconds = GetExposureTime(&image);
    const auto microamperes = GetTubeCurrent(&image);
    if (kilovolts.IsEmpty() || milliseconds.IsEmpty() || microamperes.IsEmpty()) return {};
    std::string text = DoubleToString(kilovolts.GetValue()) + " KV - " +
                       DoubleToString(milliseconds.GetValue() / 1000) + " sec - " +
                       DoubleToString(microamperes.GetValue() / 1000) + " mA";
    const auto decigrays = GetAreaDoseProduct(&image);
    if (!decigrays.IsEmpty()) text += " - Dose=" + FormatDecimal(decigrays.GetValue() * 100) + " mGy.cm.cm";
    return text;
}

wxString Line(const wxString& label, const std::string& value) { return label + ToWxString(value) + "\n"; }

}  // namespace

std::optional<wxString> BuildInformationText(const PatientDataSet& dataSet) {
    DataCollection<InstanceDataRow*> instances;
    dataSet.GetAllInstances(instances);
    const ImageDataRow* const image = GetFirstImageRow(instances);
    const PatientDataRow* const patient = GetPatientOfInstance(image);
    if (!patient) return std::nullopt;

    const auto namePart = [&](PersonNameComponent::Enum part) {
        return patient->PatientsName.GetRepresentationItem(part).GetText();
    };
    const DateTimeDataType& acquired = image->AcquisitionDateAndTime;
    wxString text = Line(_("Name: "), namePart(PersonNameComponent::FamilyName));
    text += Line(_("First name: "), namePart(PersonNameComponent::GivenName));
    text += Line(_("Acquisition date & time: "),
                 acquired.HasDate() ? acquired.FormatValue("%Y/%m/%d - %H:%M:%S") : "");
    text += Line(_("Comments: "), image->ImageComments.GetText());
    text += Line(_("Exposure parameters: "), DescribeExposure(*image));
    const TeethValue teeth = GetImageTeeth(image);
    if (!teeth.IsEmpty()) text += Line(_("Tooth numbers: "), teeth.ToDisplayString(" \\ "));
    return text;
}

std::string FormatDecimal(double value) {
    std::string text = wxString::FromCDouble(value, 2).utf8_string();
    if (text.find('.') == std::string::npos) return text;
    text.erase(text.find_last_not_of('0') + 1);
    if (text.back() == '.') text.pop_back();
    return text;
}
