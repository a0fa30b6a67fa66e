#pragma once

// Values that many row classes have.

#include "datamodel/codes/AnatomicRegion.h"
#include "datamodel/codes/ToothNumber.h"
#include "datamodel/values/CodeSequence.h"
#include "datamodel/values/DateTime.h"
#include "datamodel/values/MultiDataType.h"
#include "datamodel/values/PersonName.h"
#include "datamodel/values/Uid.h"
#include "datamodel/values/ValuePositions.h"
#include "datamodel/values/WStringDataType.h"

namespace BrelmontDental::DataModule {

using TextList = MultiCodedWStringDataType<unsigned int>;
using PersonNameList = CoreMultiDataType<PersonNameDataType, unsigned int>;
using IntList = MultiCodedStringDataType<NumberDataType<int>, unsigned int>;
using DoubleList = MultiCodedStringDataType<NumberDataType<double>, unsigned int>;

// In millimetres
using PixelSpacingValue = MultiCodedStringDataType<NumberDataType<double>, PixelAxes::Enum>;
using PositionValue = MultiCodedStringDataType<NumberDataType<double>, PositionCoordinates::Enum>;
using OrientationValue = MultiCodedStringDataType<NumberDataType<double>, DirectionCosines::Enum>;

using AnatomicRegionValue = AnatomicElementDataType<AnatomicRegion>;
using TeethValue = CoreMultiCodedStringDataType<AnatomicElementDataType<ToothNumber>, unsigned int>;

// What a generated UID is for; the number becomes a part of it.
struct UidKind {
    enum Enum : int {
        Instance = 2,
        Series = 3,
        Study = 4,
        Program = 5,
        Destination = 10,
        Transfer = 11,
        Creator = 50,
        ImplantManufacturer = 1000,
        ImplantBrand = 1001,
        ImplantModel = 1002,
    };
};

}  // namespace BrelmontDental::DataModule
