#pragma once

// The format of the legacy patient table. Other software shares it, so columns and tags must stay as they
// are.

#include "datamodel/adapters/dbase/DbfTable.h"

namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule {

struct PatientColumn {
    static constexpr const char* Number = "NUMERO";  // given by this system: a letter and seven digits
    static constexpr const char* LastName = "NOM";
    static constexpr const char* FirstName = "PRENOM";
    static constexpr const char* LastNameKanji = "NOMKJ";
    static constexpr const char* FirstNameKanji = "PRENOMKJ";
    static constexpr const char* BirthDate = "DATE";
    static constexpr const char* SocialSecurityNumber = "SECU";
    static constexpr const char* Street = "RUE";
    static constexpr const char* PostalCode = "CODE";
    static constexpr const char* City = "VILLE";
    static constexpr const char* Phone1 = "TEL1";
    static constexpr const char* Phone2 = "TEL2";
    static constexpr const char* Information = "INFO";
    static constexpr const char* Photo = "PHOTO";  // B when there is one
    static constexpr const char* ExternalNumber = "EXTNUM";
};

struct PatientTag {
    static constexpr const char* ExternalNumber = "CRITERE_EX";
    static constexpr const char* Name = "CRITERE_NO";
    static constexpr const char* Number = "CRITERE_NU";
};

const DbfFormat& GetPatientTableFormat();

}  // namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule
