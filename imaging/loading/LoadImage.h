#pragma once

// From a file to pixels. LoadImageFile is all that most programs need:
//
//     BDImage image;
//     ImageInfos infos;
//     if (!LoadImageFile(path, image, frame, window, true, &infos)) ...
//
// The image gets unsigned samples of as many bits as the file stores, in planes of their own, and three
// planes for palette colours. On failure it is empty.

#include <string>

#include "datamodel/adapters/DataAdapter.h"
#include "datamodel/core/PatientDataSet.h"
#include "imaging/bdcodec/BDBuffer.h"
#include "imaging/loading/ImageInfos.h"

namespace BrelmontDental::DataModule {
class ImageDataRow;
class ImagePixelDataType;
}  // namespace BrelmontDental::DataModule
namespace DataModule = BrelmontDental::DataModule;

// With applyWindow the pixels are ready to be shown: rescaled, seen through the window with that number, and
// the right way round for images whose smallest value is white. A data set of the caller's is cleared and
// keeps the rows.
bool LoadImageFile(const std::string& path, BDImageMemory& image, unsigned int frame = 0,
                   unsigned int window = 0, bool applyWindow = true, ImageInfos* infos = nullptr,
                   DataModule::PatientDataSet* dataSet = nullptr);

// Fills a data set from any file that an adapter reads. Without clearFirst the rows join those that are
// there, as far as the comparer of the data set takes them for the same.
bool LoadDataSet(DataModule::PatientDataSet& dataSet, const std::string& path, bool clearFirst,
                 DataModule::DataCollection<DataModule::InstanceDataRow*>& instances,
                 const DataModule::DataAdapterModule::FillRequest& request = {});
bool LoadDataSetFromFile(DataModule::PatientDataSet& dataSet, const std::string& path, bool clearFirst);

bool IsDicomDirFile(const std::string& path);
// True for every file that an adapter reads.
bool IsSupportedImageFile(const std::string& path);

// Null when the first instance is no image.
DataModule::ImageDataRow* GetFirstImageRow(
    const DataModule::DataCollection<DataModule::InstanceDataRow*>& instances);

// The pixels of a frame that was read and decoded, as LoadImageFile gives them.
bool ExtractFramePixels(const DataModule::ImagePixelDataType& pixel, BDImageMemory& image, unsigned int frame,
                        unsigned int window, bool applyWindow);

// Maps samples as LoadImageFile extracts them to grey levels. The destination has the size of the source,
// may have another depth, and may be the source itself.
bool ApplyValueLut(const BDBuffer2D& source, const BDBuffer2D& destination,
                   const ImageWindowingInfos& windowing, const ImageWindow& window);
