#include "gui/dicomcontrols/TextFit.h"

#include <wx/dcmemory.h>
#include <wx/settings.h>

#include "testing/windows/WindowTest.h"

namespace DicomControls {
namespace {

using TextFitTest = Testing::WindowTest;

TEST_F(TextFitTest, KeepsTheLongestPartThatFits) {
    wxBitmap bitmap(10, 10);
    wxMemoryDC dc(bitmap);
    dc.SetFont(wxSystemSettings::GetFont(wxSYS_DEFAULT_GUI_FONT));
    const auto widthOf = [&](const wxString& text) { return dc.GetTextExtent(text).x; };
    int width = -1;
    int height = -1;
    const auto fit = [&](const wxString& text, int room, bool cutAtEnd) {
        return EllipsizeText(dc, text, room, width, height, cutAtEnd);
    };

    const wxString text = "Women of Wilmington";
    EXPECT_EQ(fit(text, widthOf(text), true), text);
    EXPECT_EQ(fit(text, widthOf("Women..."), true), "Women...");
    EXPECT_EQ(width, widthOf("Women..."));
    EXPECT_EQ(fit(text, widthOf("Women...") - 1, true), "Wome...");
    EXPECT_EQ(fit(text, widthOf("...mington"), false), "...mington");
    EXPECT_EQ(fit(text, widthOf("...") + 1, true), "...");
    EXPECT_EQ(fit(text, widthOf("..."), true), "");
    EXPECT_EQ(width, 0);

    // Wider than the toolkit can measure
    const wxString endless = "begin" + wxString('W', 1000000) + "end";
    EXPECT_EQ(fit(endless, widthOf("beginW..."), true), "beginW...");
    EXPECT_EQ(fit(endless, widthOf("...Wend"), false), "...Wend");
}

TEST(ToSingleLine, HasNoBreaksAndEndsAtANul) {
    EXPECT_EQ(ToSingleLine(wxString(L"a\r\nb\tc\0d", 8)), "a  b c");
}

}  // namespace
}  // namespace DicomControls
