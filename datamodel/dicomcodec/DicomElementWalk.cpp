#include "datamodel/dicomcodec/DicomElementWalk.h"

#include <algorithm>
#include <exception>

#include "datamodel/dicomcodec/DataSetTexts.h"
#include "datamodel/dicomcodec/DicomDataElement.h"
#include "datamodel/dicomcodec/DicomStreamReader.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

class Walker {
  public:
    explicit Walker(DataAdapter::CallbackHandler& handler) : m_handler(handler) {}

    bool Walk(const DicomDataSet& dataSet, const MultiCharSetDataType& surroundings,
              const ElementContext& outside) {
        const MultiCharSetDataType charSets = GetDeclaredCharSets(dataSet, surroundings);
        ElementContext context = outside.Enter(dataSet);
        // A file that names no representations has its pixels in words.
        context.wordPixels = true;
        return std::all_of(dataSet.GetElements().begin(), dataSet.GetElements().end(), [&](const auto& node) {
            DicomDataElement element(*node, charSets, context);
            if (!Show(element)) return false;
            if (!node->IsSequence()) return true;
            for (const auto& item : node->GetItems()) {
                DicomDataElement start(DicomElementKind::Item);
                DicomDataElement end(DicomElementKind::ItemDelimitation);
                if (!Show(start) || !Walk(*item, charSets, context) || !Show(end)) return false;
            }
            DicomDataElement end(DicomElementKind::SequenceDelimitation);
            return Show(end);
        });
    }

  private:
    bool Show(DicomDataElement& element) {
        int answer = 0;
        do answer = m_handler.OnElement(element);
        while (answer != 0 && answer != 1);
        return answer == 1;
    }

    DataAdapter::CallbackHandler& m_handler;
};

}  // namespace

bool WalkElements(const DicomDataSet& dataSet, DataAdapter::CallbackHandler& handler) {
    return Walker(handler).Walk(dataSet, MultiCharSetDataType(), {});
}

bool WalkDicomFile(const std::string& path, DataAdapter::CallbackHandler& handler) try {
    const std::shared_ptr<const IDataStream> stream = FileInputDataStream::Open(path);
    if (!stream) return false;
    DicomDataSet dataSet;
    const DicomReadResult read = ReadDicomDataSet(stream, dataSet);
    return WalkElements(dataSet, handler) && read.IsWhole();
} catch (const std::exception&) {
    return false;
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
