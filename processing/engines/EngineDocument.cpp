#include "processing/engines/EngineDocument.h"

#include "datamodel/values/CharConverter.h"
#include "imaging/bdcodec/BDCodecUtils.h"
#include "platform/FileIo.h"

using namespace BrelmontDental::DataModule;
using DataAdapterModule::VornexTiXmlDocument;

namespace {

// Real ones have a few thousand, and some are read whenever a LUT job is created.
constexpr std::size_t kMostBytes = 1 << 20;

std::string ReadSource(const std::string& source) {
    std::uint64_t size = 0;
    std::string text;
    if (!Platform::GetFileSize(source, size)) return source.size() <= kMostBytes ? source : text;
    if (size <= kMostBytes) ReadFileToString(source, text);
    return text;
}

}  // namespace

EngineDocument::EngineDocument(const std::string& source)
    : m_document(VornexTiXmlDocument::FromText(DecodeUndeclaredText(ReadSource(source)))) {}

EngineDocument::Element EngineDocument::GetRoot() const {
    return m_document.GetRoot().GetName() == "vornex" ? m_document.GetRoot() : Element();
}

std::vector<EngineDocument::Element> EngineDocument::GetChildren(const Element& parent,
                                                                 const std::string& name) {
    std::vector<Element> children;
    for (Element child = parent.NextChild(); child; child = parent.NextChild(child)) {
        if (child.GetName() == name) children.push_back(child);
    }
    return children;
}
