#include "loading/FirstImage.h"

#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/RawDataDataRow.h"
#include "loading/FramePixels.h"
#include "loading/LoadImage.h"

using namespace BrelmontDental::DataModule;

bool LoadFirstImage(const std::string& path, BDImageMemory& image) {
    PatientDataSet dataSet;
    DataCollection<InstanceDataRow*> instances;
    DataAdapterModule::FillRequest request;
    request.options = DataAdapterModule::FillOption::IconAndFrame;
    image.Release();
    if (!LoadDataSet(dataSet, path, true, instances, request)) return false;
    if (const ImageDataRow* const row = GetFirstImageRow(instances))
        return ExtractFramePixels(row->IconImage, image, 0, 0);
    const auto* const rawData = dynamic_cast<const RawDataDataRow*>(instances.First());
    return rawData && ExtractFramePixels(rawData->IconImage, image, 0, 0);
}
