#include "apps/browser/Pictures.h"

#include <wx/bitmap.h>

#include <string>

namespace Browser {
namespace {

struct Drawing {
    int width;
    int height;
    const char* shapes;  // SVG
};

// By Picture.
constexpr Drawing drawings[] = {
    {48, 48, R"(<rect x="2" y="2" width="44" height="44" rx="8" fill="#1A66C2"/>
        <path d="M8 8h14v14H8zM26 8h14v14H26zM8 26h14v14H8z" fill="#9CC4F0"/>
        <path d="M34 34l7 7" stroke="#F08A1D" stroke-width="5" stroke-linecap="round"/>
        <circle cx="27" cy="27" r="9" fill="#263240" stroke="#FFFFFF" stroke-width="3"/>)"},
    {32, 32, R"(<path d="M2.5 27.5v-18h8l2 3h13v15z" fill="#E0A526" stroke="#9A6B0A"/>
        <path d="M8 2.5c9-2 14 2 14 8h4l-7 7.5l-7-7.5h4c0-4-2-7-8-8z" fill="#98A2AD" stroke="#4A5561"/>
        <path d="M2.5 27.5l4-10h24l-4 10z" fill="#FBD55E" stroke="#9A6B0A"/>)"},
    {32, 32, R"(<path d="M5.5 14A10.7 10.7 0 0 1 24 9M26.5 18A10.7 10.7 0 0 1 8 23" fill="none"
              stroke="#2E9E44" stroke-width="4"/>
        <path d="M29 3.5v11H18zM3 28.5v-11h11z" fill="#2E9E44"/>)"},
    {16, 16, R"(<path d="M.5 13.5v-11h5l2 2h8v9z" fill="#E0A526" stroke="#9A6B0A"/>
        <path d="M1 7h14v6H1z" fill="#FBD55E"/>)"},
    {16, 16, R"(<path d="M2.5 .5h7l4 4v11h-11z" fill="#FFFFFF" stroke="#4A5561"/>
        <path d="M5 6.5h6M5 9.5h6M5 12.5h6" stroke="#1A66C2"/>)"},
    {40, 40, R"(<g fill="none" stroke="#C62828" stroke-width="3" stroke-linecap="round">
        <path d="M3 20C12 7 28 7 37 20C28 33 12 33 3 20zM7 34L33 6"/></g>
        <circle cx="20" cy="20" r="6" fill="#C62828"/>)"},
    {48, 52, R"(<path d="M5.5 1.5h26l11 11v38h-37z" fill="#F7F9FB" stroke="#98A2AD"/>
        <path d="M31.5 1.5v11h11z" fill="#DCE1E7" stroke="#98A2AD"/>
        <circle cx="24" cy="31" r="11" fill="#FFFFFF" stroke="#6FA3E0" stroke-width="2"/>
        <path d="M24 23v8h6" fill="none" stroke="#4A5561" stroke-width="2"/>)"},
    {48, 52, R"(<path d="M5.5 1.5h26l11 11v38h-37z" fill="#F7F9FB"/>
        <path d="M5 1.5h26.5M5 50.5h38" stroke="#98A2AD"/>
        <path d="M31.5 1.5v11h11z" fill="#DCE1E7" stroke="#98A2AD"/>
        <path d="M5.5 2v49M42.5 14v37" stroke="#6B7682" stroke-dasharray="4 3"/>)"},
};

}  // namespace

wxBitmapBundle GetPicture(Picture picture) {
    const Drawing& drawing = drawings[static_cast<int>(picture)];
    const std::string svg = "<svg width=\"" + std::to_string(drawing.width) + "\" height=\"" +
                            std::to_string(drawing.height) + "\">" + drawing.shapes + "</svg>";
    return wxBitmapBundle::FromSVG(svg.c_str(), {drawing.width, drawing.height});
}

wxImage GetPictureImage(Picture picture) {
    return GetPicture(picture).GetBitmap(wxDefaultSize).ConvertToImage();
}

}  // namespace Browser
