#include "processing/chain/ConfigureImageProcessor.h"

#include <algorithm>

#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/CrImageDataRow.h"
#include "datamodel/core/rows/DxImageDataRow.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/values/Paths.h"
#include "loading/DeviceFamily.h"
#include "loading/RawTag.h"
#include "processing/algorithms/ParameterText.h"
#include "processing/filters/CrioV2Lut.h"

using namespace BrelmontDental::DataModule;

namespace {

// Where the scanner notes which version of the external processing its image is for.
constexpr std::uint16_t kVersionGroup = 0x0027;
constexpr std::uint16_t kVersionElement = 0x8026;

struct OverrideList {
    std::vector<StepOverrider>& overrides;
    int stepId;

    void Add(int parameter, std::string value) const {
        overrides.push_back({stepId, ParameterIdToName(parameter, {}), std::move(value)});
    }
    void Add(int parameter, int value) const { Add(parameter, FormatIntValue(value)); }
};

bool HasZones(int family) {
    return IsPanoFamily(family) && family != DeviceFamily::PANO && family != DeviceFamily::PANOV2;
}

// As the loader hands the samples over, which turns MONOCHROME1 around; -1 when there is none.
int GetPaddingValue(const IoImageDataRow& row) {
    const EquipmentDataRow* equipment = GetEquipmentOfInstance(&row);
    if (!equipment || equipment->PixelPaddingValue.IsEmpty()) return -1;
    const int padding = equipment->PixelPaddingValue.GetValue();
    if (!row.ImagePixel.PhotometricInterpretation.HasValue(PhotometricInterpretation::Monochrome1))
        return padding;
    const int maximum = (1 << std::clamp(row.ImagePixel.BitsStored.GetValue(), 1, 16)) - 1;
    return padding >= 0 && padding <= maximum ? maximum - padding : -1;
}

void AddSensorValues(const IoImageDataRow& row, const OverrideList& list) {
    const bool calibrated = !row.Vornex_DarkValue.IsEmpty() || !row.Vornex_SaturationValue.IsEmpty();
    list.Add(ParameterId::PIXELPADDINGVALUE, GetPaddingValue(row));
    list.Add(ParameterId::DARKVALUE, calibrated ? row.Vornex_DarkValue.GetValue() : 0);
    list.Add(ParameterId::SATURATIONVALUE, calibrated ? row.Vornex_SaturationValue.GetValue() : 4095);
}

void AddPlateValues(const CrImageDataRow& row, const std::string& path, const OverrideList& list) {
    if (!row.Vornex_YELM6EnhancedLUT.IsEmpty()) {
        list.Add(ParameterId::TAVISKEXTENSIONCODE, row.Vornex_YELM6EnhancedLUT.GetValue());
    }
    const std::string version = path.empty() ? "" : ReadRawTagText(path, kVersionGroup, kVersionElement);
    if (!version.empty()) list.Add(ParameterId::TAVISKVERSIONNUMBER, version);
}

bool IsDocumentText(const std::string& text) {
    const std::size_t first = text.find_first_not_of(" \t\r\n\xEF\xBB\xBF");
    return first != std::string::npos && text[first] == '<';
}

}  // namespace

void ApplyStepOverrides(int family, const InstanceDataRow& row, std::vector<StepOverrider>& overrides,
                        int stepId, const ImageInfos& infos) {
    const OverrideList list{overrides, stepId};
    const auto* image = dynamic_cast<const ImageDataRow*>(&row);
    const auto* plate = dynamic_cast<const CrImageDataRow*>(&row);
    const auto* intraOral = dynamic_cast<const IoImageDataRow*>(&row);
    const auto* extraOral = intraOral ? nullptr : dynamic_cast<const DxImageDataRow*>(&row);
    const IoImageDataRow* sensor = DeviceFamilyToSensorClass(family) >= 0 ? intraOral : nullptr;

    if (stepId == ProcessingStepId::LUTJOBS && extraOral && HasZones(family)) {
        for (const auto& [index, zone] : extraOral->Vornex_ImageZones) {
            list.Add(ParameterId::ROI_ITEM,
                     FormatIntValue(zone.Position.GetValue()) + "#" + FormatIntValue(zone.Width.GetValue()));
        }
    }
    if (stepId == ProcessingStepId::LUTJOBS && sensor && !sensor->Vornex_YELM6CornerSize.IsEmpty()) {
        for (const auto& [index, size] : sensor->Vornex_YELM6CornerSize) {
            list.Add(ParameterId::CORNER_SIZE_ITEM, size.GetValue());
        }
    }
    const bool monochrome2 =
        image && image->ImagePixel.PhotometricInterpretation.HasValue(PhotometricInterpretation::Monochrome2);
    list.Add(ParameterId::MONOCHROMETYPE, monochrome2 ? 2 : 1);

    if (sensor) AddSensorValues(*sensor, list);
    if (plate && family == DeviceFamily::CRIOV2) AddPlateValues(*plate, infos.path, list);
    if (extraOral && IsCephFamily(family) && !extraOral->Vornex_ProgramNumber.IsEmpty()) {
        list.Add(ParameterId::PROGNUMBER, extraOral->Vornex_ProgramNumber.GetValue());
    }
}

void AppendPixelSizeOverrides(const ImageInfos& infos, std::vector<StepOverrider>& overrides, int stepId) {
    const std::pair<int, float> sizes[] = {{ParameterId::PIXELSIZEX, infos.pixelSpacingX},
                                           {ParameterId::PIXELSIZEY, infos.pixelSpacingY},
                                           {ParameterId::IMAGERPIXELSIZEX, infos.imagerPixelSpacingX},
                                           {ParameterId::IMAGERPIXELSIZEY, infos.imagerPixelSpacingY}};
    for (const auto& [parameter, size] : sizes) {
        if (size != 0) OverrideList{overrides, stepId}.Add(parameter, FloatToString(size));
    }
}

bool StepOverridesNeedTavisk(const std::vector<StepOverrider>& overrides) {
    return std::ranges::any_of(overrides, [](const StepOverrider& item) {
        const int parameter = ParameterNameToId(item.parameter);
        if (parameter == ParameterId::TAVISKVERSIONNUMBER) return CheckTaviskVersion(item.value);
        return parameter == ParameterId::TAVISKEXTENSIONCODE &&
               CheckTaviskExtensionCode(ParseIntValue(item.value));
    });
}

bool ApplyOverridesToProcessor(const std::vector<StepOverrider>& overrides, ImageProcessor& processor) {
    if (!processor.IsReady()) return false;
    for (const StepOverrider& item : overrides)
        processor.ApplyStepOverride(item.step, item.parameter, item.value);
    return true;
}

bool ConfigureImageProcessor(ImageProcessorEx& processor, const BDBuffer2D& image, int deviceFamily,
                             NotifierCallback* notifier, const std::string& profile,
                             const std::vector<StepOverrider>& overrides, bool noDefaults, bool useEngine) {
    const ChainOptions options{noDefaults, StepOverridesNeedTavisk(overrides), useEngine};
    if (!processor.SetImage(&image, deviceFamily, options)) return false;
    processor.SetNotifier(notifier);

    if (IsDocumentText(profile) && !FileExistsUtf8(profile)) {
        processor.LoadStepsFromText(profile);
    } else if (!profile.empty()) {
        processor.LoadProfile(profile, deviceFamily);
    }
    processor.KeepStepOverrides(overrides);
    return ApplyOverridesToProcessor(overrides, processor);
}

bool ReprocessImage(const PatientDataSet& dataSet, const BDBuffer2D& image, ImageProcessorEx& processor,
                    NotifierCallback* notifier, const std::string& profile, unsigned int frame) {
    DataCollection<InstanceDataRow*> instances;
    dataSet.GetAllInstances(instances);
    const InstanceDataRow* row = instances.First();
    ImageInfos infos;
    if (!FillImageInfos(row, frame, infos)) return false;

    const int family = GetProcessingFamily(row);
    std::vector<StepOverrider> overrides;
    ApplyStepOverrides(family, *row, overrides, ProcessingStepId::LUTJOBS, infos);
    AppendPixelSizeOverrides(infos, overrides, ProcessingStepId::LUTJOBS);
    return ConfigureImageProcessor(processor, image, family, notifier, profile, overrides);
}
