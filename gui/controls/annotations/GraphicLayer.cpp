#include "gui/controls/annotations/GraphicLayer.h"

bool GraphicObjectContainerSorted::Add(std::unique_ptr<GraphicObjectBase> object) {
    const GraphicObjectBase* const added = object.get();
    if (!ObjectContainerTemplate::Add(std::move(object))) return false;
    (added->GetUnit() == GraphicObjectUnit::Pixel ? m_pixelObjects : m_displayObjects).push_back(added);
    return true;
}

bool GraphicObjectContainerSorted::Remove(const GraphicObjectBase* object) {
    std::erase(m_pixelObjects, object);
    std::erase(m_displayObjects, object);
    return ObjectContainerTemplate::Remove(object);
}

std::size_t GraphicObjectContainerSorted::Clear() {
    std::size_t count = 0;
    for (const auto& object : GetObjects()) count += 1 + CountAttached(*object);
    m_pixelObjects.clear();
    m_displayObjects.clear();
    ObjectContainerTemplate::Clear();
    return count;
}
