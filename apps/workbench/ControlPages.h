#pragma once

// The four fold pages that the standard pane has whatever the steps of the image are.

#include <wx/checkbox.h>
#include <wx/panel.h>
#include <wx/slider.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

#include <functional>

#include "gui/controls/ImagePanel.h"
#include "imaging/luts/BDHistogram.h"
#include "imaging/luts/BDLut.h"

class OravexCanvasAlgoHilite;

// "Preferences"
class OravexControlPanelRememberSettings : public wxPanel {
  public:
    static constexpr wxWindowID kSaveDefaultId = 10026;

    OravexControlPanelRememberSettings(wxWindow* parent, std::function<void()> saveAsDefault);
};

// "Histogram"
class OravexControlPanelHistogram : public wxPanel {
  public:
    explicit OravexControlPanelHistogram(wxWindow* parent);

    // The image's histogram with the curve of the table, which may be null. A failure keeps the last picture.
    bool RedrawHistogram(const BDBuffer2D& image, const BDLut* lut);
    const Controls::wxImagePanel& GetView() const { return *m_view; }

  private:
    bool RenderHistogramImage();

    Controls::wxImagePanel* m_view;
    // For when the view gets another size.
    BDHistogram m_histogram;
    BDLut m_lut;
};

// "Highlight / Zoom"
class OravexControlPanelHilite : public wxPanel {
  public:
    // A slider with its value above it, between the texts of its two ends.
    struct Scale {
        wxStaticText* value;
        wxStaticText* minimum;
        wxSlider* slider;
        wxStaticText* maximum;

        void Enable(bool enable) const;
    };

    OravexControlPanelHilite(wxWindow* parent, OravexCanvasAlgoHilite& canvas);

    const Scale& GetHighlightScale() const { return m_highlight; }
    const Scale& GetZoomScale() const { return m_zoom; }
    wxCheckBox& GetAutoFitBox() const { return *m_autoFit; }

    void EnableHighlightControls(bool enable) { m_highlight.Enable(enable); }
    // The check box shows the opposite.
    void EnableZoomControls(bool enable);
    void SetZoomIndex(unsigned index);

  private:
    bool SetZoomLabel(wxStaticText& text, unsigned index);
    void InitZoomSlider();
    void OnHighlightSlider();
    void OnZoomSlider();
    void OnAutoFit();

    OravexCanvasAlgoHilite& m_canvas;
    Scale m_highlight;
    Scale m_zoom;
    wxCheckBox* m_autoFit;
};

// "Image informations"
class OravexControlPanelImageInfos : public wxPanel {
  public:
    explicit OravexControlPanelImageInfos(wxWindow* parent);

    void SetText(const wxString& text) { m_text->ChangeValue(text); }
    wxString GetText() const { return m_text->GetValue(); }

  private:
    wxTextCtrl* m_text;
};
