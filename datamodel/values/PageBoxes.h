#pragma once

// Boxes on the page of a report, and zones of an image. The numbers belong to the programs that made them;
// they are kept and given back.

#include <string>

#include "datamodel/values/SequenceItem.h"

namespace BrelmontDental::DataModule {

class PageBoxDataType : public SequenceItemDataType {
  public:
    enum Kind : int { Page, Image, Text };

    explicit PageBoxDataType(Kind kind = Page) : BoxKind(kind) {}

    // A box that was cleared has no kind any more, and one that is assigned takes the other's.
    Kind BoxKind;
    MultiCodedStringDataType<NumberDataType<int>, unsigned int> Numbers;

    void ClearAll();
    bool IsEmpty() const { return Numbers.IsEmpty(); }
};

class ImageBoxDataType : public PageBoxDataType {
  public:
    ImageBoxDataType() : PageBoxDataType(Image) {}
    explicit ImageBoxDataType(const PageBoxDataType& other) : PageBoxDataType(other) {}
    using PageBoxDataType::operator=;
};

class TextBoxDataType : public PageBoxDataType {
  public:
    TextBoxDataType() : PageBoxDataType(Text) {}
    explicit TextBoxDataType(const PageBoxDataType& other) : PageBoxDataType(other) {}
    using PageBoxDataType::operator=;
};

class ImageZoneDataType {
  public:
    NumberDataType<int> Position;
    NumberDataType<int> Width;

    bool IsIncomplete() const { return Position.IsEmpty() || Width.IsEmpty(); }
    void Clear();
    std::string ToDisplayString() const;
};

}  // namespace BrelmontDental::DataModule
