#pragma once

// The 26 things that the control pane shows as small pictures, and which algorithm goes by which. An action
// travels as an int; one outside the enumeration has no label and no picture.

#include <wx/string.h>

struct QuickAction {
    // clang-format off
    enum Enum : int {
        None = -1,
        FlipHorizontal, FlipVertical, Rotate180, Rotate90R, Rotate90L,
        Sharpness, Emboss, Gaussian100, Gaussian200, Gaussian300,
        Brightness, Contrast, Gamma,
        Perio, Endo, DentinEnamelJunction,
        CephLinear, CephOptimized, CephBone, CephEdges,
        PanoLinear, PanoOptimized, PanoStrong,
        Reset, SaveDefault, LutThresholds,
        Count
    };
    // clang-format on
};

inline bool IsValidQuickAction(int action) { return action >= 0 && action < QuickAction::Count; }

// Translated.
wxString QuickActionName(int action);
// Whether its picture stands on the common button background.
bool QuickActionHasPicto(int action);
// None for an algorithm that has no control of this kind.
QuickAction::Enum QuickActionFromAlgorithmId(int algorithmId);
