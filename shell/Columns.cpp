// The columns of the host's list of files.

#include <iterator>

#include "shell/DataSetCache.h"
#include "shell/KestrinShell.h"
#include "shell/TraceLog.h"

namespace Kestrin {
namespace {

struct ColumnRow {
    const char* title;
    const char* description;
    ColumnAlignment alignment;
    std::uint32_t width;
    std::variant<std::string DicomDataSet::*, std::int32_t DicomDataSet::*, std::tm DicomDataSet::*> source;
};

// Hosts remember the chosen columns by their place here.
// clang-format off
constexpr ColumnRow columns[] = {
    {"DICOM Patient Given Name",                 "Patient given name of a DICOM file",                 LVCFMT_LEFT,  16, &DicomDataSet::patientGivenName},
    {"DICOM Patient Family Name",                "Patient family name of a DICOM file",                LVCFMT_LEFT,  16, &DicomDataSet::patientFamilyName},
    {"DICOM Patient ID",                         "Patient ID of a DICOM file",                         LVCFMT_LEFT,  16, &DicomDataSet::patientId},
    {"DICOM Patient Birth Date",                 "Patient Birth Date of a DICOM file",                 LVCFMT_LEFT,  16, &DicomDataSet::patientBirthDate},
    {"DICOM Study Date",                         "Study date of a DICOM file",                         LVCFMT_LEFT,  16, &DicomDataSet::studyDate},
    {"DICOM Acquisition Date",                   "Acquisition  date of a DICOM file",                  LVCFMT_LEFT,  16, &DicomDataSet::acquisitionDate},
    {"DICOM Modality",                           "Modality of a DICOM file",                           LVCFMT_LEFT,  16, &DicomDataSet::modality},
    {"DICOM Image columns",                      "# of columns of image of a DICOM file",              LVCFMT_RIGHT, 16, &DicomDataSet::imageColumns},
    {"DICOM Image rows",                         "# of rows of image of a DICOM file",                 LVCFMT_RIGHT, 16, &DicomDataSet::imageRows},
    {"DICOM Image stored bits",                  "# of bits stored of image of a DICOM file",          LVCFMT_RIGHT, 16, &DicomDataSet::bitsStored},
    {"DICOM Image number of frames",             "# of frames of an image of a DICOM file",            LVCFMT_RIGHT, 16, &DicomDataSet::numberOfFrames},
    {"DICOM Image comments",                     "Image comments of a DICOM file",                     LVCFMT_LEFT,  64, &DicomDataSet::imageComments},
    {"DICOM KVP",                                "KVP of a DICOM file",                                LVCFMT_RIGHT, 16, &DicomDataSet::kvp},
    {"DICOM XRay Tube Current",                  "XRay Tube Current (in uA) of a DICOM file",          LVCFMT_RIGHT, 16, &DicomDataSet::xRayTubeCurrent},
    {"DICOM Exposure Time",                      "Exposure Time (in ms) of a DICOM file",              LVCFMT_RIGHT, 16, &DicomDataSet::exposureTime},
    {"DICOM SOP Class",                          "SOP Class of a DICOM file",                          LVCFMT_LEFT,  16, &DicomDataSet::sopClass},
    {"DICOM Instance number",                    "Instance number of a DICOM file",                    LVCFMT_RIGHT, 16, &DicomDataSet::instanceNumber},
    {"DICOM Implementation Version Name",        "Implementation Version Name of a DICOM file",        LVCFMT_LEFT,  16, &DicomDataSet::implementationVersionName},
    {"DICOM Manufacturer Model Name",            "Manufacturer Model Name of a DICOM file",            LVCFMT_LEFT,  16, &DicomDataSet::manufacturerModelName},
    {"DICOM Device Serial Number",               "Device Serial Number of a DICOM file",               LVCFMT_LEFT,  16, &DicomDataSet::deviceSerialNumber},
    {"DICOM Software Versions",                  "Software Versions of a DICOM file",                  LVCFMT_LEFT,  16, &DicomDataSet::softwareVersions},
    {"DICOM Imager Pixel Spacing",               "Imager Pixel Spacing of a DICOM file",               LVCFMT_LEFT,  16, &DicomDataSet::imagerPixelSpacing},
    {"DICOM Acquisition Device Processing Code", "Acquisition Device Processing Code of a DICOM file", LVCFMT_LEFT,  16, &DicomDataSet::acquisitionDeviceProcessingCode},
    {"DICOM Transfer Syntax",                    "Transfer Syntax of a DICOM file",                    LVCFMT_LEFT,  16, &DicomDataSet::transferSyntax},
    {"DICOM Area Dose Product",                  "Area Dose Product (dGy*cm*cm) of a DICOM file",      LVCFMT_RIGHT, 16, &DicomDataSet::areaDoseProduct},
    {"DICOM Relative XRay Exposure",             "Relative XRay Exposure of a DICOM file",             LVCFMT_RIGHT, 16, &DicomDataSet::relativeXRayExposure},
    {"DICOM Dose Width Product",                 "Dose Width Product (mGy*mm) of a DICOM file",        LVCFMT_RIGHT, 16, &DicomDataSet::doseWidthProduct},
    {"DICOM Tooth Numbers",                      "Tooth Numbers of a DICOM file",                      LVCFMT_LEFT,  16, &DicomDataSet::toothNumbers},
    {"Vornex equipment identifier",              "Vornex equipment identifier",                        LVCFMT_LEFT,  16, &DicomDataSet::equipmentIdentifier},
    {"Vornex image family identifier",           "Vornex image family identifier",                     LVCFMT_LEFT,  16, &DicomDataSet::imageFamily},
    {"Vornex image subfamily identifier",        "Vornex image subfamily identifier",                  LVCFMT_LEFT,  16, &DicomDataSet::imageSubfamily},
    {"Vornex program number",                    "Vornex program number",                              LVCFMT_LEFT,  16, &DicomDataSet::panoramicProgram},
    {"Vornex pixel size",                        "Vornex pixel size",                                  LVCFMT_LEFT,  16, &DicomDataSet::pixelSize},
};
// clang-format on

// In the order of the kinds of source.
constexpr std::pair<VariantType, ColumnState> columnTypes[] = {
    {VT_LPSTR, SHCOLSTATE_TYPE_STR}, {VT_INT, SHCOLSTATE_TYPE_INT}, {VT_DATE, SHCOLSTATE_TYPE_DATE}};

template <typename Fact>
std::optional<Variant> ToVariant(const Fact& fact) {
    return fact;
}

std::optional<Variant> ToVariant(const std::tm& time) {
    const auto day = GetCalendarDay(time);
    if (!day) return std::nullopt;
    const double seconds = (time.tm_hour * 60 + time.tm_min) * 60 + time.tm_sec;
    const double days =
        day->time_since_epoch().count() + VariantDate::daysBefore1970 + seconds / VariantDate::secondsPerDay;
    if (days == 0) return std::nullopt;
    return VariantDate{days};
}

void TraceLoad(const std::string& path, std::uint32_t column) {
    TraceLog::Record record;
    record.Set(".\\KestrinShell", 1400, 0, TraceLog::Level::None);
    TraceLog::Formatter()(record, "CKestrinShell::GetItemData '%s' item %d...", path.c_str(),
                          static_cast<int>(column));
}

}  // namespace

HRESULT CKestrinShell::GetColumnInfo(std::uint32_t index, ColumnInfo& info) noexcept {
    if (index >= std::size(columns)) return S_FALSE;
    return Guard([&] {
        const ColumnRow& column = columns[index];
        const auto [type, state] = columnTypes[column.source.index()];
        info = {.id = {CLSID_KestrinShell, index},
                .type = type,
                .alignment = column.alignment,
                .width = column.width,
                .state = state | SHCOLSTATE_SLOW,
                .title = column.title,
                .description = column.description};
        return S_OK;
    });
}

HRESULT CKestrinShell::GetItemData(const ColumnId& column, const ColumnData& file, Variant& value) noexcept {
    if (column.propertySet != CLSID_KestrinShell || column.property >= std::size(columns) ||
        file.attributes & (FILE_ATTRIBUTE_DIRECTORY | FILE_ATTRIBUTE_OFFLINE))
        return S_FALSE;
    return Guard([&] {
        DicomDataSetCache& cache = DicomDataSetCache::Instance();
        const std::unique_lock lock = cache.Lock();
        bool isLoadedNow = false;
        const DicomDataSet* const dataSet = cache.Get(file.path, isLoadedNow);
        if (isLoadedNow) TraceLoad(file.path, column.property);
        if (!dataSet) return S_FALSE;
        std::optional<Variant> fact = std::visit(
            [dataSet](auto source) { return ToVariant(dataSet->*source); }, columns[column.property].source);
        if (!fact) return S_FALSE;
        value = std::move(*fact);
        return S_OK;
    });
}

}  // namespace Kestrin
