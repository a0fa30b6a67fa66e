#include "datamodel/values/PageBoxes.h"

namespace BrelmontDental::DataModule {

void PageBoxDataType::ClearAll() {
    BoxKind = Page;
    Numbers.Clear();
    SetModified(false);
}

void ImageZoneDataType::Clear() { ClearValues(Position, Width); }

std::string ImageZoneDataType::ToDisplayString() const {
    return "Position: " + Position.ToDisplayString() + ", Width: " + Width.ToDisplayString();
}

}  // namespace BrelmontDental::DataModule
