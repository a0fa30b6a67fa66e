#pragma once

// Rows and the data set of a file. Each level of the patient data set has one function, which maps the row in
// the direction of the ElementMapper. ElementAccess.h shows how mapping functions are written; each module
// has a source of its own here.
//
// Rows list their members with their attributes, so that a module without surprises is one line:
//
//     MapMembers<StudyDataRow>(map, row);
//
// The members of the classes above that one are not part of it.

#include <algorithm>
#include <initializer_list>
#include <type_traits>

#include "datamodel/adapters/DataAdapter.h"
#include "datamodel/core/rows/RowLevel.h"
#include "datamodel/dicomcodec/ElementAccess.h"

namespace BrelmontDental::DataModule {
class DicomFileMetaInformationDataType;
class EquipmentDataRow;
class ImagePixelDataType;
class InstanceDataRow;
class PatientDataRow;
class SeriesDataRow;
class StudyDataRow;
}  // namespace BrelmontDental::DataModule

namespace BrelmontDental::DataModule::DataTransformerModule {
class DataTransformerEncoder;
}

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// Maps the members of one row class that one element each holds, if accept takes their attribute. Members
// that are sequences, and those without an attribute, are left to the caller.
template <typename Row, typename Accept>
void MapMembersIf(ElementMapper& map, Row& row, Accept accept) {
    Row::VisitMembers([&](auto member, RowAttribute attribute) {
        using Member = std::remove_reference_t<decltype(row.*member)>;
        if constexpr (IsElementValue<Member>) {
            if (attribute.id == 0 || !accept(attribute.id)) return;
            if constexpr (std::is_same_v<Member, DateTimeDataType>) {
                if (attribute.timeId != 0)
                    return map.DateAndTime(attribute.id, attribute.timeId, row.*member);
            }
            map.Value(attribute.id, row.*member);
        }
    });
}

// The same for all of them except those with the listed attributes.
template <typename Row>
void MapMembers(ElementMapper& map, Row& row, std::initializer_list<AttributeId::Enum> except = {}) {
    MapMembersIf(map, row,
                 [except](int id) { return std::find(except.begin(), except.end(), id) == except.end(); });
}

void MapPatientRow(ElementMapper& map, PatientDataRow& row);
void MapStudyRow(ElementMapper& map, StudyDataRow& row);
void MapSeriesRow(ElementMapper& map, SeriesDataRow& row);
void MapEquipmentRow(ElementMapper& map, EquipmentDataRow& row);

// How the pixels of an instance travel; PixelDataAccess.h carries them.
struct PixelTransfer {
    // For reading: which pixels, and the frame.
    FillRequest request{};
    // For writing: turns frames into the encoding of the file. Without one the file keeps its pixels and what
    // describes how they are stored (samples, rows, columns, bits); LUTs and windows are written all the
    // same.
    const DataTransformerModule::DataTransformerEncoder* encoder = nullptr;
};
// The instance with everything that its kind of row adds. SOP class, character set, meta group and source
// file are the adapter's business when it writes.
void MapInstanceRow(ElementMapper& map, InstanceDataRow& row, const PixelTransfer& pixels);
// The image pixel module of an image or of the item that holds its icon. NumberOfFrames is the file's.
void MapImagePixel(ElementMapper& map, ImagePixelDataType& pixel, const PixelTransfer& pixels,
                   int numberOfFrames);

// Data buffers that programs attach to an instance under keys of their own. Reading gives the keys, and with
// loadValues the buffers too. Writing puts the buffers that are there into the file; keys without a buffer,
// and those that only the file has, keep what the file has for them.
using CustomDataMap = CoreMultiDataType<PointerDataType, std::string>;
void MapCustomData(ElementMapper& map, CustomDataMap& customData, bool loadValues);
// Loads the buffer of one key that was read before, or of all keys when it is empty. False when the file does
// not have it.
bool LoadCustomDataValues(const DicomDataSet& dataSet, CustomDataMap& customData, const std::string& key);

void MapFileMetaInformation(ElementMapper& map, DicomFileMetaInformationDataType& meta);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
