#include "datamodel/xml/XmlFileConnection.h"

#include "datamodel/values/Paths.h"

namespace BrelmontDental::DataModule::DataAdapterModule {

bool XmlFileConnection::Open(bool forReading) {
    m_error.Reset();
    const std::string& path = GetConnectionString();
    const std::string directory = GetDirectoryPart(path);
    const std::string folder = directory.empty() ? "." : directory;
    if (path.empty())
        m_error.SetWithMessage(m_errors.noPath);
    else if (forReading && !IsFile(path))
        m_error.SetWithMessage(m_errors.noFile);
    else if (!forReading && !IsDirectory(folder))
        m_error.SetWithMessage(m_errors.noFolder);
    else if (!forReading && !IsWritable(folder))
        m_error.SetWithMessage(m_errors.folderNotWritable);
    return !m_error.IsSet();
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule
