#include "apps/workbench/DrawingCallback.h"

#include <wx/dc.h>

MyDrawingCallbackBase::MyDrawingCallbackBase(const wxBitmap& bitmap, const Controls::wxRenderer& renderer,
                                             const ImageOrientation& orientation)
    : m_bitmap(bitmap), m_renderer(renderer), m_drawLayers(!orientation.quarterTurned) {
    const DrawingInfos& upright = renderer.GetDrawingInfos();
    DrawingInfos& infos = GetDrawingInfos();
    infos = upright;
    infos.SetOrientation(orientation.GetMirrorBits());
    if (!orientation.quarterTurned) return;
    infos.SetImageWidth(upright.GetImageHeight());
    infos.SetImageHeight(upright.GetImageWidth());
    infos.SetPixelSizeX(upright.GetPixelSizeY());
    infos.SetPixelSizeY(upright.GetPixelSizeX());
}

bool MyDrawingCallbackBase::Draw(wxDC& dc) {
    const DrawingInfos& infos = GetDrawingInfos();
    if (!dc.IsOk() || !m_bitmap.IsOk() || !m_renderer.SetDrawingInfos(infos)) return false;
    double scaleX = 1;
    double scaleY = 1;
    dc.GetUserScale(&scaleX, &scaleY);
    dc.SetUserScale(infos.GetScaleX(), infos.GetScaleY());
    dc.DrawBitmap(m_bitmap, 0, 0);
    const bool drawn = !m_drawLayers || m_renderer.Draw(dc, 0, 0);
    dc.SetUserScale(scaleX, scaleY);
    return drawn;
}
