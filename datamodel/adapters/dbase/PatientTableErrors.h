#pragma once

// What can go wrong with the legacy patient table; DataAdapterError has the texts. Each column that an
// insert or update checks has a code of its own, counted from that of the first column.

namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule {

// clang-format off
struct PatientTableError {
    enum Enum : int {
        CreateWithoutFolder = 10,
        CreateFailed = 11,
        OpenWithoutFolder = 12,
        OpenFailed = 13,
        OpenAfterCreationFailed = 14,
        CloseWithoutFolder = 15,
        UnknownColumnWritten = 17,
        ValueNotWritten = 18,
        UnknownColumnRead = 19,
        ValueNotRead = 20,
        SelectWithoutColumns = 24,
        InsertFirstColumn = 27,
        InsertWithoutValues = 41,
        PatientExists = 42,
        ExternalNumberExists = 43,
        InsertFailed = 48,
        DeleteWithoutCondition = 49,
        DeleteWithoutNumber = 50,
        DeleteUnknownNumber = 51,
        UpdateWithoutNumber = 52,
        UpdateFirstColumn = 53,
        UpdateWithoutValues = 66,
        UpdateWithoutCondition = 67,
        UpdateUnknownNumber = 68,
        UpdateMakesDuplicate = 69,
        SelectWithoutHandler = 70,
    };
};
// clang-format on

}  // namespace BrelmontDental::DataModule::DataAdapterModule::CodebaseCodecModule
