#pragma once

// Draws the annotation layers of an image over it, on the screen or on paper.
//
//     auto renderer = Controls::CreateRenderer(path, path + ".ovl.xml");  // null without annotations
//     dc.SetUserScale(zoom, zoom);
//     renderer->Draw(dc, corner.x, corner.y);
//
// Nothing here shows a message.

#include <memory>
#include <string>
#include <vector>

#include "gui/controls/DrawingInfos.h"
#include "gui/controls/annotations/GraphicLayer.h"

class wxColour;
class wxDC;
namespace BrelmontDental::DataModule::DataAdapterModule {
class VornexTiXmlElement;
}

namespace Controls {

class wxRenderer {
  public:
    explicit wxRenderer(const DrawingInfos& infos) : m_infos(infos) {}

    // False with invalid settings. The first load that succeeds is for good: later ones read nothing and give
    // true.
    bool LoadFromFile(const std::string& path);
    bool LoadFromXml(const BrelmontDental::DataModule::DataAdapterModule::VornexTiXmlElement& layers);
    bool LoadFromContainer(std::shared_ptr<const GraphicLayers> layers);
    bool IsLoaded() const { return m_layers != nullptr; }

    // One colour for all objects, in place of their own. GetColour takes null to ask whether there is one.
    bool SetColour(const wxColour& colour);
    bool ResetColour() { return m_infos.ClearColour(); }
    bool GetColour(wxColour* colour) const;

    // Of texts and rulers; above 0.
    bool SetFontScale(float scale) { return m_infos.SetResolutionRatio(scale); }
    float GetFontScale() const { return m_infos.GetResolutionRatio(); }

    // The parts mask of the settings.
    bool SetDrawnUnits(int mask) { return m_infos.SetPartsMask(mask); }

    void HideLayer(int id);
    void HideLayers(const std::vector<int>& ids);
    void HideAllLayers();
    void ShowLayer(int id);
    void ShowAllLayers();

    // Refuses invalid settings.
    bool SetDrawingInfos(const DrawingInfos& infos);
    const DrawingInfos& GetDrawingInfos() const { return m_infos; }

    // The context's user scale is the zoom, and the origin is the device position of the image's top left
    // corner; both are kept in the settings. Afterwards the context has its scale back, and the final origin
    // as its device origin. False when nothing is loaded, and when the pass ended early: at a shape without
    // points, or after a second of work on an absurd file.
    bool Draw(wxDC& dc, int originX, int originY, int finalOriginX = 0, int finalOriginY = 0,
              bool clear = false);

  private:
    template <typename Reader>
    bool Load(Reader read);

    DrawingInfos m_infos;
    std::shared_ptr<const GraphicLayers> m_layers;
    bool m_ranOutOfTime = false;  // in the last pass
};

// A renderer with the size and the detector's pixel spacing of an image file (96 dots per inch where it has
// none), and the layers of a layer file. Null when one of the two cannot be read. The colour may be null.
std::unique_ptr<wxRenderer> CreateRenderer(const std::string& imagePath, const std::string& layerPath,
                                           int referenceResolution = 96, int deviceResolution = 96,
                                           float scaleX = 1, float scaleY = 1, int orientation = 0,
                                           const GraphicObjectColor* colour = nullptr,
                                           int partsMask = DrawingInfos::AllParts, float resolutionRatio = 1,
                                           bool textFlag = true);

}  // namespace Controls
