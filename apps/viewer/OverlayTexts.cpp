#include "apps/viewer/OverlayTexts.h"

#include <wx/intl.h>

#include "apps/viewer/LumivoCanvas.h"
#include "datamodel/codes/FamilyGroups.h"
#include "datamodel/xml/XmlInstances.h"
#include "gui/controls/WxText.h"

namespace Viewer {

void FillCanvasInfoOverlay(LumivoCanvas& canvas, const ImageInfos& infos) {
    const int family = infos.deviceFamily;
    const struct {
        wxOverlay::Corner corner;
        wxString label;
        std::string value;
    } lines[] = {
        {wxOverlay::TopLeft, _("Patient"), infos.patientName},
        {wxOverlay::TopLeft, _("Patient Id"), infos.patientId},
        {wxOverlay::TopLeft, _("Comment"), infos.comments},
        {wxOverlay::TopRight, _("Study Date"), infos.studyDateTimeText},
        {wxOverlay::TopRight, _("Study Id"), infos.studyId},
        {wxOverlay::BottomRight, _("Instance Family Id"),
         DataModule::DataAdapterModule::GetImageClassificationText(infos.kind)},
        {wxOverlay::BottomRight, _("Vornex Equipment Id"), DeviceFamilyIdToName(family)},
        {wxOverlay::BottomRight, _("Image Family/Subfamily Id"),
         FamilyGroupToCode(GetFamilyGroup(family)) + "/" + SubfamilyToCode(GetSubfamily(family))},
    };
    canvas.ClearOverlayText(wxOverlay::AllCorners);
    for (const auto& [corner, label, value] : lines) {
        if (!value.empty()) canvas.AddOverlayText(label + " : " + ToWxString(value), corner);
    }
}

void FillCanvasWindowOverlay(LumivoCanvas& canvas, const WindowLevel& window, const BDBuffer2D& image) {
    const auto add = [&canvas](const wxString& format, int number) {
        canvas.AddOverlayText(wxString::Format(format, number), wxOverlay::BottomLeft);
    };
    canvas.ClearOverlayText(wxOverlay::BottomLeft);
    add(_("Window center : %d"), window.center);
    add(_("Window width : %d"), window.width);
    if (!image.IsValid()) return;
    const auto [brightness, contrast] = ComputeBrightnessContrast(window, image.GetMaxValue());
    add(_("Brightness : %d"), brightness);
    add(_("Contrast : %d"), contrast);
}

}  // namespace Viewer
