#include "loading/FirstImage.h"

#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/RawDataDataRow.h"
#include "loading/FramePixels.h"
#include "loading/LoadImage.h"

using namespace BrelmontDental::DataModule;

namespace {

bool ExtractRawDataPicture(const InstanceDataRow* instance, BDImageMemory& image) {
    const auto* const rawData = dynamic_cast<const RawDataDataRow*>(instance);
    return rawData && ExtractFramePixels(rawData->IconImage, image, 0, 0);
}

}  // namespace

bool LoadFirstImage(const std::string& path, BDImageMemory& image) {
    PatientDataSet dataSet;
    DataCollection<InstanceDataRow*> instances;
    const auto load = [&](int options) { return LoadDataSet(dataSet, path, true, instances, {options}); };
    image.Release();
    if (!load(DataAdapterModule::FillOption::IconBuffer)) return false;
    if (const ImageDataRow* row = GetFirstImageRow(instances)) {
        // An icon is decoded only together with a frame, and most files have none.
        if (row->IconImage.Rows.IsEmpty() || !load(DataAdapterModule::FillOption::IconAndFrame)) return false;
        row = GetFirstImageRow(instances);
        return row && ExtractFramePixels(row->IconImage, image, 0, 0);
    }
    return ExtractRawDataPicture(instances.First(), image);
}

bool LoadIconOrFirstFrame(const std::string& path, BDImageMemory& image) {
    using DataAdapterModule::FillOption;
    PatientDataSet dataSet;
    DataCollection<InstanceDataRow*> instances;
    image.Release();
    if (!LoadDataSet(dataSet, path, true, instances, {FillOption::IconAndFrame | FillOption::OneFrame}))
        return false;
    const ImageDataRow* const row = GetFirstImageRow(instances);
    if (!row) return ExtractRawDataPicture(instances.First(), image);
    return ExtractFramePixels(row->IconImage, image, 0, 0) ||
           ExtractFramePixels(row->ImagePixel, image, 0, 0);
}
