#include "datamodel/core/ImageExposure.h"

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/CrImageDataRow.h"
#include "datamodel/core/rows/CtImageDataRow.h"
#include "datamodel/core/rows/DxImageDataRow.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/RawDataDataRow.h"
#include "datamodel/core/rows/ScImageDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/VlImageDataRow.h"
#include "datamodel/core/rows/XRay3DCraniofacialImageDataRow.h"

namespace BrelmontDental::DataModule {

namespace {

using Number = NumberDataType<double>;

// Asks the object that holds the exposure of the image: the row itself, or the first acquisition of a volume.
template <typename Getter>
Number GetFromExposure(const DataRow* row, Getter get) {
    if (const auto* dx = dynamic_cast<const DxImageDataRow*>(row)) return get(*dx);
    if (const auto* ct = dynamic_cast<const CtImageDataRow*>(row)) return get(*ct);
    if (const auto* cr = dynamic_cast<const CrImageDataRow*>(row)) return get(*cr);
    if (const auto* volume = dynamic_cast<const XRay3DCraniofacialImageDataRow*>(row))
        return get(volume->XRay3DAcquisitionSequence.GetAt(0));
    return {};
}

using Version = std::pair<int, int>;

// "2.6.1" or "2,6"; what is missing counts as 0.
Version ParseVersion(const std::string& text) {
    std::vector<std::string> pieces = Split(text, text.find('.') != std::string::npos ? '.' : ',');
    pieces.resize(2);
    Version version;
    StringToInt(pieces[0], version.first);
    StringToInt(pieces[1], version.second);
    return version;
}

// Every value lists programs as name##version##detail##detail##name##...
std::map<std::string, Version> GetSoftwareVersions(const EquipmentDataRow& equipment) {
    constexpr std::size_t piecesPerProgram = 4;
    std::map<std::string, Version> versions;
    for (const auto& [position, value] : equipment.SoftwareVersions) {
        std::vector<std::string> pieces;
        const std::size_t count = Split(value.GetText(), "##", pieces);
        pieces.resize(count + 1);
        for (std::size_t i = 0; i < count; i += piecesPerProgram)
            versions[pieces[i]] = ParseVersion(pieces[i + 1]);
    }
    return versions;
}

// The programs that store the dose of one slice: the volume library, the others before version 2.6, and
// whatever came before they named themselves.
bool StoresDoseOfSlice(const std::map<std::string, Version>& versions) {
    for (const char* program :
         {"3DVisualizationApplication", "Vornex Volume Converter", "QD Volume Converter"})
        if (versions.contains(program)) return false;
    if (versions.contains("bulvanedll.dll")) return true;
    bool isNamed = false;
    for (const char* program : {"BulvaneIoDicomDll.dll", "TaskBulvane.dll"}) {
        const auto found = versions.find(program);
        if (found == versions.end()) continue;
        if (found->second < Version(2, 6)) return true;
        isNamed = true;
    }
    return !isNamed;
}

Number GetAreaDoseProductOfCt(const CtImageDataRow& row) {
    const EquipmentDataRow* equipment = GetEquipmentOfInstance(&row);
    if (!equipment || !StoresDoseOfSlice(GetSoftwareVersions(*equipment))) return row.ImageAreaDoseProduct;
    const SeriesDataRow* series = GetSeriesOfInstance(&row);
    if (series && series->SeriesDescription.Equals("3D reformat v2")) return row.ImageAreaDoseProduct;
    // An unknown dose must not turn into none.
    if (row.ImagesInAcquisition.IsEmpty() || row.ImageAreaDoseProduct.IsEmpty()) return {};
    return Number(row.ImagesInAcquisition.GetValue() * row.ImageAreaDoseProduct.GetValue());
}

// Asks the object that says what the image shows: the row itself, or what the frames of a volume share.
template <typename Value, typename Getter>
Value GetFromAnatomy(const DataRow* row, Getter get) {
    if (const auto* volume = dynamic_cast<const XRay3DCraniofacialImageDataRow*>(row))
        return get(volume->SharedFunctionalGroupsSequence->FrameAnatomySequence.Item);
    if (const auto* dx = dynamic_cast<const DxImageDataRow*>(row)) return get(*dx);
    if (const auto* ct = dynamic_cast<const CtImageDataRow*>(row)) return get(*ct);
    if (const auto* sc = dynamic_cast<const ScImageDataRow*>(row)) return get(*sc);
    if (const auto* vl = dynamic_cast<const VlImageDataRow*>(row)) return get(*vl);
    if (const auto* cr = dynamic_cast<const CrImageDataRow*>(row)) return get(*cr);
    if (const auto* raw = dynamic_cast<const RawDataDataRow*>(row)) return get(*raw);
    return {};
}

}  // namespace

Number GetTubeVoltage(const DataRow* row) {
    return GetFromExposure(row, [](const auto& exposure) { return exposure.KVP; });
}

Number GetTubeCurrent(const DataRow* row) {
    return GetFromExposure(row, [](const auto& exposure) {
        if constexpr (requires { exposure.XRayTubeCurrentInuA; })
            return exposure.XRayTubeCurrentInuA;
        else
            return exposure.XRayTubeCurrentInMA.IsEmpty()
                       ? Number()
                       : Number(exposure.XRayTubeCurrentInMA.GetValue() * 1000);
    });
}

Number GetExposureTime(const DataRow* row) {
    return GetFromExposure(row, [](const auto& exposure) {
        if constexpr (requires { exposure.ExposureTimeInMs; })
            return exposure.ExposureTimeInMs;
        else
            return Number(exposure.ExposureTime.GetValue());
    });
}

Number GetAreaDoseProduct(const DataRow* row) {
    if (const auto* ct = dynamic_cast<const CtImageDataRow*>(row)) return GetAreaDoseProductOfCt(*ct);
    return GetFromExposure(row, [](const auto& exposure) {
        if constexpr (requires { exposure.ImageAreaDoseProduct; })
            return exposure.ImageAreaDoseProduct;
        else
            return Number();
    });
}

NumberDataType<int> GetProgramNumber(const DataRow* row) {
    if (const auto* dx = dynamic_cast<const DxImageDataRow*>(row)) return dx->Vornex_ProgramNumber;
    if (const auto* ct = dynamic_cast<const CtImageDataRow*>(row)) return ct->Vornex_ProgramNumber;
    return {};
}

TeethValue GetImageTeeth(const DataRow* row) {
    return GetFromAnatomy<TeethValue>(
        row, [](const auto& anatomy) { return anatomy.PrimaryAnatomicStructureSequence; });
}

AnatomicRegionValue GetImageRegion(const DataRow* row) {
    return GetFromAnatomy<AnatomicRegionValue>(
        row, [](const auto& anatomy) { return anatomy.AnatomicRegionSequence; });
}

PixelSpacingValue GetImagerPixelSpacing(const DataRow* row) {
    if (const auto* cr = dynamic_cast<const CrImageDataRow*>(row)) return cr->ImagerPixelSpacing;
    const auto* const instance = dynamic_cast<const InstanceDataRow*>(row);
    const auto* const equipment = dynamic_cast<const DxEquipmentDataRow*>(GetEquipmentOfInstance(instance));
    return equipment ? equipment->ImagerPixelSpacing : PixelSpacingValue();
}

}  // namespace BrelmontDental::DataModule
