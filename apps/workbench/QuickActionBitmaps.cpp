#include "apps/workbench/QuickActionBitmaps.h"

#include <wx/image.h>
#include <wx/module.h>

#include <vector>

#include "apps/workbench/QuickActions.h"

namespace {

#include "apps/workbench/pictures/QuickActionStrips.inc"
static_assert(std::size(kStrips) == QuickAction::Count);

constexpr int kStateCount = 4;
constexpr std::size_t kPictureCount = QuickAction::Count * kStateCount;

// By action, then by state.
std::vector<wxBitmap> g_pictures;

// Without a background the picture has a mask.
wxBitmap CreateQuickActionBitmap(const wxImage& strip, PictureState state, const wxImage& background) {
    if (!strip.IsOk()) return wxNullBitmap;
    const int width = strip.GetWidth() / kStateCount;
    const wxRect place(width * static_cast<int>(state), 0, width, strip.GetHeight());
    wxImage frame = strip.GetSubImage(place);
    if (!frame.IsOk()) return wxNullBitmap;
    frame.SetMaskColour(255, 0, 0);
    if (!background.IsOk()) return frame;
    wxImage button = background.GetSubImage(place);
    button.Paste(frame, 0, 0);
    return button;
}

}  // namespace

// Bitmaps must be gone before the toolkit is.
class QuickActionBitmapsModule : public wxModule {
  public:
    bool OnInit() override { return true; }
    void OnExit() override { g_pictures.clear(); }

  private:
    wxDECLARE_DYNAMIC_CLASS(QuickActionBitmapsModule);
};
wxIMPLEMENT_DYNAMIC_CLASS(QuickActionBitmapsModule, wxModule);

bool LoadQuickActionBitmaps() {
    g_pictures.clear();
    const wxImage background(kButtonBackground);
    for (int action = 0; action < QuickAction::Count; ++action) {
        const wxImage strip(kStrips[action]);
        for (int state = 0; state < kStateCount; ++state) {
            g_pictures.push_back(
                CreateQuickActionBitmap(strip, static_cast<PictureState>(state),
                                        QuickActionHasPicto(action) ? background : wxImage()));
        }
    }
    return g_pictures.size() == kPictureCount;
}

wxBitmap GetQuickActionBitmap(int action, PictureState state) {
    if (!IsValidQuickAction(action) || g_pictures.size() != kPictureCount) return wxNullBitmap;
    return g_pictures[action * kStateCount + static_cast<int>(state)];
}
