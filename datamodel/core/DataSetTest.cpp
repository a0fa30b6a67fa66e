#include "datamodel/core/DataSet.h"

#include <gtest/gtest.h>

#include <vector>

namespace BrelmontDental::DataModule {
namespace {

using Rows = DataCollection<DataRow*>;

// Folders hold any number of files, and each file has one lock.
class TestDataSet : public DataSet {
  public:
    TestDataSet() : DataSet(Kind::ImplantLibrary) {}

    DataTableInterface<DataRow>* const folders = AddTable<DataTableInterface<DataRow>>("Folders");
    DataTableInterface<DataRow>* const files = AddTable<DataTableInterface<DataRow>>("Files");
    DataTableInterface<DataRow>* const locks = AddTable<DataTableInterface<DataRow>>("Locks");
    DataRelation* const folderFiles = AddRelation(folders, files, DataRelation::Kind::OneToMany);
    DataRelation* const fileLock = AddRelation(files, locks, DataRelation::Kind::OneToOne);

    DataRow* Add(DataTableInterface<DataRow>* table, DataRelation* relation = nullptr,
                 DataRow* parent = nullptr) {
        DataRow* const row = table->NewRow();
        EXPECT_TRUE(table->AddRow(row, IsFilling()));
        EXPECT_TRUE(!relation || relation->Link(parent, row));
        return row;
    }
};

TEST(DataTable, ARowIsPendingUntilItIsAddedAndAfterItWasRemoved) {
    TestDataSet dataSet;
    DataRow* const row = dataSet.files->NewRow();
    EXPECT_EQ(row->GetState(), DataRowState::New);
    EXPECT_EQ(GetOwningDataSet(row), nullptr);
    EXPECT_FALSE(dataSet.folders->AddRow(row, false)) << "pending in another table";

    ASSERT_TRUE(dataSet.files->AddRow(row, false));
    EXPECT_FALSE(dataSet.files->AddRow(row, false));
    EXPECT_EQ(row->GetState(), DataRowState::Added);
    EXPECT_EQ(GetOwningDataSet(row), &dataSet);
    EXPECT_FALSE(dataSet.folders->RemoveRow(row));

    ASSERT_TRUE(dataSet.files->RemoveRow(row));
    EXPECT_EQ(row->GetState(), DataRowState::Removed);
    EXPECT_FALSE(dataSet.files->AddRow(row, false)) << "removed for good";
    EXPECT_EQ(dataSet.files->GetRowCount(), 0u);
    EXPECT_EQ(dataSet.files->GetRowCount(true), 1u);
    dataSet.DeletePendingRows();
    EXPECT_EQ(dataSet.files->GetRowCount(true), 0u);
}

TEST(DataRow, AcceptedChangesAreWhatTheStoreHas) {
    const struct {
        DataRowState::Enum before;
        bool accepted;
        DataRowState::Enum after;
    } cases[] = {
        {DataRowState::Unattached, false, DataRowState::Unattached},
        {DataRowState::New, false, DataRowState::New},
        {DataRowState::Added, true, DataRowState::Loaded},
        {DataRowState::Loaded, false, DataRowState::Loaded},
        {DataRowState::Modified, true, DataRowState::Loaded},
        {DataRowState::Deleted, true, DataRowState::Removed},
        {DataRowState::Removed, true, DataRowState::Removed},
    };
    for (const auto& test : cases) {
        DataRow row;
        row.SetState(test.before);
        EXPECT_EQ(row.AcceptChanges(), test.accepted) << test.before;
        EXPECT_EQ(row.GetState(), test.after) << test.before;
    }
}

TEST(DataRelation, LinksOnlyAddedRowsAndOneParentToAChild) {
    TestDataSet dataSet;
    DataRow* const folder = dataSet.Add(dataSet.folders);
    DataRow* const other = dataSet.Add(dataSet.folders);
    DataRow* const file = dataSet.Add(dataSet.files, dataSet.folderFiles, folder);

    EXPECT_FALSE(dataSet.folderFiles->Link(other, file));
    EXPECT_FALSE(dataSet.folderFiles->Link(folder, file));
    EXPECT_FALSE(dataSet.folderFiles->Link(folder, dataSet.files->NewRow())) << "pending";
    EXPECT_FALSE(dataSet.folderFiles->Link(folder, other)) << "of the wrong table";
    EXPECT_EQ(dataSet.folderFiles->GetParent(file), folder);

    Rows children;
    EXPECT_FALSE(dataSet.folderFiles->UnlinkParent(other)) << "has no children";
    EXPECT_TRUE(dataSet.folderFiles->GetChildren(other, children));
    EXPECT_TRUE(dataSet.folderFiles->GetChildren(folder, children));
    EXPECT_EQ(children.First(), file);
    EXPECT_FALSE(dataSet.folderFiles->GetChildren(file, children));
    EXPECT_TRUE(children.IsEmpty());

    EXPECT_TRUE(dataSet.folderFiles->UnlinkChild(file));
    EXPECT_FALSE(dataSet.folderFiles->UnlinkChild(file));
    EXPECT_TRUE(dataSet.folderFiles->Link(other, file));

    DataRow* const lock = dataSet.Add(dataSet.locks, dataSet.fileLock, file);
    DataRow* const second = dataSet.Add(dataSet.locks);
    EXPECT_FALSE(dataSet.fileLock->Link(file, second)) << "one to one";
    EXPECT_EQ(dataSet.fileLock->GetParent(second), nullptr);
    EXPECT_TRUE(dataSet.fileLock->UnlinkParent(file));
    EXPECT_EQ(dataSet.fileLock->GetParent(lock), nullptr);
}

TEST(DataSet, RemovesARowWithEverythingBelowIt) {
    TestDataSet dataSet;
    DataRow* folder = dataSet.Add(dataSet.folders);
    DataRow* const kept = dataSet.Add(dataSet.folders);
    for (DataRow* parent : {folder, folder, kept})
        dataSet.Add(dataSet.locks, dataSet.fileLock, dataSet.Add(dataSet.files, dataSet.folderFiles, parent));
    // A row that a relation could link, but does not, goes like any other.
    DataRow* loose = dataSet.Add(dataSet.files);
    EXPECT_TRUE(dataSet.RemoveRowAndPurge(loose));

    EXPECT_TRUE(dataSet.RemoveRowAndPurge(folder));
    EXPECT_EQ(folder, nullptr);
    EXPECT_EQ(dataSet.folders->GetRowCount(), 1u);
    EXPECT_EQ(dataSet.files->GetRowCount(), 1u);
    EXPECT_EQ(dataSet.locks->GetRowCount(), 1u);
    EXPECT_EQ(dataSet.files->GetRowCount(true), 0u);

    DataRow* pending = dataSet.files->NewRow();
    EXPECT_FALSE(dataSet.RemoveRowAndPurge(pending));
    EXPECT_EQ(pending, nullptr) << "the row went with the other pending ones";
    TestDataSet other;
    DataRow* const foreign = other.Add(other.files);
    EXPECT_FALSE(dataSet.RemoveRowCascade(foreign));
    EXPECT_TRUE(other.files->Contains(foreign));
}

TEST(DataSet, LinksNeverOutliveTheirRows) {
    TestDataSet dataSet;
    DataRow* const folder = dataSet.Add(dataSet.folders);
    const auto linkCount = [&] { return dataSet.folderFiles->Children(folder).GetCount(); };

    dataSet.files->RemoveRow(dataSet.Add(dataSet.files, dataSet.folderFiles, folder));
    EXPECT_EQ(linkCount(), 0u);
    dataSet.Add(dataSet.files, dataSet.folderFiles, folder);
    dataSet.files->Clear();
    EXPECT_EQ(linkCount(), 0u);
    dataSet.Add(dataSet.files, dataSet.folderFiles, folder);
    dataSet.ClearRows();
    EXPECT_EQ(linkCount(), 0u);
    EXPECT_EQ(dataSet.folders->GetRowCount(), 0u);
}

TEST(DataCollection, KeepsRowsInTheOrderInWhichTheyWereMade) {
    DataRow rows[5];
    Rows collection;
    for (const int i : {3, 0, 4, 1}) EXPECT_TRUE(collection.Insert(&rows[i]));
    EXPECT_FALSE(collection.Insert(&rows[3]));
    EXPECT_FALSE(collection.Insert(nullptr));
    EXPECT_EQ(std::vector<DataRow*>(collection.begin(), collection.end()),
              (std::vector<DataRow*>{&rows[0], &rows[1], &rows[3], &rows[4]}));

    EXPECT_EQ(collection.First(), &rows[0]);
    EXPECT_TRUE(collection.Remove(&rows[0]));
    EXPECT_FALSE(collection.Remove(&rows[0]));
    EXPECT_EQ(collection.First(), &rows[1]);

    int visited = 0;
    EXPECT_FALSE(collection.ForEach([&](DataRow*) { return ++visited < 2; }));
    EXPECT_EQ(visited, 2);
}

}  // namespace
}  // namespace BrelmontDental::DataModule
