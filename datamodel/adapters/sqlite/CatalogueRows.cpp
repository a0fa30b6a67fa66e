#include "datamodel/adapters/sqlite/CatalogueRows.h"

#include <string>
#include <variant>

#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "imaging/buffertools/Debugger.h"

namespace BrelmontDental::DataModule::DataAdapterModule::SQLiteModule {
namespace {

struct Null {};
using Parameter = std::variant<Null, std::int64_t, std::string>;
using Parameters = std::vector<Parameter>;

bool Bind(SQLite::PreparedStmt& statement, int index, const Parameter& parameter) {
    if (const auto* const number = std::get_if<std::int64_t>(&parameter))
        return statement.BindInt64(index, *number);
    if (const auto* const text = std::get_if<std::string>(&parameter))
        return statement.BindString(index, *text);
    return statement.BindNull(index);
}

bool Bind(SQLite::PreparedStmt& statement, const Parameters& parameters) {
    int index = 0;
    for (const Parameter& parameter : parameters)
        if (!Bind(statement, ++index, parameter)) return false;
    return statement.IsValid();
}

bool Select(SQLite::Database& database, const std::string& sql, const Parameters& parameters,
            SQLite::Query& query) {
    SQLite::PreparedStmt statement = database.Prepare(sql);
    return Bind(statement, parameters) && database.ExecuteQuery(std::move(statement), query);
}

bool Insert(SQLite::Database& database, const char* sql, const Parameters& parameters, std::int64_t& key) {
    SQLite::PreparedStmt statement = database.Prepare(sql);
    if (!Bind(statement, parameters) || !statement.Execute()) return false;
    key = database.LastInsertRowId();
    return true;
}

// A pattern for LIKE that fits every text with this beginning.
std::string BeginsWith(const std::string& text) {
    std::string pattern;
    for (const char c : text) {
        if (c == '%' || c == '_' || c == '\\') pattern += '\\';
        pattern += c;
    }
    return pattern + '%';
}

// Empty values are empty texts in the catalogue, and the other way round.
template <typename Value>
std::string ToText(const Value& value) {
    if (value.IsEmpty()) return {};
    if constexpr (std::is_same_v<Value, WStringDataType>)
        return value.GetText();
    else if constexpr (std::is_same_v<Value, DateTimeDataType>)
        return value.Format(value.HasTime() ? DateTimeKind::DateTime : DateTimeKind::Date);
    else
        return value.ToString();
}

template <typename Value>
void FromText(const std::string& text, Value& value) {
    if (text.empty()) return;
    if constexpr (std::is_same_v<Value, WStringDataType>)
        value.SetText(text);
    else if constexpr (std::is_same_v<Value, DateTimeDataType>)
        value.SetDateTimeText(text);
    else
        ParseItem(value, text);
}

bool IsPresentationState(const InstanceDataRow& instance) {
    return instance.GetRowType() == DataRowType::GrayscalePresentationState;
}

// Fills the values from the columns of the first row.
template <typename... Values>
bool ReadFirst(SQLite::Database& database, const char* sql, std::int64_t patientKey, Values&... values) {
    SQLite::Query query;
    if (!Select(database, sql, {patientKey}, query)) return false;
    int column = 0;
    (FromText(query.GetStringValue(column++), values), ...);
    return true;
}

}  // namespace

bool FindPatients(SQLite::Database& database, const DataFilter& filter, std::vector<std::int64_t>& keys) {
    std::string sql = "SELECT PatientPK FROM Patient";
    Parameters parameters;
    switch (filter.kind) {
        case CatalogueSelection::All:
            break;
        case CatalogueSelection::LastName:
            sql += R"( WHERE LastName LIKE ? ESCAPE '\')";
            parameters = {BeginsWith(filter.lastName)};
            break;
        case CatalogueSelection::Name:
            sql += R"( WHERE FirstName LIKE ? ESCAPE '\' AND LastName LIKE ? ESCAPE '\')";
            parameters = {BeginsWith(filter.firstName), BeginsWith(filter.lastName)};
            break;
        case CatalogueSelection::BirthDate:
            sql += R"( WHERE BirthDate LIKE ? ESCAPE '\')";
            parameters = {BeginsWith(filter.birthDate)};
            break;
        case CatalogueSelection::StudyID:
            sql += R"(, Study WHERE PatientPK = PatientFK AND StudyID LIKE ? ESCAPE '\')";
            parameters = {BeginsWith(filter.studyId)};
            break;
        default:
            return false;
    }
    SQLite::Query query;
    bool isDone = Select(database, sql, parameters, query);
    while (isDone && !query.IsAtEnd()) {
        keys.push_back(query.GetInt64Value(0));
        if (filter.kind != CatalogueSelection::All) break;
        isDone = query.NextRecord();
    }
    return isDone && !keys.empty();
}

SOPClassValue ReadSOPClass(SQLite::Database& database, std::int64_t patientKey) {
    SOPClassValue sopClass(SOPClass::Unknown);
    ReadFirst(database,
              "SELECT i.SOPClassUID FROM Patient p, Study st, Series se, Instance i "
              "WHERE p.PatientPK = st.PatientFK AND st.StudyPK = se.StudyFK AND i.SeriesFK = se.SeriesPK "
              "AND p.PatientPK = ?;",
              patientKey, sopClass);
    return sopClass;
}

bool ReadRows(SQLite::Database& database, std::int64_t patientKey, const InstanceWithParents& rows) {
    PatientDataRow& patient = *rows.patient;
    StudyDataRow& study = *rows.study;
    SeriesDataRow& series = *rows.series;
    EquipmentDataRow& equipment = *rows.equipment;
    InstanceDataRow& instance = *rows.instance;
    return ReadFirst(
               database,
               "SELECT PatientID, LastName, FirstName, Sex, BirthDate FROM Patient WHERE PatientPK = ?;",
               patientKey, patient.PatientID,
               patient.PatientsName.GetComponent(PersonNameComponent::FamilyName),
               patient.PatientsName.GetComponent(PersonNameComponent::GivenName), patient.PatientsSex,
               patient.PatientsBirthDate) &&
           ReadFirst(database,
                     "SELECT s.UID, s.Date, s.StudyID, s.AccessionNumber, s.Description "
                     "FROM Patient p, Study s WHERE p.PatientPK = s.PatientFK AND p.PatientPK = ?;",
                     patientKey, study.StudyInstanceUID, study.StudyDate, study.StudyID,
                     study.AccessionNumber, study.StudyDescription) &&
           ReadFirst(database,
                     "SELECT se.UID, se.Number, se.Modality, se.Date, se.Description "
                     "FROM Patient p, Study s, Series se "
                     "WHERE p.PatientPK = s.PatientFK AND s.StudyPK = se.StudyFK AND p.PatientPK = ?;",
                     patientKey, series.SeriesInstanceUID, series.SeriesNumber, series.Modality,
                     series.SeriesDate, series.SeriesDescription) &&
           ReadFirst(database,
                     "SELECT e.ManufacturerName, e.ModelName, e.InstitutionName, e.DepartmentName, "
                     "e.StationName FROM Patient p, Study s, Series se, Equipment e "
                     "WHERE p.PatientPK = s.PatientFK AND s.StudyPK = se.StudyFK "
                     "AND se.SeriesPK = e.SeriesFK AND p.PatientPK = ?;",
                     patientKey, equipment.Manufacturer, equipment.ManufacturersModelName,
                     equipment.InstitutionName, equipment.InstitutionalDepartmentName,
                     equipment.StationName) &&
           ReadFirst(database,
                     "SELECT i.UID, i.SOPClassUID, i.Date, i.Number, i.SourceFile, i.TransferSyntaxUID "
                     "FROM Patient p, Study s, Series se, Instance i "
                     "WHERE p.PatientPK = s.PatientFK AND s.StudyPK = se.StudyFK "
                     "AND se.SeriesPK = i.SeriesFK AND p.PatientPK = ?;",
                     patientKey, instance.SOPInstanceUID, instance.SOPClassUID,
                     instance.InstanceCreationDateAndTime, instance.InstanceNumber, instance.SourceFile,
                     instance.FileMetaInformation.TransferSyntaxUID);
}

bool InsertRows(SQLite::Database& database, const InstanceWithParents& rows, std::int64_t& instanceKey) {
    const PatientDataRow& patient = *rows.patient;
    const StudyDataRow& study = *rows.study;
    const SeriesDataRow& series = *rows.series;
    const EquipmentDataRow& equipment = *rows.equipment;
    const InstanceDataRow& instance = *rows.instance;
    constexpr std::int64_t image = 1, presentationState = 2;
    std::int64_t patientKey = 0, studyKey = 0, seriesKey = 0, equipmentKey = 0;
    return Insert(database, "INSERT INTO Patient VALUES (NULL, datetime('now'), ?, ?, ?, ?, ?, ?);",
                  {ToText(patient.PatientID),
                   ToText(patient.PatientsName.GetRepresentationItem(PersonNameComponent::FamilyName)),
                   ToText(patient.PatientsName.GetRepresentationItem(PersonNameComponent::GivenName)),
                   ToText(patient.PatientsSex), ToText(patient.PatientsBirthDate), Null()},
                  patientKey) &&
           Insert(database, "INSERT INTO Study VALUES (NULL, datetime('now'), ?, ?, ?, ?, ?, ?);",
                  {patientKey, ToText(study.StudyInstanceUID), ToText(study.StudyDate), ToText(study.StudyID),
                   ToText(study.AccessionNumber), ToText(study.StudyDescription)},
                  studyKey) &&
           Insert(database, "INSERT INTO Series VALUES (NULL, datetime('now'), ?, ?, ?, ?, ?, ?);",
                  {studyKey, ToText(series.SeriesInstanceUID), ToText(series.SeriesNumber),
                   ToText(series.Modality), ToText(series.SeriesDate), ToText(series.SeriesDescription)},
                  seriesKey) &&
           Insert(database, "INSERT INTO Equipment VALUES (NULL, datetime('now'), ?, ?, ?, ?, ?, ?);",
                  {seriesKey, ToText(equipment.Manufacturer), ToText(equipment.ManufacturersModelName),
                   ToText(equipment.InstitutionName), ToText(equipment.InstitutionalDepartmentName),
                   ToText(equipment.StationName)},
                  equipmentKey) &&
           Insert(database, "INSERT INTO Instance VALUES (NULL, datetime('now'), ?, ?, ?, ?, ?, ?, ?, ?);",
                  {seriesKey, IsPresentationState(instance) ? presentationState : image,
                   ToText(instance.SOPInstanceUID), ToText(instance.SOPClassUID),
                   ToText(instance.InstanceCreationDateAndTime), ToText(instance.InstanceNumber),
                   ToText(instance.SourceFile), ToText(instance.FileMetaInformation.TransferSyntaxUID)},
                  instanceKey);
}

bool HasDetails(const InstanceDataRow& instance) {
    return instance.IsKind(DataRowKind::Image) || IsPresentationState(instance);
}

bool InsertDetails(SQLite::Database& database, std::int64_t instanceKey, const InstanceDataRow& instance) {
    std::int64_t key = 0;
    if (const auto* const image = dynamic_cast<const ImageDataRow*>(&instance)) {
        const ImagePixelDataType& pixel = image->ImagePixel;
        const auto number = [](const NumberDataType<int>& value) { return std::int64_t{value.GetValue()}; };
        return Insert(database, "INSERT INTO Image VALUES (NULL, datetime('now'), ?, ?, ?, ?, ?, ?);",
                      {instanceKey, ToText(image->ImageComments), number(image->NumberOfFrames),
                       number(pixel.Rows), number(pixel.Columns), number(pixel.BitsStored)},
                      key);
    }
    if (!IsPresentationState(instance)) return true;
    for (const auto& [name, value] : instance.CustomData) {
        BDDebuggerString(nullptr, -1, nullptr)("[customdata] key: %s, size: %zu\n", name.c_str(),
                                               value.GetSize());
        if (!Insert(database, "INSERT INTO PresentationState VALUES (NULL, datetime('now'), ?, ?, ?);",
                    {instanceKey, name, value.ToByteString()}, key))
            return false;
    }
    return true;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::SQLiteModule
