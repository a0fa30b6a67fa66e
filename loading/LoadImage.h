#pragma once

// From a file to pixels and rows. LoadImageFile is all that most programs need:
//
//     BDImage image;
//     ImageInfos infos;
//     if (!LoadImageFile(path, image, frame, window, true, &infos)) ...

#include <string>

#include "datamodel/adapters/DataAdapter.h"
#include "datamodel/core/PatientDataSet.h"
#include "imaging/bdcodec/BDBuffer.h"
#include "loading/ImageInfos.h"

namespace BrelmontDental::DataModule {
class ImageDataRow;
}
namespace DataModule = BrelmontDental::DataModule;

// The image is made by ExtractFramePixels or, without applyWindow, by ExtractPixels (FramePixels.h). On
// failure it is empty. A data set of the caller's is cleared and keeps the rows.
bool LoadImageFile(const std::string& path, BDImageMemory& image, unsigned int frame = 0,
                   unsigned int window = 0, bool applyWindow = true, ImageInfos* infos = nullptr,
                   DataModule::PatientDataSet* dataSet = nullptr);

// Fills a data set from any file that an adapter reads. Without clearFirst the rows join those that are
// there, as far as the comparer of the data set takes them for the same.
bool LoadDataSet(DataModule::PatientDataSet& dataSet, const std::string& path, bool clearFirst,
                 DataModule::DataCollection<DataModule::InstanceDataRow*>& instances,
                 const DataModule::DataAdapterModule::FillRequest& request = {});
bool LoadDataSetFromFile(DataModule::PatientDataSet& dataSet, const std::string& path, bool clearFirst);

// Describes the first instance of a file, whose pixels are not read.
bool ReadImageInfos(const std::string& path, unsigned int frame, ImageInfos& infos);

bool IsDicomDirFile(const std::string& path);
// True for every file that the suite has a name for, also for one whose adapter finds no image in it.
bool IsSupportedImageFile(const std::string& path);

// Null when the first instance is no image.
DataModule::ImageDataRow* GetFirstImageRow(
    const DataModule::DataCollection<DataModule::InstanceDataRow*>& instances);
