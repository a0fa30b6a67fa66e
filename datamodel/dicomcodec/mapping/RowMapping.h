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
class EquipmentDataRow;
class DicomFileMetaInformationDataType;
class InstanceDataRow;
class PatientDataRow;
class SeriesDataRow;
class StudyDataRow;
}  // namespace BrelmontDental::DataModule

namespace BrelmontDental::DataModule::DataTransformerModule {
class DataTransformerEncoder;
}

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {

// Maps the members of one row class that one element each holds, except those with the listed attributes.
// Members that are sequences, and those without an attribute, are left to the caller.
template <typename Row>
void MapMembers(ElementMapper& map, Row& row, std::initializer_list<AttributeId::Enum> except = {}) {
    Row::VisitMembers([&](auto member, RowAttribute attribute) {
        using Member = std::remove_reference_t<decltype(row.*member)>;
        if constexpr (IsElementValue<Member>) {
            if (attribute.id == 0 || std::find(except.begin(), except.end(), attribute.id) != except.end())
                return;
            if constexpr (std::is_same_v<Member, DateTimeDataType>) {
                if (attribute.timeId != 0)
                    return map.DateAndTime(attribute.id, attribute.timeId, row.*member);
            }
            map.Value(attribute.id, row.*member);
        }
    });
}

void MapPatientRow(ElementMapper& map, PatientDataRow& row);
void MapStudyRow(ElementMapper& map, StudyDataRow& row);
void MapSeriesRow(ElementMapper& map, SeriesDataRow& row);
void MapEquipmentRow(ElementMapper& map, EquipmentDataRow& row);

// How the pixels of an instance travel; PixelDataAccess.h carries them.
struct PixelTransfer {
    // For reading: which pixels, and the frame.
    FillRequest request{};
    // For writing: turns frames into the encoding of the file. Without one the file keeps its pixels and
    // everything that describes them.
    const DataTransformerModule::DataTransformerEncoder* encoder = nullptr;
};
// The instance with everything that its kind of row adds, but without the meta group when writing.
void MapInstanceRow(ElementMapper& map, InstanceDataRow& row, const PixelTransfer& pixels);
void MapFileMetaInformation(ElementMapper& map, DicomFileMetaInformationDataType& meta);

}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
