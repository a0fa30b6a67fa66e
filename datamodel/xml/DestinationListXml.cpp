#include "datamodel/xml/DestinationListXml.h"

#include "datamodel/xml/XmlFileConnection.h"
#include "datamodel/xml/XmlNames.h"
#include "datamodel/xml/XmlRows.h"

namespace BrelmontDental::DataModule::DataAdapterModule::XmlCodecModule {
namespace {

constexpr XmlFileConnection::Errors errors = {
    .noPath = 79, .noFile = 82, .noFolder = 80, .folderNotWritable = 81};

struct Format {
    DataAdapterType::Enum adapter;
    XmlDocumentType::Enum document;
    // The element below the root that holds the list
    XmlElementType list;
};

template <class Destinations>
constexpr Format format{};
template <>
constexpr Format format<DicomServerDataSet> = {DataAdapterType::DicomServerXml, XmlDocumentType::DicomServers,
                                               XmlElementType::DicomServers};
template <>
constexpr Format format<FileRepositoryDataSet> = {
    DataAdapterType::FileRepositoryXml, XmlDocumentType::FileRepositories, XmlElementType::FileRepositories};

template <class Destinations>
class SelectCommand : public DataCommand {
  public:
    SelectCommand() : DataCommand(format<Destinations>.adapter, Select) {}
    bool IsInitialized() const override { return GetDestinations() != nullptr; }

  protected:
    bool ExecuteSelect(DataConnection& connection) override {
        Destinations* const destinations = GetDestinations();
        if (!destinations) return false;
        destinations->ClearRows();
        const VornexTiXmlDocument document(connection.GetConnectionString());
        if (GetXmlDocumentTypeOf(document) != format<Destinations>.document) return false;
        const VornexTiXmlElement list =
            document.GetRoot().FirstChild(GetXmlTypeName(format<Destinations>.list));
        if (!list) return false;
        for (VornexTiXmlElement child = list.NextChild(); child; child = list.NextChild(child)) {
            auto* const row = destinations->NewDestination();
            if (!row || !ReadXmlRow(child, *row) || !destinations->AddDestination(row)) return false;
        }
        return true;
    }

  private:
    Destinations* GetDestinations() const { return dynamic_cast<Destinations*>(GetTargetDataSet()); }
};

}  // namespace

template <class Destinations>
DestinationListXmlDataAdapter<Destinations>::DestinationListXmlDataAdapter(const std::string& path) {
    SetConnection(std::make_unique<XmlFileConnection>(format<Destinations>.adapter, errors, path));
    SetCommand(std::make_unique<SelectCommand<Destinations>>());
}

template <class Destinations>
bool DestinationListXmlDataAdapter<Destinations>::Update(DataSet& dataSet) {
    m_error.Reset();
    const auto* const destinations = dynamic_cast<const Destinations*>(&dataSet);
    if (!destinations || !OpenForWriting(GetConnection())) return false;

    const VornexTiXmlDocument document(format<Destinations>.document);
    const VornexTiXmlElement list = document.GetRoot().NewChild(GetXmlTypeName(format<Destinations>.list));
    typename Destinations::Rows rows;
    if (!destinations->GetDestinations(rows)) return false;
    for (const DataRow* row : rows)
        if (!WriteXmlRow(*row, list)) return false;
    return SaveXmlDocumentAs(document, GetConnection()->GetConnectionString());
}

template class DestinationListXmlDataAdapter<DicomServerDataSet>;
template class DestinationListXmlDataAdapter<FileRepositoryDataSet>;

}  // namespace BrelmontDental::DataModule::DataAdapterModule::XmlCodecModule
