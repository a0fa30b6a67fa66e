#pragma once

// A layer is a named group of the annotations of an image. It owns them, keeps them in the order in which
// they came, and has them sorted by unit too, because the two units are drawn apart.

#include <string>
#include <vector>

#include "gui/controls/annotations/GraphicObjectBase.h"
#include "gui/controls/annotations/ObjectContainer.h"

class GraphicObjectContainerSorted : private ObjectContainerTemplate<GraphicObjectBase> {
  public:
    using UnitList = std::vector<const GraphicObjectBase*>;

    explicit GraphicObjectContainerSorted(int id) : m_id(id) {}

    using ObjectContainerTemplate::ForEach;
    using ObjectContainerTemplate::GetCount;
    using ObjectContainerTemplate::GetObjects;
    using ObjectContainerTemplate::IsEmpty;

    // The object is sorted by the unit that it has now.
    bool Add(std::unique_ptr<GraphicObjectBase> object);
    bool Remove(const GraphicObjectBase* object);
    // Gives the number of objects that went, attached ones included.
    std::size_t Clear();

    const UnitList& GetPixelObjects() const { return m_pixelObjects; }
    const UnitList& GetDisplayObjects() const { return m_displayObjects; }
    std::size_t GetPixelCount() const { return m_pixelObjects.size(); }
    std::size_t GetDisplayCount() const { return m_displayObjects.size(); }

    void SetId(int id) { m_id = id; }
    void SetName(std::string name) { m_name = std::move(name); }
    void SetTreatmentFree(bool treatmentFree) { m_treatmentFree = treatmentFree; }

    int GetId() const { return m_id; }
    const std::string& GetName() const { return m_name; }
    bool IsTreatmentFree() const { return m_treatmentFree; }

  private:
    int m_id;
    std::string m_name;
    bool m_treatmentFree = false;
    UnitList m_pixelObjects;
    UnitList m_displayObjects;
};

// All layers of an image.
using GraphicLayers = ObjectContainerTemplate<GraphicObjectContainerSorted>;
