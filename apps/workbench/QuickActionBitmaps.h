#pragma once

// The pictures of the quick actions: four states of each, cut from its strip once for the whole program.

#include <wx/bitmap.h>

enum class PictureState { Normal, Pressed, Disabled, MouseOver };

// Makes all pictures anew. They are freed when the toolkit ends.
bool LoadQuickActionBitmaps();
// A null bitmap for an action that does not exist, and before the pictures are loaded.
wxBitmap GetQuickActionBitmap(int action, PictureState state);
