#include "loading/RawTag.h"

#include "datamodel/dicomcodec/DicomDataElement.h"
#include "datamodel/dicomcodec/DicomFileDataAdapter.h"

namespace {

using namespace BrelmontDental::DataModule::DataAdapterModule;
using DicomCodecModule::DicomDataElement;

class GetRawTagCallback : public DataAdapter::CallbackHandler {
  public:
    GetRawTagCallback(std::uint16_t group, std::uint16_t element) : m_group(group), m_element(element) {}

    int OnElement(DicomDataElement& element) override {
        if (element.group != m_group || element.element != m_element) return true;
        m_text = element.GetValueString();
        return false;
    }
    const std::string& GetText() const { return m_text; }

  private:
    const std::uint16_t m_group;
    const std::uint16_t m_element;
    std::string m_text;
};

}  // namespace

std::string ReadRawTagText(const std::string& path, std::uint16_t group, std::uint16_t element) {
    GetRawTagCallback tag(group, element);
    DicomCodecModule::DicomFileDataAdapter(path).Traverse(tag);
    return tag.GetText();
}
