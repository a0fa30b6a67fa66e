#include "datamodel/values/MultiDataType.h"

namespace BrelmontDental::DataModule {

template class CoreMultiDataType<NumberDataType<unsigned char>, unsigned int>;
template class CoreMultiDataType<NumberDataType<int>, unsigned int>;
template class MultiCodedStringDataType<NumberDataType<int>, unsigned int>;
template class CoreMultiDataType<NumberDataType<int>, PixelAxes::Enum>;
template class MultiCodedStringDataType<NumberDataType<int>, PixelAxes::Enum>;
template class CoreMultiDataType<NumberDataType<unsigned int>, unsigned int>;
template class MultiCodedStringDataType<NumberDataType<unsigned int>, unsigned int>;
template class CoreMultiDataType<NumberDataType<double>, unsigned int>;
template class MultiCodedStringDataType<NumberDataType<double>, unsigned int>;
template class CoreMultiDataType<NumberDataType<double>, PixelAxes::Enum>;
template class MultiCodedStringDataType<NumberDataType<double>, PixelAxes::Enum>;
template class CoreMultiDataType<NumberDataType<double>, PositionCoordinates::Enum>;
template class MultiCodedStringDataType<NumberDataType<double>, PositionCoordinates::Enum>;
template class CoreMultiDataType<NumberDataType<double>, DirectionCosines::Enum>;
template class MultiCodedStringDataType<NumberDataType<double>, DirectionCosines::Enum>;

}  // namespace BrelmontDental::DataModule
