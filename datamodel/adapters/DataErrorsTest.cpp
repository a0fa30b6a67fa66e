#include "datamodel/adapters/DataErrors.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule {
namespace {

DataErrors OneError() {
    DataErrors errors;
    errors.Add(
        std::make_unique<DataError>(DataErrorSeverity::Error, DataErrorKind::AttributeMissingDefaultUsed));
    return errors;
}

TEST(DataErrors, FormatsAndFilters) {
    DataErrors errors = OneError();
    EXPECT_FALSE(errors.Add(nullptr));
    EXPECT_EQ(errors.FormatAll("\n", "\t"), "Error     \tAttributeMissingDefaultUsed   \n");
    EXPECT_TRUE(errors.HasErrors(DataErrorSeverity::All));
    EXPECT_FALSE(errors.HasErrors(DataErrorSeverity::Warning));
    EXPECT_FALSE(DataErrors().HasErrors(DataErrorSeverity::All));
}

TEST(DataErrors, KeepsTheLogFileUpToDate) {
    const Testing::TempFolder folder;
    const std::string log = folder.File("image.dcm.log");
    Testing::WriteBytes(log, "old");

    unsetenv("DataModuleLogError");
    EXPECT_FALSE(OneError().WriteLogFile(log));
    EXPECT_EQ(Testing::ReadBytes(log), "old");

    setenv("DataModuleLogError", "", 1);
    EXPECT_TRUE(OneError().WriteLogFile(log));
    EXPECT_EQ(Testing::ReadBytes(log), OneError().FormatAll("\n", "\t"));
    EXPECT_FALSE(OneError().WriteLogFile(folder.File("no such folder/log")));
    unsetenv("DataModuleLogError");

    // A file without errors has no log, and that is no failure.
    EXPECT_TRUE(DataErrors().WriteLogFile(log));
    EXPECT_TRUE(DataErrors().WriteLogFile(log));
    EXPECT_TRUE(folder.Names().empty());
}

TEST(DataAdapterError, HasTextsForItsCodes) {
    using Error = DataAdapterModule::DataAdapterError;
    EXPECT_EQ(Error::GetMessage(9), "Can't allocated memory (NULL pointer returned)");
    EXPECT_EQ(Error::GetMessage(82), "Can't open connection: database file not accessible");
    for (const int code : {-1, 0, 1, 83}) EXPECT_EQ(Error::GetMessage(code), "");
}

}  // namespace
}  // namespace BrelmontDental::DataModule
