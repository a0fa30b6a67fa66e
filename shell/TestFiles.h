#pragma once

// What the tests of the extension share.

#include <string>

#include "testing/TestSupport.h"

namespace Kestrin {

// An intra-oral image of 64 x 48 pixels in Latin 1, with a value for every column but study date and number
// of frames. Its icon of 40 x 20 pixels is red at the top left and blue elsewhere. The changes are Python
// statements on the data set d.
inline void MakeRadiograph(const std::string& path, const std::string& changes = "") {
    Testing::RunPython(R"(
import sys, numpy, pydicom
from pydicom.dataset import Dataset, FileMetaDataset
def picture(d, pixels, bits):
    d.Rows, d.Columns = pixels.shape[:2]
    d.SamplesPerPixel, d.PhotometricInterpretation = (3, 'RGB') if pixels.ndim == 3 else (1, 'MONOCHROME2')
    if pixels.ndim == 3: d.PlanarConfiguration = 0
    d.BitsAllocated, d.BitsStored, d.HighBit, d.PixelRepresentation = 8 * pixels.itemsize, bits, bits - 1, 0
    d.add_new('PixelData', 'OW' if pixels.itemsize == 2 else 'OB', pixels.tobytes())
    return d
d = picture(Dataset(), numpy.arange(64 * 48, dtype='<u2').reshape(48, 64), 12)
icon = numpy.full((20, 40, 3), (0, 0, 255), 'u1')
icon[:10, :20] = (255, 0, 0)
d.IconImageSequence = [picture(Dataset(), icon, 8)]
tooth = Dataset()
tooth.CodeValue, tooth.CodingSchemeDesignator, tooth.CodeMeaning = 'T-54210', 'SRT', 'Third molar'
d.update(dict(SpecificCharacterSet='ISO_IR 100', SOPClassUID='1.2.840.10008.5.1.4.1.1.1.3', Modality='IO',
    SOPInstanceUID='1.2.3.4', StudyInstanceUID='1.2.3.5', SeriesInstanceUID='1.2.3.6', InstanceNumber=7,
    PatientName='M\xfcller^J\xf6rg^^Dr', PatientID='P-17', PatientBirthDate='18991201',
    AcquisitionDate='20240305', AcquisitionTime='143059', ImageComments='left\r\nside', KVP='70',
    XRayTubeCurrentInuA='7000', ExposureTime='125', ImageAndFluoroscopyAreaDoseProduct='0.25',
    RelativeXRayExposure=311, ManufacturerModelName='R\xf6ntgen 1', DeviceSerialNumber='S-9',
    SoftwareVersions=['1.0', '2.1'], ImagerPixelSpacing=['0.02', '0.03'], AcquisitionDeviceProcessingCode='HD',
    PrimaryAnatomicStructureSequence=[tooth, tooth]))
d.add_new(0x00090011, 'LO', 'Vornex')
d.add_new(0x00091121, 'US', 2)
d.add_new(0x0009115A, 'FL', 12.5)
d.file_meta = FileMetaDataset()
d.file_meta.TransferSyntaxUID, d.file_meta.ImplementationVersionName = '1.2.840.10008.1.2.1', 'WITNESS'
d.is_little_endian, d.is_implicit_VR = True, False
exec(sys.argv[2])
d.save_as(sys.argv[1], write_like_original=False)
)",
                       {path, changes});
}

}  // namespace Kestrin
