#pragma once

// For tests: the rows of a new instance, linked to each other and as empty as they come.
//
//     NewInstance<CtImageDataRow, CtSeriesDataRow> slice(SOPClass::CTImageStorage);
//     SetPixels(slice.instance.ImagePixel, 16, 12);

#include <string>

#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"

namespace BrelmontDental::DataModule {

template <class Instance = ImageDataRow, class Series = SeriesDataRow, class Equipment = EquipmentDataRow>
struct NewInstance {
    PatientDataSet dataSet;
    PatientDataRow& patient;
    StudyDataRow& study;
    Series& series;
    Equipment& equipment;
    Instance& instance;

    explicit NewInstance(SOPClass::Enum sopClass)
        : patient(*dataSet.NewPatientRow()),
          study(*dataSet.NewStudyRow()),
          series(dynamic_cast<Series&>(*dataSet.NewSeriesRow(sopClass))),
          equipment(dynamic_cast<Equipment&>(*dataSet.NewEquipmentRow(sopClass))),
          instance(dynamic_cast<Instance&>(*dataSet.NewInstanceRow(sopClass))) {
        dataSet.AddPatient(&patient, false);
        dataSet.AddStudy(&patient, &study, false);
        dataSet.AddSeries(&study, &series, false);
        dataSet.AddEquipment(&series, &equipment);
        dataSet.AddInstance(&series, &instance, false);
    }
};

// Two rows of three pixels, interleaved when they have several samples.
inline void SetPixels(ImagePixelDataType& pixel, int bitsAllocated, int bitsStored, int samples = 1,
                      PhotometricInterpretation::Enum colors = PhotometricInterpretation::Monochrome2) {
    if (samples > 1) pixel.PlanarConfiguration.SetValue(PlanarConfiguration::ByPixel);
    pixel.SamplesPerPixel.SetValue(samples);
    pixel.PhotometricInterpretation.SetValue(colors);
    pixel.Rows.SetValue(2);
    pixel.Columns.SetValue(3);
    pixel.BitsAllocated.SetValue(bitsAllocated);
    pixel.BitsStored.SetValue(bitsStored);
    pixel.HighBit.SetValue(bitsStored - 1);
    pixel.PixelRepresentation.SetValue(PixelRepresentation::Unsigned);
    pixel.DescribeFrames();
    PointerDataType bytes;
    bytes.SetBytes(std::string(6 * samples * bitsAllocated / 8, '\x05'));
    pixel.Frames.CreateFrame(0).SetBuffer(0, bytes);
}

}  // namespace BrelmontDental::DataModule
