#pragma once

// The buttons, sliders and texts of the control pane, with the pictures and the tooltip of their quick
// action. Each belongs to its parent. All that take an action give null for one that does not exist.

#include <wx/font.h>
#include <wx/slider.h>
#include <wx/stattext.h>

#include "gui/controls/SkinButtons.h"

class wxStaticBoxSizer;

// The small sans-serif type of the control panes. The size is that beside a desktop type of 8 points; it
// grows with a larger one.
wxFont GetPaneFont(int points = 7);
// A group box with a title in that type, and a column for what it holds.
wxStaticBoxSizer* CreatePaneGroup(wxWindow* parent, const wxString& title);

Controls::wxSkinButtonBitmap* CreateQuickActionButton(wxWindow* parent, int action, wxWindowID id = wxID_ANY);
Controls::wxSkinButtonToggle* CreateQuickActionToggle(wxWindow* parent, int action, wxWindowID id);
// The group switches its first member on: set the values when all have joined.
Controls::wxSkinButtonRadio* CreateQuickActionRadio(wxWindow* parent, int action, wxWindowID id,
                                                    Controls::wxSkinButtonRadioGroup* group);
// Only a picture: it has no tooltip and takes no click.
wxWindow* CreateQuickActionPicto(wxWindow* parent, int action);
wxSlider* CreateQuickActionSlider(wxWindow* parent, int action, int value, int minimum, int maximum);
// The wheel over a slider or choice that the user has not chosen scrolls the pane: on its way down there it
// would change the picture.
void LeaveWheelToPane(wxWindow& control);

// An empty text that keeps the size of the given one, so that nothing moves when it changes.
wxStaticText* CreateQuickActionText(wxWindow* parent, const wxString& largest,
                                    const wxFont& font = GetPaneFont(), wxWindowID id = wxID_ANY,
                                    long alignment = wxALIGN_LEFT);
