#include "datamodel/factory/AdapterFactory.h"

#include <algorithm>
#include <iterator>

#include "datamodel/adapters/dbase/VornexCodebaseDataAdapter.h"
#include "datamodel/adapters/image/JpegDataAdapter.h"
#include "datamodel/adapters/image/TiffDataAdapter.h"
#include "datamodel/adapters/sqlite/SQLiteDataAdapter.h"
#include "datamodel/dicomcodec/DicomFileDataAdapter.h"
#include "datamodel/dicomcodec/dicomdir/VornexDirDataAdapter.h"
#include "datamodel/toolkit/EtiamDirDataAdapter.h"
#include "datamodel/toolkit/EtiamFileDataAdapter.h"
#include "datamodel/xml/DestinationListXml.h"
#include "datamodel/xml/ImplantXml.h"
#include "datamodel/xml/TransferXml.h"
#include "datamodel/xml/ZipPackage.h"

namespace BrelmontDental::DataModule::DataAdapterModule {
namespace {

struct Creator {
    DataAdapterType::Enum type;
    std::unique_ptr<DataAdapter> (*create)(const std::string& path);
};

template <class Adapter>
std::unique_ptr<DataAdapter> Create(const std::string& path) {
    return std::make_unique<Adapter>(path);
}

// clang-format off
constexpr Creator creators[] = {
    {DataAdapterType::EtiamFile,         Create<DicomCodecModule::EtiamFileDataAdapter>},
    {DataAdapterType::VornexFile,        Create<DicomCodecModule::DicomFileDataAdapter>},
    {DataAdapterType::EtiamDir,          Create<DicomCodecModule::EtiamDirDataAdapter>},
    {DataAdapterType::VornexDir,         Create<DicomCodecModule::VornexDirDataAdapter>},
    {DataAdapterType::ImplantXml,        Create<XmlCodecModule::ImplantXmlDataAdapter>},
    {DataAdapterType::TransferSimpleXml, Create<XmlServicesModule::TransferSimpleXmlDataAdapter>},
    {DataAdapterType::DicomServerXml,    Create<XmlCodecModule::DicomServerXmlDataAdapter>},
    {DataAdapterType::FileRepositoryXml, Create<XmlCodecModule::FileRepositoryXmlDataAdapter>},
    {DataAdapterType::VornexCodebase,    Create<CodebaseCodecModule::VornexCodebaseDataAdapter>},
    {DataAdapterType::Jpeg,              Create<JpegCodecModule::JpegDataAdapter>},
    {DataAdapterType::Tiff,              Create<TiffCodecModule::TiffDataAdapter>},
    {DataAdapterType::Zip,               Create<ZipModule::ZipDataAdapter>},
    {DataAdapterType::SQLite,            Create<SQLiteModule::SQLiteDataAdapter>},
};
// clang-format on

}  // namespace

std::unique_ptr<DataAdapter> CreateDataAdapter(int type, const std::string& path) {
    const auto creator = std::find_if(std::begin(creators), std::end(creators),
                                      [type](const Creator& candidate) { return candidate.type == type; });
    if (creator == std::end(creators)) return nullptr;
    std::unique_ptr<DataAdapter> adapter = creator->create(path);
    if (!adapter->IsInitialized()) return nullptr;
    adapter->SetType(type);
    return adapter;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule
