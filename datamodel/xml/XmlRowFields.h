#pragma once

// Writing and reading go through the same list of a row's fields:
//
//     template <class Row, class Visitor>
//     void VisitFields(Row& row, Visitor&& visit) {
//         visit(XmlFieldName::StudyUID, row.StudyInstanceUID);
//         ...
//     }
//
//     VisitFields(row, XmlFieldWriter(element));
//     VisitFields(row, XmlFieldReader(element, XmlElementType::Study));

#include <map>

#include "datamodel/codes/FilterTerms.h"
#include "datamodel/xml/XmlFields.h"

namespace BrelmontDental::DataModule::DataAdapterModule {

class XmlFieldWriter {
  public:
    explicit XmlFieldWriter(const VornexTiXmlElement& row) : m_row(row) {}

    template <class T>
    void operator()(XmlFieldName field, const T& value) const {
        WriteXmlValue(m_row, field, value);
    }
    // Codes come with their descriptions.
    template <class E>
    void operator()(XmlFieldName field, const CodedStringDataType<E>& value) const {
        WriteXmlValue(m_row, field, value, CodeScopeOf<E>::ToDescription(value.GetValue()));
    }
    // The state of a transfer says it all.
    void operator()(XmlFieldName field, const CodedStringDataType<TransferStatus::Enum>& value) const {
        WriteXmlValue(m_row, field, value);
    }
    // A field for each text.
    void operator()(XmlFieldName field, const TextList& values) const {
        for (const auto& [position, value] : values) WriteXmlValue(m_row, field, value);
    }

  private:
    VornexTiXmlElement m_row;
};

// Leaves a value alone when its field is missing. Of several fields with one name the last counts, except in
// lists.
class XmlFieldReader {
  public:
    XmlFieldReader(const VornexTiXmlElement& row, XmlElementType type) {
        for (VornexTiXmlElement child = row.NextChild(); child; child = row.NextChild(child))
            m_fields.emplace(GetXmlFieldType(type, child.GetAttribute("key")), child);
    }

    template <class T>
    void operator()(XmlFieldName field, T& value) const {
        const auto [begin, end] = m_fields.equal_range(field);
        if (begin != end) ReadXmlValue(std::prev(end)->second, value);
    }
    void operator()(XmlFieldName field, TextList& values) const {
        const auto [begin, end] = m_fields.equal_range(field);
        unsigned int position = 0;
        for (auto found = begin; found != end; ++found) ReadXmlValue(found->second, values.Item(position++));
    }

  private:
    std::multimap<XmlFieldName, VornexTiXmlElement> m_fields;
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule
