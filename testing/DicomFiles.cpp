#include "testing/DicomFiles.h"

#include <iterator>
#include <sstream>

#include "testing/TestSupport.h"

namespace Testing {
namespace {

constexpr const char* makeSource = R"(
import sys
import pydicom
pydicom.config.replace_un_with_known_vr = False
from pydicom.dataset import Dataset, FileMetaDataset, FileDataset
from pydicom.sequence import Sequence
from pydicom.uid import ExplicitVRLittleEndian
meta = FileMetaDataset()
meta.MediaStorageSOPClassUID = '1.2.840.10008.5.1.4.1.1.1.1'
meta.MediaStorageSOPInstanceUID = '1.2.3.4'
meta.TransferSyntaxUID = ExplicitVRLittleEndian
meta.SourceApplicationEntityTitle = 'SENDER'
ds = FileDataset(sys.argv[1], {}, file_meta=meta, preamble=b'\0' * 128)
ds.is_little_endian, ds.is_implicit_VR = True, False
def item(**values):
    result = Dataset()
    for name, value in values.items(): setattr(result, name, value)
    return result
ds.SpecificCharacterSet = 'ISO_IR 100'
ds.ImageType = ['DERIVED', 'PRIMARY']
ds.SOPClassUID, ds.SOPInstanceUID = meta.MediaStorageSOPClassUID, '1.2.3.4'
ds.StudyDate, ds.StudyTime, ds.SeriesTime = '20240229', '1015', '101530.125'
ds.Modality = 'PX'
ds.ReferringPhysicianName = 'Müller^Jörg'
ds.PatientName, ds.PatientID, ds.PatientBirthDate = 'Äneas^Rüdiger', 'ID 1', ''
ds.InstitutionName = ' Praxis Größe '
ds.add_new(0x00081040, 'UN', 'Röntgen'.encode('latin1') + b' ')
ds.ProcedureCodeSequence = Sequence([item(CodeValue='P1', CodingSchemeDesignator='99X',
                                          CodingSchemeVersion='3', CodeMeaning='Übersicht')])
ds.add_new(0x00091001, 'UN', b'even')
ds.add_new(0x00110010, 'LO', 'SOMEBODY ELSE')
ds.add_new(0x00111001, 'SQ', Sequence([item(PatientComments='nested Ä')]))
ds[0x00111001].is_undefined_length = True
ds.ImagerPixelSpacing = ['0.0987654321', '0.0987654321']
ds.StudyInstanceUID, ds.SeriesInstanceUID, ds.InstanceNumber = '1.2.3', '1.2.3.1', 7
ds.ImageLaterality = 'L'
ds.SamplesPerPixel, ds.PhotometricInterpretation, ds.Rows, ds.Columns = 1, 'MONOCHROME2', 8, 6
ds.BitsAllocated, ds.BitsStored, ds.HighBit, ds.PixelRepresentation = 16, 12, 11, 0
ds.SmallestImagePixelValue = 3
ds.BurnedInAnnotation, ds.LossyImageCompression = 'YES', '01'
ds.WindowCenter, ds.WindowWidth = '2048.123456', '4096'
lut = item(LUTExplanation='hell', LUTData=bytes(range(32)))
lut.add_new(0x00283002, 'US', [16, 0, 16])
lut.add_new(0x00283006, 'OW', bytes(range(32)))
ds.VOILUTSequence = Sequence([lut])
ds.IconImageSequence = Sequence([item(SamplesPerPixel=1, PhotometricInterpretation='MONOCHROME2', Rows=2,
                                      Columns=2, BitsAllocated=8, BitsStored=8, HighBit=7,
                                      PixelRepresentation=0)])
ds.IconImageSequence[0].add_new(0x7FE00010, 'OB', b'\1\2\3\4')
ds.add_new(0x60000010, 'US', 8); ds.add_new(0x60000011, 'US', 6); ds.add_new(0x60000040, 'CS', 'G')
ds.add_new(0x60000050, 'SS', [1, 1]); ds.add_new(0x60000100, 'US', 1); ds.add_new(0x60000102, 'US', 0)
ds.add_new(0x60003000, 'OW', bytes(range(6)))
ds.add_new(0x7FE00010, 'OW', b''.join((i * 77 % 4096 | i % 7 // 6 << 15).to_bytes(2, 'little') for i in range(48)))
ds.save_as(sys.argv[1], write_like_original=False)
)";

constexpr const char* listDifferences = R"(
import sys, warnings
from pydicom import dcmread
warnings.simplefilter('ignore')
def flatten(ds, path, out):
    for tag in list(ds.keys()):
        name = path + '%08x' % tag
        raw = ds.get_item(tag)
        if ds[tag].VR == 'SQ':
            out[name] = len(ds[tag].value)
            for i, item in enumerate(ds[tag].value): flatten(item, '%s[%d].' % (name, i), out)
        else:
            out[name] = (ds[tag].VR, raw.value or b'') if hasattr(raw, 'value_tell') else str(raw)
    return out
first, second = [dcmread(path) for path in sys.argv[1:3]]
a, b = [flatten(ds, '', {}) for ds in (first, second)]
print(' '.join(sorted(tag for tag in a.keys() | b.keys() if a.get(tag) != b.get(tag))))
)";

}  // namespace

void MakeRichDicomFile(const std::string& path) { RunPython(makeSource, {path}); }

std::vector<std::string> ListDicomDifferences(const std::string& first, const std::string& second) {
    std::istringstream tags(RunPython(listDifferences, {first, second}));
    return {std::istream_iterator<std::string>(tags), {}};
}

}  // namespace Testing
