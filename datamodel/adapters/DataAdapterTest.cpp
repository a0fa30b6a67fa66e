#include "datamodel/adapters/DataAdapter.h"

#include <gtest/gtest.h>

#include "datamodel/core/DataRow.h"
#include "datamodel/core/DataSet.h"
#include "datamodel/core/rows/ImageDataRow.h"

namespace BrelmontDental::DataModule::DataAdapterModule {
namespace {

constexpr int type = 99;

// A store that notes what happens to it.
struct Store {
    std::string log;
    bool opens = true;
    bool commandsWork = true;
};

class StoreConnection : public DataConnection {
  public:
    explicit StoreConnection(Store& store, int adapterType = type)
        : DataConnection(adapterType), m_store(store) {}
    bool IsInitialized() const override { return true; }
    bool Open(bool forReading) override {
        m_store.log += forReading ? "read " : "write ";
        if (!m_store.opens) m_error.Set(80);
        return m_store.opens;
    }
    bool Close() override {
        m_store.log += "close";
        return true;
    }

  private:
    Store& m_store;
};

class StoreCommand : public DataCommand {
  public:
    StoreCommand(Store& store, int kind) : DataCommand(type, kind), m_store(store) {}
    bool IsInitialized() const override { return true; }

  protected:
    bool ExecuteSelect(DataConnection&) override {
        return Note(GetTargetDataSet() && GetTargetDataSet()->IsFilling() ? "select " : "select nothing ");
    }
    bool ExecuteInsert(DataConnection&) override {
        return Note(GetSourceRow() ? "insert " : "insert nothing ");
    }
    bool ExecuteUpdate(DataConnection&) override { return Note("update "); }
    bool ExecuteDelete(DataConnection&) override { return Note("delete "); }

  private:
    bool Note(const std::string& what) {
        m_store.log += what;
        if (!m_store.commandsWork) m_error.Set(75);
        return m_store.commandsWork;
    }

    Store& m_store;
};

class StoreAdapter : public DataAdapter {
  public:
    explicit StoreAdapter(Store& store) {
        SetConnection(std::make_unique<StoreConnection>(store));
        for (const int kind :
             {DataCommand::Select, DataCommand::Insert, DataCommand::Update, DataCommand::Delete})
            SetCommand(std::make_unique<StoreCommand>(store, kind));
    }
    bool GetChanges(DataSet&, DataCollection<DataRow*>& found) override {
        found = changes;
        return !found.IsEmpty();
    }

    using DataAdapter::DecodePixelData;

    DataCollection<DataRow*> changes;
};

TEST(DataAdapter, FillsThroughItsSelectCommand) {
    Store store;
    StoreAdapter adapter(store);
    DataSet dataSet(DataSet::Kind::Transfer);
    EXPECT_TRUE(adapter.FillDataSet(dataSet));
    EXPECT_EQ(store.log, "read select close");
    EXPECT_FALSE(dataSet.IsFilling());

    store = {.log = "", .commandsWork = false};
    EXPECT_FALSE(adapter.FillDataSet(dataSet));
    EXPECT_EQ(adapter.GetError().code, 75);
    EXPECT_EQ(store.log, "read select close");

    store = {.log = "", .opens = false};
    EXPECT_FALSE(adapter.FillDataSet(dataSet));
    EXPECT_EQ(adapter.GetError().code, 80);
    EXPECT_FALSE(dataSet.IsFilling());
}

TEST(DataAdapter, UpdatesByTheStateOfEachRow) {
    Store store;
    StoreAdapter adapter(store);
    DataSet dataSet(DataSet::Kind::Transfer);
    EXPECT_FALSE(adapter.Update(dataSet));
    EXPECT_EQ(adapter.GetError().code, 4);

    DataRow rows[5];
    const DataRowState::Enum states[] = {DataRowState::Added, DataRowState::Modified, DataRowState::Deleted,
                                         DataRowState::Loaded, DataRowState::Added};
    for (int i = 0; i < 5; ++i) {
        rows[i].SetState(states[i]);
        adapter.changes.Insert(&rows[i]);
    }
    store.log.clear();
    // The loaded row stops it; what was written before stays written.
    EXPECT_FALSE(adapter.Update(dataSet));
    EXPECT_EQ(adapter.GetError().code, 5);
    EXPECT_EQ(store.log, "write insert update delete close");
    EXPECT_EQ(rows[0].GetState(), DataRowState::Loaded);
    EXPECT_EQ(rows[2].GetState(), DataRowState::Removed);
    EXPECT_EQ(rows[4].GetState(), DataRowState::Added);

    adapter.changes.Clear();
    adapter.changes.Insert(&rows[4]);
    store = {.log = "", .commandsWork = false};
    EXPECT_FALSE(adapter.Update(dataSet));
    EXPECT_EQ(adapter.GetError().code, 75);
    EXPECT_EQ(rows[4].GetState(), DataRowState::Added);
}

TEST(DataAdapter, WithoutAConnectionSaysSo) {
    DataAdapter adapter;
    DataSet dataSet(DataSet::Kind::Transfer);
    EXPECT_FALSE(adapter.FillDataSet(dataSet));
    EXPECT_EQ(adapter.GetError().code, 8);
    EXPECT_FALSE(adapter.Update(dataSet));
    EXPECT_EQ(adapter.GetError().code, 3);
}

TEST(DataAdapter, DecodesPixelsOnlyWhenTheyWereReadAsFrames) {
    Store store;
    const StoreAdapter adapter(store);
    InstanceDataRow instance;
    ImageDataRow image;
    EXPECT_TRUE(adapter.DecodePixelData(instance, {.options = FillOption::AllFrames}));
    EXPECT_TRUE(adapter.DecodePixelData(image, {.options = FillOption::ImageBuffer}));
    // Nobody knows how its pixels are encoded.
    EXPECT_FALSE(adapter.DecodePixelData(image, {.options = FillOption::OneFrame}));
}

TEST(DataCommand, KeepsParametersAndConditionsApart) {
    Store store;
    StoreCommand command(store, DataCommand::Insert);
    StoreConnection stranger(store, type + 1);
    EXPECT_FALSE(command.Execute(stranger));
    EXPECT_FALSE(command.GetError().IsSet());

    EXPECT_TRUE(command.AddCondition("PATIENTS", "NUMERO", "7"));
    EXPECT_TRUE(command.AddParameter("PATIENTS", "NOM", "Doe"));
    EXPECT_FALSE(command.AddParameter("PATIENTS", "NOM", "Roe"));
    EXPECT_EQ(*command.GetParameter("PATIENTS", "NOM"), "Doe");
    EXPECT_EQ(command.GetParameter("PATIENTS", "NUMERO"), nullptr);
    EXPECT_FALSE(command.RemoveParameter("OTHERS", "NOM"));

    DataRow row;
    command.SetSourceRow(&row);
    EXPECT_EQ(command.CountParameters("PATIENTS"), 0u);
    EXPECT_EQ(command.GetConditions("PATIENTS")->at("NUMERO"), "7");

    // A parameter takes the place of the row.
    StoreConnection connection(store);
    command.Execute(connection);
    command.AddParameter("PATIENTS", "NOM");
    command.Execute(connection);
    EXPECT_EQ(store.log, "insert insert nothing ");
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule
