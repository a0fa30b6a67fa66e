#include "datamodel/xml/XmlElement.h"

#include <tinyxml.h>

#include <charconv>

#include "datamodel/values/Numbers.h"
#include "datamodel/xml/ParseXmlBytes.h"
#include "datamodel/xml/XmlNames.h"
#include "platform/FileIo.h"

namespace BrelmontDental::DataModule::DataAdapterModule {
namespace {

std::string Print(const TiXmlNode& node, const std::string& indentation, const std::string& lineBreak) {
    TiXmlPrinter printer;
    printer.SetIndent(indentation.c_str());
    printer.SetLineBreak(lineBreak.c_str());
    node.Accept(&printer);
    return printer.Str();
}

}  // namespace

VornexTiXmlElement VornexTiXmlElement::NewChild(const std::string& name) const {
    if (!m_element) return {};
    return VornexTiXmlElement(m_element->LinkEndChild(new TiXmlElement(name))->ToElement());
}

bool VornexTiXmlElement::AddChildFromText(const std::string& xml) const {
    TiXmlDocument document;
    return m_element && ParseXmlBytes(xml, document) && m_element->InsertEndChild(*document.RootElement());
}

bool VornexTiXmlElement::AddText(const std::string& text) const {
    return m_element && m_element->LinkEndChild(new TiXmlText(text));
}

bool VornexTiXmlElement::ReplaceChild(const std::string& name, const VornexTiXmlElement& replacement) const {
    TiXmlElement* const child = FirstChild(name).m_element;
    return child && replacement && m_element->ReplaceChild(child, *replacement.m_element);
}

void VornexTiXmlElement::SetAttribute(const std::string& name, const std::string& text) const {
    if (m_element) m_element->SetAttribute(name, text);
}

void VornexTiXmlElement::SetIntAttribute(const std::string& name, int value) const {
    SetAttribute(name, std::to_string(value));
}

void VornexTiXmlElement::SetDoubleAttribute(const std::string& name, double value) const {
    SetAttribute(name, FormatDouble(value));
}

bool VornexTiXmlElement::HasChildren() const { return static_cast<bool>(NextChild()); }

VornexTiXmlElement VornexTiXmlElement::NextChild() const {
    return m_element ? VornexTiXmlElement(m_element->FirstChildElement()) : VornexTiXmlElement();
}

VornexTiXmlElement VornexTiXmlElement::NextChild(const VornexTiXmlElement& previous) const {
    return previous ? VornexTiXmlElement(previous.m_element->NextSiblingElement()) : NextChild();
}

VornexTiXmlElement VornexTiXmlElement::FirstChild(const std::string& name) const {
    return m_element ? VornexTiXmlElement(m_element->FirstChildElement(name)) : VornexTiXmlElement();
}

std::string VornexTiXmlElement::GetName() const { return m_element ? m_element->ValueStr() : std::string(); }

std::string VornexTiXmlElement::GetText() const {
    const char* const text = m_element ? m_element->GetText() : nullptr;
    return text ? text : "";
}

bool VornexTiXmlElement::HasAttribute(const std::string& name) const {
    return m_element && m_element->Attribute(name);
}

bool VornexTiXmlElement::GetAttribute(const std::string& name, std::string& text) const {
    const std::string* const found = m_element ? m_element->Attribute(name) : nullptr;
    text = found ? *found : std::string();
    return found != nullptr;
}

std::string VornexTiXmlElement::GetAttribute(const std::string& name) const {
    std::string text;
    GetAttribute(name, text);
    return text;
}

bool VornexTiXmlElement::GetIntAttribute(const std::string& name, int& value) const {
    const std::string text = GetAttribute(name);
    std::size_t start = text.find_first_not_of(" \t\r\n");
    if (start == std::string::npos) return false;
    if (text[start] == '+' && text[start + 1] != '-') ++start;
    return std::from_chars(text.data() + start, text.data() + text.size(), value).ec == std::errc();
}

double VornexTiXmlElement::GetDoubleAttribute(const std::string& name, double defaultValue) const {
    double value = defaultValue;
    ParseDouble(GetAttribute(name), value);
    return value;
}

std::string VornexTiXmlElement::ToStreamString() const {
    return m_element ? Print(*m_element, {}, {}) : std::string();
}

std::string VornexTiXmlElement::ToString() const {
    return m_element ? Print(*m_element, "    ", "\n") : std::string();
}

VornexTiXmlDocument::VornexTiXmlDocument() : m_document(std::make_unique<TiXmlDocument>()) {}

VornexTiXmlDocument::VornexTiXmlDocument(const std::string& type, const std::string& version,
                                         const std::string& comment)
    : VornexTiXmlDocument() {
    m_document->LinkEndChild(new TiXmlDeclaration("1.0", "UTF-8", "yes"));
    if (!comment.empty()) m_document->LinkEndChild(new TiXmlComment(comment.c_str()));
    m_document->LinkEndChild(new TiXmlElement(GetXmlTypeName(XmlElementType::Vornex)));
    // The detection of file types expects the type first.
    GetRoot().SetAttribute("type", type);
    if (!version.empty()) GetRoot().SetAttribute("version", version);
}

VornexTiXmlDocument::VornexTiXmlDocument(XmlDocumentType::Enum type)
    : VornexTiXmlDocument(ConfigurationTypeName(type), GetXmlDocumentTypeVersion(type),
                          GetXmlDocumentTypeDisplayText(type)) {}

VornexTiXmlDocument::VornexTiXmlDocument(const std::string& source) : VornexTiXmlDocument() {
    if (!ParseXmlFile(source, *m_document)) ParseXmlBytes(source, *m_document);
}

VornexTiXmlDocument VornexTiXmlDocument::FromText(const std::string& text) {
    VornexTiXmlDocument document;
    ParseXmlBytes(text, *document.m_document);
    return document;
}

VornexTiXmlDocument::VornexTiXmlDocument(VornexTiXmlDocument&&) noexcept = default;
VornexTiXmlDocument& VornexTiXmlDocument::operator=(VornexTiXmlDocument&&) noexcept = default;
VornexTiXmlDocument::~VornexTiXmlDocument() = default;

VornexTiXmlElement VornexTiXmlDocument::GetRoot() const {
    return VornexTiXmlElement(m_document->RootElement());
}

std::string VornexTiXmlDocument::ToText(const std::string& indentation, const std::string& lineBreak) const {
    return Print(*m_document, indentation, lineBreak);
}

XmlDocumentType::Enum GetXmlDocumentTypeOf(const VornexTiXmlDocument& document) {
    const VornexTiXmlElement root = document.GetRoot();
    if (root.GetName() != GetXmlTypeName(XmlElementType::Vornex)) return XmlDocumentType::Unknown;
    return GetXmlDocumentType(root.GetAttribute("type"));
}

bool SaveXmlDocumentAs(const VornexTiXmlDocument& document, const std::string& path) {
    return Platform::WriteFileSafely(path, document.ToText());
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule
