#include "gui/controls/annotations/drawing/AnnotationRenderer.h"

#include <algorithm>
#include <ctime>

#include "gui/controls/annotations/LayerReader.h"
#include "gui/controls/annotations/drawing/DrawingStyle.h"
#include "gui/controls/annotations/drawing/ObjectDrawing.h"
#include "loading/LoadImage.h"

namespace Controls {
namespace {

// In millimetres: 96 dots per inch.
constexpr float kDefaultPixelSize = 0.26458332f;
// Of processor time for a pass: fifty times what a crowded layer takes; and for the pass after one that
// needed more, so that the image under such a file can still be moved and zoomed.
constexpr double kPassSeconds = 1;
constexpr double kShortPassSeconds = 0.1;

// Neither a busy machine nor the program's other threads may cost an annotation.
double ThreadSeconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return time.tv_sec + time.tv_nsec / 1e9;
}

bool IsHidden(int id, const DrawingInfos& infos) {
    return std::ranges::count(infos.GetExcludedLayers(), id) != 0;
}

bool DrawLayer(wxDC& dc, const GraphicObjectContainerSorted& layer, const DrawingInfos& infos,
               double deadline) {
    if (IsHidden(layer.GetId(), infos)) return true;
    wxGraphicProcessor processor(infos, dc);
    const auto drawPart = [&](int part, const GraphicObjectContainerSorted::UnitList& objects) {
        return (infos.GetPartsMask() & part) == 0 || std::ranges::all_of(objects, [&](const auto* object) {
                   return ThreadSeconds() <= deadline && object->Accept(processor);
               });
    };
    return drawPart(DrawingInfos::PixelParts, layer.GetPixelObjects()) &&
           drawPart(DrawingInfos::DisplayParts, layer.GetDisplayObjects());
}

// Where the image's first pixel lies once it is mirrored.
wxPoint OrientationOrigin(const DrawingInfos& infos) {
    wxPoint origin(infos.GetOriginX(), infos.GetOriginY());
    if (IsMirroredX(infos)) origin.x += infos.GetScaledWidth();
    if (IsMirroredY(infos)) origin.y += infos.GetScaledHeight() - (IsMirroredX(infos) ? 0 : 1);
    return origin;
}

}  // namespace

template <typename Reader>
bool wxRenderer::Load(Reader read) {
    if (IsLoaded()) return true;
    auto layers = std::make_shared<GraphicLayers>();
    return m_infos.IsValid() && read(*layers) && LoadFromContainer(std::move(layers));
}

bool wxRenderer::LoadFromFile(const std::string& path) {
    return Load([&](GraphicLayers& layers) { return LoadLayersFromFile(path, layers); });
}

bool wxRenderer::LoadFromXml(const LayerElement& element) {
    return Load([&](GraphicLayers& layers) { return LoadLayersFromNode(element, layers); });
}

bool wxRenderer::LoadFromContainer(std::shared_ptr<const GraphicLayers> layers) {
    if (!IsLoaded() && m_infos.IsValid()) m_layers = std::move(layers);
    return IsLoaded();
}

bool wxRenderer::SetColour(const wxColour& colour) {
    return colour.IsOk() && m_infos.SetColour({colour.Red(), colour.Green(), colour.Blue(), colour.Alpha()});
}

bool wxRenderer::GetColour(wxColour* colour) const {
    GraphicObjectColor stored;
    if (!m_infos.GetColour(&stored)) return false;
    if (colour) *colour = ToWxColour(stored);
    return true;
}

void wxRenderer::HideLayer(int id) {
    if (IsHidden(id, m_infos)) return;
    std::vector<int> hidden = m_infos.GetExcludedLayers();
    hidden.push_back(id);
    m_infos.SetExcludedLayers(std::move(hidden));
}

void wxRenderer::HideLayers(const std::vector<int>& ids) {
    for (const int id : ids) HideLayer(id);
}

void wxRenderer::HideAllLayers() {
    ShowAllLayers();
    if (!IsLoaded()) return;
    for (const auto& layer : m_layers->GetObjects()) HideLayer(layer->GetId());
}

void wxRenderer::ShowLayer(int id) {
    std::vector<int> hidden = m_infos.GetExcludedLayers();
    std::erase(hidden, id);
    m_infos.SetExcludedLayers(std::move(hidden));
}

void wxRenderer::ShowAllLayers() { m_infos.SetExcludedLayers({}); }

bool wxRenderer::SetDrawingInfos(const DrawingInfos& infos) {
    if (!infos.IsValid()) return false;
    m_infos = infos;
    return true;
}

bool wxRenderer::Draw(wxDC& dc, int originX, int originY, int finalOriginX, int finalOriginY, bool clear) {
    if (!IsLoaded() || !dc.IsOk() || !m_infos.IsValid()) return false;
    double scaleX = 1, scaleY = 1;
    dc.GetUserScale(&scaleX, &scaleY);
    // Kept in the settings, a scale of 0 would make them invalid for good.
    if (!(static_cast<float>(scaleX) > 0 && static_cast<float>(scaleY) > 0)) return false;
    const wxLayoutDirection direction = dc.GetLayoutDirection();
    const int backgroundMode = dc.GetBackgroundMode();
    m_infos.SetScale(static_cast<float>(scaleX), static_cast<float>(scaleY));
    m_infos.SetOrigin(originX, originY);

    if (clear) dc.Clear();
    const wxPoint origin = OrientationOrigin(m_infos);
    dc.SetDeviceOrigin(origin.x, origin.y);
    dc.SetLayoutDirection(wxLayout_LeftToRight);
    dc.SetUserScale(1, 1);
    const double deadline = ThreadSeconds() + (m_ranOutOfTime ? kShortPassSeconds : kPassSeconds);
    const bool complete =
        m_layers->ForEach([&](const auto& layer) { return DrawLayer(dc, layer, m_infos, deadline); });
    m_ranOutOfTime = !complete && ThreadSeconds() > deadline;

    dc.SetUserScale(scaleX, scaleY);
    dc.SetDeviceOrigin(finalOriginX, finalOriginY);
    dc.SetLayoutDirection(direction);
    dc.SetBackgroundMode(backgroundMode);
    return complete;
}

std::unique_ptr<wxRenderer> CreateRenderer(const std::string& imagePath, const std::string& layerPath,
                                           int referenceResolution, int deviceResolution, float scaleX,
                                           float scaleY, int orientation, const GraphicObjectColor* colour,
                                           int partsMask, float resolutionRatio, bool textFlag) {
    // The layers first: most images have none, and need not be read again then.
    auto layers = std::make_shared<GraphicLayers>();
    ImageInfos image;
    if (!LoadLayersFromFile(layerPath, *layers) || !ReadImageInfos(imagePath, 0, image)) return nullptr;
    if (image.imagerPixelSpacingX == 0 || image.imagerPixelSpacingY == 0)
        image.imagerPixelSpacingX = image.imagerPixelSpacingY = kDefaultPixelSize;

    auto renderer = std::make_unique<wxRenderer>(
        DrawingInfos(scaleX, scaleY, image.columns, image.rows, image.imagerPixelSpacingX,
                     image.imagerPixelSpacingY, referenceResolution, deviceResolution, orientation, colour,
                     partsMask, {}, resolutionRatio, 0, 0, textFlag));
    return renderer->LoadFromContainer(std::move(layers)) ? std::move(renderer) : nullptr;
}

}  // namespace Controls
