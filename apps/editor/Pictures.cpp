#include "apps/editor/Pictures.h"

namespace Editor {
namespace {

#include "apps/editor/Pictures.inc"

// By Picture.
constexpr const char* const* pictures[] = {nameDialog,   dateDialog,  patientTab,  studyTab,   seriesTab,
                                           equipmentTab, instanceTab, advancedTab, programIcon};

}  // namespace

wxBitmap GetPicture(Picture picture) { return wxBitmap(pictures[static_cast<int>(picture)]); }

}  // namespace Editor
