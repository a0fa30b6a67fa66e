#include "datamodel/adapters/image/ImageFileDataAdapter.h"

#include "datamodel/adapters/DataTransformer.h"
#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/ImageDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "platform/FileIo.h"

namespace BrelmontDental::DataModule::DataAdapterModule {
namespace {

void DescribePixels(const BDBuffer2DInfo& format, ImagePixelDataType& pixel) {
    pixel.SamplesPerPixel.SetValue(format.components);
    pixel.PhotometricInterpretation.SetValue(format.components == 1 ? PhotometricInterpretation::Monochrome2
                                                                    : PhotometricInterpretation::RGB);
    pixel.Rows.SetValue(format.height);
    pixel.Columns.SetValue(format.width);
    pixel.BitsAllocated.SetValue(format.GetContainerBits());
    pixel.BitsStored.SetValue(format.bits);
    pixel.HighBit.SetValue(format.bits - 1);
    pixel.PixelRepresentation.SetValue(PixelRepresentation::Unsigned);
    pixel.PlanarConfiguration.SetValue(PlanarConfiguration::ByPixel);
}

bool StoreFrame(SmartBuffer file, unsigned int frame, ImagePixelDataType& pixel) {
    if (!pixel.DescribeFrames()) return false;
    pixel.Frames.Encapsulated.SetValue(true);
    pixel.Frames.CreateFrame(frame).SetBuffer(0, PointerDataType(std::move(file)));
    return true;
}

}  // namespace

bool ImageFileDataAdapter::Fill(PatientDataSet& dataSet, DataCollection<InstanceDataRow*>& instances,
                                const FillRequest& request) {
    instances.Clear();
    return Guard([&] {
        SmartBuffer file;
        if (!file.LoadFile(m_path)) return false;
        const auto header = ReadHeader(file.GetBytes(), request);
        if (!header) return false;
        const auto rows = NewInstanceWithParents(dataSet, SOPClassValue(header->sopClass));
        if (!rows) return false;
        Identify(*rows);
        if (auto* const image = dynamic_cast<ImageDataRow*>(rows->instance)) {
            constexpr int frames = FillOption::OneFrame | FillOption::AllFrames;
            image->NumberOfFrames.SetValue(1);
            DescribePixels(header->format, image->ImagePixel);
            if ((request.options & frames) != 0 &&
                !StoreFrame(std::move(file), request.frame, image->ImagePixel))
                return false;
        }
        header->complete(*rows);
        return DecodePixelData(*rows->instance, request) &&
               AddRowsToPatientDataSet(dataSet, *rows, request.options, instances);
    });
}

void ImageFileDataAdapter::Identify(const InstanceWithParents& rows) const {
    // The name is there, but empty.
    rows.patient->PatientsName.GetComponent(PersonNameComponent::FamilyName).SetText("");
    rows.patient->PatientsName.GetComponent(PersonNameComponent::GivenName).SetText("");
    rows.study->StudyInstanceUID.ResetToDefault();
    rows.series->SeriesInstanceUID.ResetToDefault();

    InstanceDataRow& instance = *rows.instance;
    instance.SOPInstanceUID.ResetToDefault();
    instance.FileMetaInformation.MediaStorageSOPClassUID = instance.SOPClassUID;
    instance.FileMetaInformation.MediaStorageSOPInstanceUID = instance.SOPInstanceUID;
    instance.FileMetaInformation.TransferSyntaxUID.SetValue(m_transferSyntax);
    instance.SourceFile.SetValue(m_path);
}

bool ImageFileDataAdapter::FillDataSet(DataSet& dataSet) {
    auto* const patients = dynamic_cast<PatientDataSet*>(&dataSet);
    DataCollection<InstanceDataRow*> instances;
    return patients && Fill(*patients, instances, {});
}

bool ImageFileDataAdapter::WriteFile(InstanceDataRow& row, int, unsigned int frame) {
    return Guard([&] {
        const auto* const image = dynamic_cast<const ImageDataRow*>(&row);
        if (!image || image->ImagePixel.Frames.IsIncomplete() ||
            row.FileMetaInformation.TransferSyntaxUID.IsEmpty())
            return false;
        const auto encoder = DataTransformerModule::CreateImageEncoder(row, m_transferSyntax);
        PointerDataType file;
        return encoder && encoder->Encode(row, file, frame) &&
               Platform::WriteFileSafely(m_path, std::as_bytes(file.GetBytes()));
    });
}

bool ImageFileDataAdapter::WriteRows(const DataCollection<InstanceDataRow*>& instances) {
    return instances.GetCount() == 1 && WriteFile(*instances.First(), m_transferSyntax);
}

bool ImageFileDataAdapter::Update(DataSet& dataSet) {
    const auto* const patients = dynamic_cast<const PatientDataSet*>(&dataSet);
    DataCollection<InstanceDataRow*> instances;
    return patients && patients->GetAllInstances(instances) && WriteRows(instances);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule
