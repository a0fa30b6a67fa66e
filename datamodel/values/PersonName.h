#pragma once

// A person's name: up to three spellings (alphabetic, ideographic, phonetic), each with up to five parts.

#include <string>

#include "datamodel/values/WStringDataType.h"

namespace BrelmontDental::DataModule {

struct PersonNameComponent {
    enum Enum : int { FamilyName = 0, GivenName = 1, MiddleName = 2, NamePrefix = 3, NameSuffix = 4 };
};

class PersonNameDataType {
  public:
    using PersonNameRepresentation = MultiCodedWStringDataType<PersonNameComponent::Enum>;

    bool IsEmpty() const;
    // Leaves the modified flag alone.
    void Clear();
    // Whether the attribute was in the file or was generated for it.
    bool IsModified() const { return m_modified; }
    void SetModified(bool modified) { m_modified = modified; }

    // 1 is the ideographic and 2 the phonetic spelling, everything else the alphabetic one.
    PersonNameRepresentation& GetRepresentation(int group);
    const PersonNameRepresentation& GetRepresentation(int group) const;
    // A part of the alphabetic spelling for writing; a missing one is put there first, empty.
    WStringDataType& GetComponent(PersonNameComponent::Enum component) {
        return m_alphabetic.Item(component);
    }
    // The same for reading.
    const WStringDataType& GetRepresentationItem(PersonNameComponent::Enum component) const {
        return m_alphabetic.GetAt(component);
    }

    // Takes the bytes of an element whose data set declares these sets.
    void Decode(const MultiCharSetDataType& sets, const std::string& bytes);
    // Gives the bytes for a data set that declares these sets: those that were read when nothing has changed.
    // False when the sets cannot hold the name, and the output is not the whole name then.
    bool TryEncode(const MultiCharSetDataType& sets, std::string& out) const;
    // The same for callers that made sure of the sets.
    std::string Encode(const MultiCharSetDataType& sets) const;
    std::string EncodeDefault() const { return Encode(MultiCharSetDataType()); }

    // The spellings as one text, without group separators at the end.
    std::string Join(const std::string& componentSeparator, const std::string& groupSeparator) const;
    std::string ToDisplayString() const { return Join("^", "="); }

  private:
    void DecodeGroups(const MultiCharSetDataType& sets, const std::string& bytes);
    bool IsAsDecoded() const;

    // The whole name as it was read.
    WStringDataType m_source;
    PersonNameRepresentation m_alphabetic;
    PersonNameRepresentation m_ideographic;
    PersonNameRepresentation m_phonetic;
    bool m_modified = false;
};

}  // namespace BrelmontDental::DataModule
