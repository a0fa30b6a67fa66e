#pragma once

// The identifiers of the browser's windows.

namespace Browser {

enum WindowId : int {
    IdNotebook = 10000,
    IdDataSplitter,
    IdPatientList,
    IdImageList,
    IdFrameSplitter,
    IdSelectRoot,
    IdRefresh,
    IdDirTree,
    IdImageSplitter,
    IdThumbnails,
};

}  // namespace Browser
