#include "loading/LoadImage.h"

#include "datamodel/adapters/FileTypeDetection.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/factory/AdapterFactory.h"
#include "loading/FramePixels.h"

namespace {

using namespace BrelmontDental::DataModule;
using namespace BrelmontDental::DataModule::DataAdapterModule;

// DICOM files are read with our own parser.
int ChooseAdapter(const std::string& path) {
    const int type = DetectDataAdapterType(path);
    if (type == DataAdapterType::EtiamFile) return DataAdapterType::VornexFile;
    if (type == DataAdapterType::EtiamDir) return DataAdapterType::VornexDir;
    return type;
}

}  // namespace

bool LoadImageFile(const std::string& path, BDImageMemory& image, unsigned int frame, unsigned int window,
                   bool applyWindow, ImageInfos* infos, PatientDataSet* dataSet) {
    PatientDataSet ownDataSet;
    DataCollection<InstanceDataRow*> instances;
    FillRequest request;
    request.options = FillOption::OneFrame;
    request.frame = frame;
    image.Release();
    if (!LoadDataSet(dataSet ? *dataSet : ownDataSet, path, true, instances, request)) return false;
    const ImageDataRow* const row = GetFirstImageRow(instances);
    if (!row) return false;
    const bool loaded = applyWindow ? ExtractFramePixels(row->ImagePixel, image, frame, window)
                                    : ExtractPixels(row->ImagePixel, image, frame);
    if (!loaded || !infos || FillImageInfos(row, frame, *infos)) return loaded;
    image.Release();
    return false;
}

bool LoadDataSet(PatientDataSet& dataSet, const std::string& path, bool clearFirst,
                 DataCollection<InstanceDataRow*>& instances, const FillRequest& request) {
    if (clearFirst) {
        dataSet.ClearRows();
        instances.Clear();
    }
    const auto adapter = CreateDataAdapter(ChooseAdapter(path), path);
    return adapter && adapter->Fill(dataSet, instances, request);
}

bool LoadDataSetFromFile(PatientDataSet& dataSet, const std::string& path, bool clearFirst) {
    DataCollection<InstanceDataRow*> instances;
    return LoadDataSet(dataSet, path, clearFirst, instances);
}

bool ReadImageInfos(const std::string& path, unsigned int frame, ImageInfos& infos) {
    infos = {};
    PatientDataSet dataSet;
    DataCollection<InstanceDataRow*> instances;
    return LoadDataSet(dataSet, path, true, instances) && FillImageInfos(instances.First(), frame, infos);
}

bool IsDicomDirFile(const std::string& path) {
    return DetectDataAdapterType(path) == DataAdapterType::EtiamDir;
}

bool IsSupportedImageFile(const std::string& path) {
    return DetectDataAdapterType(path) != DataAdapterType::Unknown;
}

ImageDataRow* GetFirstImageRow(const DataCollection<InstanceDataRow*>& instances) {
    return dynamic_cast<ImageDataRow*>(instances.First());
}
