#pragma once

// Reading the XML documents that configure the outside engines.

#include <string>
#include <vector>

#include "datamodel/xml/XmlElement.h"

class EngineDocument {
  public:
    using Element = BrelmontDental::DataModule::DataAdapterModule::VornexTiXmlElement;

    // The file of that name or, when none can be read, the text itself.
    explicit EngineDocument(const std::string& source);

    // Stands for nothing unless the source is XML of a sensible size with the suite's root element.
    Element GetRoot() const;
    static std::vector<Element> GetChildren(const Element& parent, const std::string& name);

  private:
    const BrelmontDental::DataModule::DataAdapterModule::VornexTiXmlDocument m_document;
};
