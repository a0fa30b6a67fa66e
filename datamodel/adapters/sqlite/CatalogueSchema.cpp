#include "datamodel/adapters/sqlite/CatalogueSchema.h"

#include "datamodel/adapters/sqlite/Database.h"

namespace BrelmontDental::DataModule::DataAdapterModule::SQLiteModule {
namespace {

constexpr const char* schema = R"(
CREATE TABLE Patient (
    PatientPK INTEGER PRIMARY KEY, LastUpdate TEXT,
    PatientID TEXT, LastName TEXT, FirstName TEXT, Sex TEXT, BirthDate TEXT, SSN TEXT);
CREATE TABLE Study (
    StudyPK INTEGER PRIMARY KEY, LastUpdate TEXT, PatientFK INTEGER REFERENCES Patient,
    UID TEXT, Date TEXT, StudyID TEXT, AccessionNumber TEXT, Description TEXT);
CREATE TABLE Series (
    SeriesPK INTEGER PRIMARY KEY, LastUpdate TEXT, StudyFK INTEGER REFERENCES Study,
    UID TEXT, Number TEXT, Modality TEXT, Date TEXT, Description TEXT);
CREATE TABLE Equipment (
    EquipmentPK INTEGER PRIMARY KEY, LastUpdate TEXT, SeriesFK INTEGER REFERENCES Series,
    ManufacturerName TEXT, ModelName TEXT, InstitutionName TEXT, DepartmentName TEXT, StationName TEXT);
CREATE TABLE Instance (
    InstancePK INTEGER PRIMARY KEY, LastUpdate TEXT, SeriesFK INTEGER REFERENCES Series, Type INTEGER,
    UID TEXT, SOPClassUID TEXT, Date TEXT, Number TEXT, SourceFile TEXT, TransferSyntaxUID TEXT);
CREATE TABLE Image (
    ImagePK INTEGER PRIMARY KEY, LastUpdate TEXT, InstanceFK INTEGER REFERENCES Instance,
    Comments TEXT, NumberOfFrames INTEGER, PixelRows INTEGER, PixelColumns INTEGER, BitsStored INTEGER);
CREATE TABLE PresentationState (
    PresentationStatePK INTEGER PRIMARY KEY, LastUpdate TEXT, InstanceFK INTEGER REFERENCES Instance,
    CustomDataKey TEXT, CustomDataValue);
CREATE INDEX StudyOfPatient ON Study (PatientFK);
CREATE INDEX SeriesOfStudy ON Series (StudyFK);
CREATE INDEX EquipmentOfSeries ON Equipment (SeriesFK);
CREATE INDEX InstanceOfSeries ON Instance (SeriesFK);
)";

}  // namespace

bool CreateCatalogue(const std::string& path) {
    SQLite::Database database;
    if (!database.Open(path, SQLite::Database::OpenMode::Create)) return false;
    SQLite::Transaction transaction(database);
    return transaction.IsOpen() && database.Execute(schema) && transaction.Commit();
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::SQLiteModule
