#include "datamodel/adapters/dbase/PatientTable.h"

namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule {

const DbfFormat& GetPatientTableFormat() {
    using Column = PatientColumn;
    static const DbfFormat format{
        {{Column::Number, 'C', 8},
         {Column::LastName, 'C', 40},
         {Column::FirstName, 'C', 30},
         {Column::LastNameKanji, 'C', 16},
         {Column::FirstNameKanji, 'C', 16},
         {Column::BirthDate, 'D', 8},
         {Column::SocialSecurityNumber, 'C', 31},
         {Column::Street, 'C', 32},
         {Column::PostalCode, 'C', 10},
         {Column::City, 'C', 25},
         {Column::Phone1, 'C', 20},
         {Column::Phone2, 'C', 20},
         {Column::Information, 'M', 10},
         {Column::Photo, 'C', 1},
         {Column::ExternalNumber, 'C', 16}},
        {{PatientTag::ExternalNumber, {Column::ExternalNumber}, true},
         {PatientTag::Name, {Column::LastName, Column::FirstName}},
         // Numbers with a letter in second place are somebody else's.
         {PatientTag::Number, {Column::Number}, true, "SUBSTR(NUMERO,2,1)<'A'", [](std::string_view key) {
              return key.size() > 1 && static_cast<unsigned char>(key[1]) < 'A';
          }}}};
    return format;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule
