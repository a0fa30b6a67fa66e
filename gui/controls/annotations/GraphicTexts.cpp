#include "gui/controls/annotations/GraphicTexts.h"

bool GraphicObjectBaseText::SetFaceName(const std::string& name) {
    if (name.empty()) return false;
    m_faceName = name;
    return true;
}

void GraphicObjectText::SetBackgroundColour(const GraphicObjectColor& colour) {
    if (!colour.IsOk()) return;
    m_background = colour;
    m_hasBackground = true;
}

bool GraphicObjectNote::SetColour(const GraphicObjectColor& colour) {
    if (!HasOwnLabelColour()) SetLabelColour(colour);
    return GraphicObjectBase::SetColour(colour);
}
