#pragma once

// The one door to every store: a DICOM file, a DICOMDIR, a catalogue, a patient table, an XML document, an
// image file. An adapter fills a data set from its store and writes rows back. Failures are false results;
// GetError says why where the store knows.
//
// There are two ways to write a back end. One overrides Fill and the write operations that its store has;
// everything else keeps answering false. The other brings a connection and up to four commands, and the
// generic FillDataSet and Update run them: select for a fill, insert, update or delete by the state of each
// changed row.
//
// An adapter is used by one thread at a time and keeps no store open between calls.

#include <array>
#include <cstddef>
#include <exception>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "datamodel/adapters/DataAdapterType.h"
#include "datamodel/adapters/DataErrors.h"
#include "datamodel/codes/SopClass.h"
#include "datamodel/core/DataCollection.h"

namespace BrelmontDental::DataModule {
class DataRow;
class DataSet;
class InstanceDataRow;
class PatientDataSet;
}  // namespace BrelmontDental::DataModule

namespace BrelmontDental::DataModule::DataAdapterModule {

namespace DicomCodecModule {
class DicomDataElement;
}

// What Fill reads besides the attributes; without any, no pixels are read.
struct FillOption {
    enum Enum : int {
        None = 0,
        IconBuffer = 0x0001,       // pixel data of the icon as one whole buffer
        ImageBuffer = 0x0002,      // pixel data of the image as one whole buffer
        IconAndFrame = 0x0010,     // the icon, and one frame of the image
        OneFrame = 0x0100,         // the frame asked for
        AllFrames = 0x0200,        // every frame
        CustomDataValues = 0x1000  // values of the custom data, not only their keys
    };
};

struct FillRequest {
    int options = FillOption::None;
    unsigned int frame = 0;
    // How decoded frames are laid out: see CreatePixelDataDecoder.
    int rowAlignment = 1;
    int layout = 0;
    // Taken instead of the one in the store, unless it is Unknown.
    SOPClass::Enum sopClass = SOPClass::Unknown;
};

// The patients that Fill looks for in a store that holds many. What a kind selects is the back end's
// business; 0 is everything.
struct DataFilter {
    int kind = 0;
    std::string firstName{};
    std::string lastName{};
    std::string birthDate{};
    std::string studyId{};
};

// How a back end gets at its store.
class DataConnection {
  public:
    explicit DataConnection(int adapterType) : m_adapterType(adapterType) {}
    virtual ~DataConnection() = default;
    DataConnection(const DataConnection&) = delete;
    DataConnection& operator=(const DataConnection&) = delete;

    // True when it knows what to open.
    virtual bool IsInitialized() const = 0;
    // For writing it makes sure that the store can be written.
    virtual bool Open(bool forReading) = 0;
    virtual bool Close() = 0;

    int GetAdapterType() const { return m_adapterType; }
    const DataAdapterError& GetError() const { return m_error; }
    // Path or folder of the store.
    const std::string& GetConnectionString() const { return m_connectionString; }
    void SetConnectionString(std::string text) { m_connectionString = std::move(text); }

  protected:
    DataAdapterError m_error;

  private:
    const int m_adapterType;
    std::string m_connectionString;
};

// One statement on a store. It reads into a target data set or writes a source row, and some back ends take
// named texts instead: parameters are the values to write or the fields to read, conditions choose the
// records. Both lie in groups, one for each table.
class DataCommand {
  public:
    enum Kind : int { Select = 0, Insert = 1, Update = 2, Delete = 3 };
    using Values = std::map<std::string, std::string>;
    // Gets the values of one record; false ends the select, which then fails.
    using RecordHandler = std::function<bool(const Values& record)>;

    DataCommand(int adapterType, int kind) : m_adapterType(adapterType), m_kind(kind) {}
    virtual ~DataCommand() = default;
    DataCommand(const DataCommand&) = delete;
    DataCommand& operator=(const DataCommand&) = delete;

    // True when it has what it works on.
    virtual bool IsInitialized() const = 0;
    // Runs the operation of the command's kind. False for a connection of another adapter type.
    virtual bool Execute(DataConnection& connection);

    // Each of these takes the place of the other, and drops the parameters; the conditions stay.
    void SetSourceRow(DataRow* row);
    void SetTargetDataSet(DataSet* dataSet);
    // For selects that hand over one record after the other.
    void SetRecordHandler(RecordHandler handler) { m_recordHandler = std::move(handler); }

    // False when the group has the name already. A parameter takes the place of the source row.
    bool AddParameter(const std::string& group, const std::string& name, const std::string& value = {});
    bool AddCondition(const std::string& group, const std::string& name, const std::string& value = {});
    bool RemoveParameter(const std::string& group, const std::string& name);
    // Null when there is no such group or parameter.
    Values* GetParameters(const std::string& group);
    const Values* GetConditions(const std::string& group) const;
    std::string* GetParameter(const std::string& group, const std::string& name);
    std::size_t CountParameters(const std::string& group) const;

    int GetAdapterType() const { return m_adapterType; }
    int GetKind() const { return m_kind; }
    const DataAdapterError& GetError() const { return m_error; }

  protected:
    virtual bool ExecuteSelect(DataConnection&) { return false; }
    virtual bool ExecuteInsert(DataConnection&) { return false; }
    virtual bool ExecuteUpdate(DataConnection&) { return false; }
    virtual bool ExecuteDelete(DataConnection&) { return false; }

    DataRow* GetSourceRow() const { return m_sourceRow; }
    DataSet* GetTargetDataSet() const { return m_targetDataSet; }
    const RecordHandler& GetRecordHandler() const { return m_recordHandler; }

    DataAdapterError m_error;

  private:
    using Groups = std::map<std::string, Values>;

    const int m_adapterType;
    const int m_kind;
    Groups m_parameters;
    Groups m_conditions;
    DataRow* m_sourceRow = nullptr;
    DataSet* m_targetDataSet = nullptr;
    RecordHandler m_recordHandler;
};

class DataAdapter {
  public:
    // Is called for every element of a store, depth first and in the order of the store.
    class CallbackHandler {
      public:
        virtual ~CallbackHandler() = default;
        // 0 ends the walk, 1 goes on, any other number gives the same element again.
        virtual int OnElement(DicomCodecModule::DicomDataElement& element) = 0;
    };

    DataAdapter() = default;
    virtual ~DataAdapter();
    DataAdapter(const DataAdapter&) = delete;
    DataAdapter& operator=(const DataAdapter&) = delete;

    // False when the adapter cannot work here at all, for want of a library for example.
    virtual bool IsInitialized() const { return true; }

    // Reads the store into the data set. The collection is emptied first and gets the instances read; rows
    // that stand for something that the data set has already are not added again.
    virtual bool Fill(PatientDataSet& dataSet, DataCollection<InstanceDataRow*>& instances,
                      const FillRequest& request);
    // The same for a data set of any kind, through connection and select command.
    virtual bool FillDataSet(DataSet& dataSet);
    // Loads the custom data value of one key, or of all keys when it is empty, into a row that was filled.
    virtual bool UpdateCustomData(InstanceDataRow& row, const std::string& key);

    // Writes the changed rows of the data set through connection and commands. It stops at the first
    // failure; the rows before it are written and count as loaded.
    virtual bool Update(DataSet& dataSet);
    // Collects the rows that Update has to write; false when there are none.
    virtual bool GetChanges(DataSet& dataSet, DataCollection<DataRow*>& rows);
    virtual bool UpdateRow(DataRow& row);

    // A new file for the instance; transferSyntax is one of TransferSyntax::Enum. The frame is for stores
    // that hold one image.
    virtual bool WriteFile(InstanceDataRow& row, int transferSyntax, unsigned int frame = 0);
    virtual bool WriteRows(const DataCollection<InstanceDataRow*>& instances);
    // A copy of the source file with the values that the row and the rows above it have, and without the
    // attributes with the given ids. Transfer syntax 0 keeps that of the source. AddRowsForChanges makes rows
    // for it that change nothing yet.
    virtual bool UpdateFile(InstanceDataRow& row, const std::string& sourcePath, int transferSyntax,
                            const std::vector<int>& removedAttributes);

    // A request of the back end's own, such as making a DICOMDIR for a folder.
    virtual bool Execute(int request);

    // True when the handler went through to the end.
    virtual bool Traverse(CallbackHandler& handler);

    int GetType() const { return m_type; }
    void SetType(int type) { m_type = type; }
    const DataAdapterError& GetError() const { return m_error; }
    void SetFilter(DataFilter filter) { m_filter = std::move(filter); }

  protected:
    // Null where the back end has none.
    DataConnection* GetConnection() const { return m_connection.get(); }
    DataCommand* GetCommand(int kind) const;
    void SetConnection(std::unique_ptr<DataConnection> connection) { m_connection = std::move(connection); }
    // Replaces the command of the same kind.
    void SetCommand(std::unique_ptr<DataCommand> command);
    // On failure the adapter's error says why.
    bool OpenForWriting(DataConnection* connection);
    // Runs the command that the state of a changed row asks for. The row counts as loaded then.
    bool WriteChange(DataRow& row, DataConnection& connection);

    const DataFilter& GetFilter() const { return m_filter; }

    // Decodes what Fill read for the options OneFrame and AllFrames; true when there is nothing to decode.
    bool DecodePixelData(InstanceDataRow& row, const FillRequest& request) const;

    // Operations answer with false; nothing that they use may throw past them.
    template <typename Operation>
    static bool Guard(Operation operation) {
        try {
            return operation();
        } catch (const std::exception&) {
            return false;
        }
    }

    DataAdapterError m_error;

  private:
    bool WriteChanges(DataSet& dataSet, DataConnection& connection);

    int m_type = DataAdapterType::Unknown;
    DataFilter m_filter;
    std::unique_ptr<DataConnection> m_connection;
    std::array<std::unique_ptr<DataCommand>, 4> m_commands;
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule
