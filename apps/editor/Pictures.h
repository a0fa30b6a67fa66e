#pragma once

// The pictures of the editor: those of the dialogs have 48 x 48 pixels, the others 16 x 16.

#include <wx/bitmap.h>

namespace Editor {

enum class Picture {
    NameDialog,
    DateDialog,
    PatientTab,
    StudyTab,
    SeriesTab,
    EquipmentTab,
    InstanceTab,
    AdvancedTab,
    ProgramIcon,
};

wxBitmap GetPicture(Picture picture);

}  // namespace Editor
