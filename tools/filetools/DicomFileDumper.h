#pragma once

// Every element of a DICOM file in one document: lines with columns, or XML. The document is made in memory,
// whatever the file holds; pixels are named but not shown.
//
//     DicomFileDumpExtent extent;
//     const std::string xml = DicomFileDumperXml(path).Dump(&extent);
//
// Lines end with a line feed. The text shows values as the bytes of the file; what explains them, and the
// whole XML document, is UTF-8.

#include <string>
#include <string_view>

#include "datamodel/adapters/DataAdapter.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// How much of the file is in a dump.
enum class DicomFileDumpExtent { Nothing, Part, Everything };

class DicomFileDumper : protected DataAdapter::CallbackHandler {
  public:
    explicit DicomFileDumper(std::string path) : m_path(std::move(path)) {}

    // A file that cannot be read gives a document without elements.
    std::string Dump(DicomFileDumpExtent* extent = nullptr);

  protected:
    virtual std::string GetHeader() const = 0;
    virtual std::string GetFooter() const { return {}; }

    std::string m_text;
    // Of the element, item or end of one that comes next.
    int m_level = 0;

  private:
    std::string m_path;
};

class DicomFileDumperTxt : public DicomFileDumper {
  public:
    // Offsets are those of the elements' tags in the file.
    explicit DicomFileDumperTxt(std::string path, bool withOffsets = false)
        : DicomFileDumper(std::move(path)), m_withOffsets(withOffsets) {}

  protected:
    std::string GetHeader() const override;
    int OnElement(DicomDataElement& element) override;

  private:
    void AddElement(const DicomDataElement& element);
    void AddValue(const DicomDataElement& element);
    void AddMark(std::string_view text);

    bool m_withOffsets;
};

class DicomFileDumperXml : public DicomFileDumper {
  public:
    using DicomFileDumper::DicomFileDumper;

  protected:
    std::string GetHeader() const override;
    std::string GetFooter() const override;
    int OnElement(DicomDataElement& element) override;

  private:
    void AddOpenTag(std::string_view name, const DicomDataElement& element);
    void AddValue(const DicomDataElement& element);
    void AddLine(std::string_view text);
};

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
