#pragma once

// The suite's own XML documents, element by element. Texts are UTF-8.
//
//     VornexTiXmlDocument document(XmlDocumentType::DicomServers);
//     VornexTiXmlElement list = document.GetRoot().NewChild("dicomservers");
//     list.NewChild("dicomserver").SetAttribute("version", "1.0");
//     if (!SaveXmlDocumentAs(document, path)) ...
//
//     for (VornexTiXmlElement child = list.NextChild(); child; child = list.NextChild(child)) ...

#include <memory>
#include <string>

#include "datamodel/adapters/FileTypeDetection.h"

class TiXmlDocument;
class TiXmlElement;

namespace BrelmontDental::DataModule::DataAdapterModule {

// Stands for an element of a document, which owns it and must live longer. One that stands for nothing can be
// asked everything: it is empty, has no children, and changes nothing. Comments and texts between elements
// are no children.
class VornexTiXmlElement {
  public:
    VornexTiXmlElement() = default;
    explicit VornexTiXmlElement(TiXmlElement* element) : m_element(element) {}

    explicit operator bool() const { return m_element != nullptr; }

    // Adds an element after the other children.
    VornexTiXmlElement NewChild(const std::string& name) const;
    // Adds the element that the text describes, with everything in it. False when it is no XML.
    bool AddChildFromText(const std::string& xml) const;
    bool AddText(const std::string& text) const;
    // Puts a copy of the replacement in the place of the first child with this name.
    bool ReplaceChild(const std::string& name, const VornexTiXmlElement& replacement) const;

    // These replace the value that the attribute has.
    void SetAttribute(const std::string& name, const std::string& text) const;
    void SetIntAttribute(const std::string& name, int value) const;
    void SetDoubleAttribute(const std::string& name, double value) const;  // six digits and a point

    bool HasChildren() const;
    // The first one, and the one after a child.
    VornexTiXmlElement NextChild() const;
    VornexTiXmlElement NextChild(const VornexTiXmlElement& previous) const;
    VornexTiXmlElement FirstChild(const std::string& name) const;

    std::string GetName() const;
    // The text that the element begins with.
    std::string GetText() const;
    bool HasAttribute(const std::string& name) const;
    // False, and an empty text, when there is no such attribute.
    bool GetAttribute(const std::string& name, std::string& text) const;
    std::string GetAttribute(const std::string& name) const;
    // The number that the value begins with. False, with the output left alone, when there is none or it does
    // not fit.
    bool GetIntAttribute(const std::string& name, int& value) const;
    // With a point or a comma; the default when there is no number.
    double GetDoubleAttribute(const std::string& name, double defaultValue) const;

    // The element as XML: in one line, or with a line for each element.
    std::string ToStreamString() const;
    std::string ToString() const;

  private:
    TiXmlElement* m_element = nullptr;
};

class VornexTiXmlDocument {
  public:
    // A new document with an empty root element.
    explicit VornexTiXmlDocument(XmlDocumentType::Enum type);
    // The same for a type of its own. Without comment or version it has none.
    VornexTiXmlDocument(const std::string& type, const std::string& version, const std::string& comment);
    // The document in a file, or the text itself when there is no such file.
    explicit VornexTiXmlDocument(const std::string& source);
    static VornexTiXmlDocument FromText(const std::string& text);

    VornexTiXmlDocument(VornexTiXmlDocument&&) noexcept;
    VornexTiXmlDocument& operator=(VornexTiXmlDocument&&) noexcept;
    ~VornexTiXmlDocument();

    // Stands for nothing when the source could not be read.
    VornexTiXmlElement GetRoot() const;

    // With a line for each element.
    std::string ToText(const std::string& indentation = "    ", const std::string& lineBreak = "\n") const;

  private:
    VornexTiXmlDocument();

    std::unique_ptr<TiXmlDocument> m_document;
};

// Unknown for a document that is none of the suite's.
XmlDocumentType::Enum GetXmlDocumentTypeOf(const VornexTiXmlDocument& document);

// On failure an older file stays as it is.
bool SaveXmlDocumentAs(const VornexTiXmlDocument& document, const std::string& path);

}  // namespace BrelmontDental::DataModule::DataAdapterModule
