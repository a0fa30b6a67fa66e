#pragma once

// The browser's own pictures. All have a transparent ground. For the thread of the windows only.

#include <wx/bmpbndl.h>
#include <wx/image.h>

namespace Browser {

enum class Picture {
    ProgramIcon,    // 48 x 48
    SelectRoot,     // 32 x 32
    Refresh,        // 32 x 32
    Folder,         // 16 x 16
    DirectoryFile,  // 16 x 16
    NoFile,         // 40 x 40
    Loading,        // 48 x 52
    Failed,         // 48 x 52
};

wxBitmapBundle GetPicture(Picture picture);
wxImage GetPictureImage(Picture picture);

}  // namespace Browser
