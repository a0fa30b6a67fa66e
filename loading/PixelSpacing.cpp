#include "loading/PixelSpacing.h"

#include <algorithm>
#include <iterator>

#include "datamodel/core/rows/CrImageDataRow.h"
#include "datamodel/core/rows/CtImageDataRow.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/ScImageDataRow.h"
#include "datamodel/core/rows/XRay3DCraniofacialImageDataRow.h"
#include "loading/DeviceFamily.h"
#include "loading/DeviceModels.h"

namespace {

using namespace BrelmontDental::DataModule;

double GetColumnSpacing(const PixelSpacingValue& spacing) {
    return spacing.GetAt(PixelAxes::Column).GetValue();
}

// Pixels of panoramic and cephalometric units are square.
void SetSquare(PixelSpacingValue& spacing, double distance) {
    spacing.Item(PixelAxes::Row).SetValue(distance);
    spacing.Item(PixelAxes::Column).SetValue(distance);
}

bool ResolveCephSpacing(int family, const DxEquipmentDataRow& equipment, PixelSpacingValue& spacing) {
    constexpr double usualDistance = 0.127;
    constexpr double wrongDistance = 0.0195;  // some CEPHV2 units write that of another detector
    const bool isPlaceholder =
        spacing.GetAt(PixelAxes::Row).HasValue(1) && spacing.GetAt(PixelAxes::Column).HasValue(1);
    if (!spacing.IsEmpty() && !isPlaceholder) return true;
    spacing = equipment.ImagerPixelSpacing;
    const double distance = GetColumnSpacing(spacing);
    const bool isWrong = distance == 0 || (family == DeviceFamily::CEPHV2 && distance == wrongDistance);
    SetSquare(spacing, isWrong ? usualDistance : distance);
    return true;
}

bool ResolvePanoV2Spacing(const DxEquipmentDataRow& equipment, PixelSpacingValue& spacing) {
    constexpr double magnification = 1.22;
    if (GetColumnSpacing(spacing) != 0) return false;
    const std::string name = equipment.DetectorManufacturersModelName.GetText();
    const auto detector =
        std::find_if(std::begin(panoV2Detectors), std::end(panoV2Detectors),
                     [&name](const DetectorSpacing& candidate) { return candidate.detector == name; });
    if (detector == std::end(panoV2Detectors) && !name.empty()) return false;
    SetSquare(spacing, name.empty() ? 0 : detector->spacing / magnification);
    return true;
}

bool ResolvePanoSpacing(int family, const DxEquipmentDataRow& equipment, PixelSpacingValue& spacing) {
    constexpr double magnification = 1.27;
    const double calibrated = GetColumnSpacing(spacing);
    if (calibrated != 0 && calibrated != 1) return true;
    spacing = equipment.ImagerPixelSpacing;
    if (family == DeviceFamily::PANOV2) return ResolvePanoV2Spacing(equipment, spacing);

    const bool isOldUnit = family == DeviceFamily::PANO;
    if (!isOldUnit && equipment.ManufacturersModelName.GetText() != unitWithMagnifiedSpacing) return true;
    const double distance = GetColumnSpacing(spacing);
    const double usualDistance = isOldUnit ? 0.104 : 0.096;
    SetSquare(spacing, (distance == 0 ? usualDistance : distance) / magnification);
    return true;
}

bool ResolveDxSpacing(const InstanceDataRow& row, const DxEquipmentDataRow& equipment,
                      PixelSpacingValue& spacing) {
    const int family = GetDeviceFamily(&row);
    spacing = equipment.PixelSpacing;
    if (IsCephFamily(family)) return ResolveCephSpacing(family, equipment, spacing);
    if (IsPanoFamily(family)) return ResolvePanoSpacing(family, equipment, spacing);
    return true;
}

}  // namespace

bool ResolvePixelSpacing(const InstanceDataRow* row, const EquipmentDataRow* equipment,
                         PixelSpacingValue& spacing) {
    if (!row || !equipment) return false;
    if (const auto* const ct = dynamic_cast<const CtImageDataRow*>(row)) {
        spacing = ct->PixelSpacing;
    } else if (const auto* const capture = dynamic_cast<const ScImageDataRow*>(row)) {
        spacing = capture->PixelSpacing;
    } else if (const auto* const plate = dynamic_cast<const CrImageDataRow*>(row)) {
        const bool isAtPlate = plate->PixelSpacing.IsEmpty() || GetDeviceFamily(row) == DeviceFamily::CRIO;
        spacing = isAtPlate ? plate->ImagerPixelSpacing : plate->PixelSpacing;
    } else if (const auto* const volume = dynamic_cast<const XRay3DCraniofacialImageDataRow*>(row)) {
        spacing = volume->SharedFunctionalGroupsSequence->PixelMeasuresSequence->PixelSpacing;
    } else {
        const auto* const dxEquipment = dynamic_cast<const DxEquipmentDataRow*>(equipment);
        if (!dxEquipment) return false;
        if (row->GetRowType() == DataRowType::DxImage) return ResolveDxSpacing(*row, *dxEquipment, spacing);
        if (row->GetRowType() != DataRowType::IoImage) return false;
        spacing = dxEquipment->ImagerPixelSpacing;
    }
    return true;
}
