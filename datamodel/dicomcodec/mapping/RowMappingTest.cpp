// Every element that rows know, in files that pydicom makes and reads. The tables below say what each kind of
// object holds:
//
//     tag VR value      in an item behind one > for each level; > -- begins the next item
//     -tag VR value     rows read the element, but do not write it
//
// A later line takes the place of an earlier one with the same tag.

#include "datamodel/dicomcodec/mapping/RowMapping.h"

#include <gtest/gtest.h>

#include "datamodel/adapters/DataTransformer.h"
#include "datamodel/core/PatientDataSet.h"
#include "datamodel/core/rows/CrImageDataRow.h"
#include "datamodel/core/rows/CtImageDataRow.h"
#include "datamodel/core/rows/DxImageDataRow.h"
#include "datamodel/core/rows/EncapsulatedDocumentDataRow.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/PresentationStateDataRow.h"
#include "datamodel/core/rows/RawDataDataRow.h"
#include "datamodel/core/rows/ScImageDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"
#include "datamodel/core/rows/VlImageDataRow.h"
#include "datamodel/core/rows/XRay3DCraniofacialImageDataRow.h"
#include "datamodel/dicomcodec/DicomStreamReader.h"
#include "datamodel/dicomcodec/DicomStreamWriter.h"
#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

const std::string patientAndStudy = R"(
00100010 PN Doe^Jane
00100020 LO ID-1
00100030 DA 19700203
-00100032 TM 040506
00100040 CS F
00101000 LO OTHER-1\OTHER-2
00101001 PN Roe^Jane\Poe^Jane
00102160 SH group
00104000 LT patient comment
00101005 PN Birth^Jane
00102180 SH dentist
00101020 DS 1.75
00101030 DS 61.5
00101040 LO Street 1\Town
00102154 SH 123\456
00102000 LO alert 1\alert 2
001021B0 LT history
001021C0 US 4
0020000D UI 1.2.3.1
00080020 DA 20240101
00080030 TM 010203
00080090 PN Referring^Doctor
00200010 SH STUDY-1
00080050 SH ACC-1
00081030 LO study description
00081048 PN Record^A\Record^B
00081060 PN Reading^A
00081032 SQ
> 00080100 SH P1
> 00080102 SH 99X
> -00080103 SH 1.0
> 00080104 LO procedure
> --
> 00080100 SH P2
> 00080102 SH 99X
> 00080104 LO other procedure
)";

const std::string seriesAndEquipment = R"(
00080060 CS DX
0020000E UI 1.2.3.2
00200011 IS 3
00200060 CS L
00080021 DA 20240102
00080031 TM 020304
00081050 PN Performing^A\Performing^B
00181030 LO protocol
0008103E LO series description
00081070 PN Operator^A
00180015 CS JAW
00185100 CS HFS
00081250 SQ
> 0020000D UI 1.2.3.3
> 0020000E UI 1.2.3.4
> 0040A170 SQ
> > 00080100 SH R1
> > 00080102 SH DCM
> > 00080104 LO reason
> --
> 0020000D UI 1.2.3.5
> 0020000E UI 1.2.3.6
> 0040A170 SQ
00080070 LO maker
00080080 LO institution
00080081 ST address
00081010 SH station
00081040 LO department
00081090 LO model
00181000 LO serial
00181020 LO 1.0\2.0
00280120 US 17
)";

const std::string instance = R"(
-00080005 CS ISO_IR 100
00080018 UI 1.2.3.7
00080012 DA 20240103
00080013 TM 030405
00200013 IS 5
00090011 LO VORNEX
000911A0 SQ
> 00090011 LO VORNEX
> 000911A1 LO first key
> 000911A2 UL 3
> 000911A3 UN 61626300
> --
> 00090011 LO VORNEX
> 000911A1 LO second key
> 000911A2 UL 2
> 000911A3 UN 6465
)";

const std::string image = instance + R"(
00280120 SS 17
00200020 CS L\F
00080023 DA 20240104
00080033 TM 040506
00080008 CS ORIGINAL\PRIMARY\AXIAL
00200012 IS 8
00080022 DA 20240105
00080032 TM 050607
00082112 SQ
> 00081150 UI 1.2.840.10008.5.1.4.1.1.2
> 00081155 UI 1.2.3.8
> 00081160 IS 1\3
00201002 IS 9
00204000 LT image comment
00280300 CS YES
00280301 CS NO
00282110 CS 01
00282112 DS 10.5\2
00282114 CS ISO_10918_1\ISO_15444_1
20500020 CS INVERSE
00081140 SQ
> 00081150 UI 1.2.840.10008.5.1.4.1.1.7
> 00081155 UI 1.2.3.9
> 00081160 IS 2
> 0040A170 SQ
> > 00080100 SH 121311
> > 00080102 SH DCM
> > 00080104 LO Localizer
> --
> 00081150 UI 1.2.840.10008.5.1.4.1.1.7
> 00081155 UI 1.2.3.10
00280008 IS 2
-00091101 CS YES
-00091105 DS 3.5
-00091107 OB 0102030405060708
-00091109 UL 7
-00091111 US 11
-00091112 SL -12
-00091115 US 13
-00091117 SL -14
-00091118 SL -15
-00091119 SL -16
-0009111A CS 01
-00091147 DS 17.5
-00091181 SL 18
-00091183 SL 19
-00091185 SL 20
-00091187 SL 21
-00091189 SL 22
-0009118A CS YES
-0009118C CS NO
-000911B0 SQ
> 000911B1 CS SHARPEN
> 000911B2 US 1
> 000911B3 SS -2
-000911B4 US 23
00280002 US 1
00280004 CS MONOCHROME2
00280010 US 2
00280011 US 3
00280100 US 16
00280101 US 12
00280102 US 11
00280103 US 1
00280006 US 0
00280034 IS 1\2
00280106 SS -100
00280107 SS 200
7FE00010 OW 010002000300040005000600070008000900000000000000
00283000 SQ
> 00283002 SS 4\-2\16
> 00283003 LO modality LUT
> 00283004 LO OD
> 00283006 OW 0100020003000400
00283010 SQ
> 00283002 SS 2\0\12
> 00283003 LO first LUT
> 00283006 OW 01000200
> --
> 00283002 SS 4\-1\8
> 00283006 OW 01020304
00281101 SS 2\0\16
00281102 SS 2\0\16
00281103 SS 2\0\16
00281201 OW 11001200
00281202 OW 21002200
00281203 OW 31003200
00880200 SQ
> 00280002 US 1
> 00280004 CS PALETTE COLOR
> 00280010 US 2
> 00280011 US 1
> 00280100 US 8
> 00280101 US 8
> 00280102 US 7
> 00280103 US 0
> 00281101 US 2\0\16
> 00281102 US 2\0\16
> 00281103 US 2\0\16
> 00281201 OW 41004200
> 00281202 OW 51005200
> 00281203 OW 61006200
> 7FE00010 OB 0001
)";

const std::string windowsAndRescale = R"(
00281050 DS 40\400
00281051 DS 300\2000
-00281055 LO SOFT\BONE
00281056 CS SIGMOID
00281052 DS -1000
00281053 DS 1.5
00281054 LO HU
)";

const std::string anatomy = R"(
00082218 SQ
> 00080100 SH T-D1213
> 00080102 SH SRT
> 00080104 LO Jaw region
> 00082220 SQ
> > 00080100 SH G-A101
> > 00080102 SH SRT
> > 00080104 LO Left
00082228 SQ
> 00080100 SH T-54210
> 00080102 SH SRT
> 00080104 LO Maxillary right third molar tooth
> --
> 00080100 SH T-54220
> 00080102 SH SRT
> 00080104 LO Maxillary right second molar tooth
> 00082220 SQ
> > 00080100 SH G-1
> > 00080102 SH SRT
> > 00080104 LO Modifier
)";

const std::string frameOfReference = R"(
00200052 UI 1.2.3.20
00201040 LO indicator
)";

const std::string dxEquipment = R"(
00080068 CS FOR PRESENTATION
00181164 DS 0.1\0.2
00187030 DS 1\2
00187032 DS 90
00187034 CS YES
00187004 CS SCINTILLATOR
0018700A SH detector
0018702A LO detector maker
0018702B LO detector model
0018700C DA 20230101
-0018700E TM 111213
0018701A DS 2\3
00187024 CS RECTANGLE
00187026 DS 150\200
00187008 LT mode
00187001 DS 30.5
00091160 DS 31.5\33
00091161 DS 5.1
00280030 DS 0.3\0.4
00280A02 CS GEOMETRY
00280A04 LO calibration
)";

const std::string dxImage = R"(
00200062 CS R
00281040 CS LOG
00281041 SS -1
00500004 CS NO
00181401 LO processing code
00181508 CS CEPHALOSTAT
00181510 DS 10
00181511 DS 20
00180060 DS 70
00189328 FD 13
00181150 IS 13
0018115E DS 0.5
00188151 DS 8000
00181405 IS 50
00181700 CS RECTANGULAR\CIRCULAR
00181702 IS 1
00181704 IS 2
00181706 IS 3
00181708 IS 4
00181710 IS 5\6
00181712 IS 7
00181720 IS 1\2\3\4\5\6
00091121 US 41
00091122 UI 1.2.3.21
00091123 US 2
00091124 SS 1\20\-5\30
00091190 CS PANORAMIC
00091191 CS STANDARD
00091192 CS ADULT
00091193 US 10\20
00091194 CS NORMAL
00091195 CS CENTRAL
00091196 LO trajectory
00091133 SS -5
00091138 SL 40000
00091135 DS 1.5\2.5
0009111F DS 1\2\3\4\5\6\7\8\9
00189402 FL 500.5
00181110 DS 600
00181111 DS 550
00091159 US 3\4
00289520 DS 1\2\3\4\5\6\7\8\9\10\11\12\13\14\15\16
0009111E DS 100.5\200.5
00189430 US 100\200
00189465 FL 45.5
-00091125 US 2
-0009115A FL 5.5\6.5\7.5\8.5
00200032 DS 1\2\3
00400555 SQ
)";

const std::string ioImage = R"(
00091136 DS 1\2\3\4\5\6
-00091131 US 1
-0009111D SL 1\2\3\4\5\6\7\8
)";

const std::string ctImage = R"(
00280030 DS 0.3\0.4
00200037 DS 1\0\0\0\1\0
00200032 DS 1\2\3
00180050 DS 0.6
00201041 DS 12.5
00180060 DS 90
00181150 IS 14
0018115E DS 0.7
00188151 DS 7000
00181151 IS 7
00289520 DS 1\2\3\4\5\6\7\8\9\10\11\12\13\14\15\16
00091121 US 42
00091122 UI 1.2.3.22
00187004 CS DIRECT
0018700A SH detector
0018702A LO detector maker
0018702B LO detector model
0018700C DA 20230102
)";

const std::string crSeries = R"(
00185101 CS AP
00181160 SH filter
00181260 SH plate
)";

const std::string crImage = R"(
00181164 DS 0.1\0.2
00180060 DS 65
00181150 IS 15
-00188151 DS 6000
00181151 IS 6
00280030 DS 0.3\0.4
00280A02 CS FIDUCIAL
00280A04 LO calibration
00090011 LO VaskDentalPrivate
0009117B LO holder
0009117C US 4
-00091131 US 1
-00091125 US 2
)";

const std::string scEquipment = R"(
00080064 CS WSD
00181010 LO capture device
00181016 LO capture maker
00181018 LO capture model
00181019 LO 3.0\4.0
)";

const std::string scImage = R"(
00181012 DA 20240106
00181014 TM 060708
00200032 DS 1\2\3
00200037 DS 1\0\0\0\1\0
00180050 DS 0.6
00200062 CS L
00280030 DS 0.3\0.4
00091145 US 1
)";

const std::string vlImage = R"(
00091145 US 2
00400555 SQ
)";

const std::string volume = R"(
00289520 DS 1\2\3\4\5\6\7\8\9\10\11\12\13\14\15\16
00289537 CS ISOCENTER
00089205 CS MONOCHROME
00089206 CS VOLUME
00089207 CS NONE
00189004 CS PRODUCT
00189530 SQ
> 00189531 LO reconstruction
> 00189524 LO application
> 00189525 LO 5.0
> 00189526 LO application maker
> 00189527 CS FILTER_BACK_PROJ
> 00189528 LO algorithm
> 00209518 US 1\2
00286010 US 2
00189507 SQ
> 00180060 DS 85
> 00189330 FD 5.5
> 00189328 FD 16.5
> 0018115E DS 0.8
> 00189516 DT 20240107080910
> 00200012 IS 2
> 00090011 LO VORNEX
> 00091121 US 43
> 00091122 UI 1.2.3.23
> 00091192 CS ADULT
> 00091194 CS NORMAL
> 00091195 CS CENTRAL
> 00091196 LO trajectory
> 00187004 CS DIRECT
> 0018700A SH detector
> 0018702A LO detector maker
> 0018702B LO detector model
> 0018700C DA 20230103
> 0018701A DS 2\3
> 00181110 DS 600
> 00181111 DS 550
> 00181508 CS CEPHALOSTAT
> 00181700 CS RECTANGULAR
> 00181702 IS 1
> 00181704 IS 2
> 00181706 IS 3
> 00181708 IS 4
> 00181164 DS 0.1\0.2
> --
> 00180060 DS 86
52009229 SQ
> 00289110 SQ
> > 00280030 DS 0.3\0.4
> > 00180050 DS 0.6
> 00209113 SQ
> > 00200032 DS 1\2\3
> 00209116 SQ
> > 00200037 DS 1\0\0\0\1\0
> 00209071 SQ
> > 00209072 CS B
> > 00082218 SQ
> > > 00080100 SH T-D1213
> > > 00080102 SH SRT
> > > 00080104 LO Jaw region
> > 00082228 SQ
> > > 00080100 SH T-54210
> > > 00080102 SH SRT
> > > 00080104 LO Maxillary right third molar tooth
> 00289132 SQ
> > 00281050 DS 500
> > 00281051 DS 3000
> > -00281055 LO BONE
> > 00281056 CS LINEAR
> 00289145 SQ
> > 00281052 DS -1000
> > 00281053 DS 1.5
> > 00281054 LO HU
> 00189504 SQ
> > 00089007 CS ORIGINAL\PRIMARY\VOLUME\NONE
> > 00089205 CS MONOCHROME
> > 00089206 CS VOLUME
> > 00089207 CS NONE
> > 00209536 US 1
52009230 SQ
> 00209111 SQ
> > 00209158 LT first frame
> 00209113 SQ
> > 00200032 DS 1\2\4
> 00209116 SQ
> > 00200037 DS 1\0\0\0\1\0
> --
> 00209111 SQ
> 00209113 SQ
> > 00200032 DS 1\2\5
> 00209116 SQ
00400555 SQ
)";

const std::string rawData = R"(
00080023 DA 20240104
00080033 TM 040506
0008002A DT 20240107080910
00089123 UI 1.2.3.24
00180060 DS 88
00189328 FD 17.5
00188151 DS 9000
00289520 DS 1\2\3\4\5\6\7\8\9\10\11\12\13\14\15\16
00200032 DS 1\2\3
00200037 DS 1\0\0\0\1\0
00280030 DS 0.3\0.4
00180050 DS 0.6
00880200 SQ
> 00280002 US 1
> 00280004 CS MONOCHROME2
> 00280010 US 2
> 00280011 US 1
> 00280100 US 8
> 00280101 US 8
> 00280102 US 7
> 00280103 US 0
> 7FE00010 OB 0001
00400555 SQ
)";

const std::string presentationState = R"(
00700082 DA 20240108
00700083 TM 091011
00700080 CS LABEL
00700081 LO content
00700084 PN Creator^A
00081115 SQ
> 0020000E UI 1.2.3.25
> 00081140 SQ
> > 00081150 UI 1.2.840.10008.5.1.4.1.1.2
> > 00081155 UI 1.2.3.26
> > 00081160 IS 1\2
> > --
> > 00081150 UI 1.2.840.10008.5.1.4.1.1.2
> > 00081155 UI 1.2.3.27
> --
> 0020000E UI 1.2.3.28
> 00081140 SQ
> > 00081150 UI 1.2.840.10008.5.1.4.1.1.7
> > 00081155 UI 1.2.3.29
)";

const std::string document = R"(
00080023 DA 20240104
00080033 TM 040506
0008002A DT 20240107080910
00280301 CS NO
00420010 ST title
00420012 LO application/pdf
00420011 OB 255044462D31
0040A043 SQ
)";

struct Kind {
    const char* name;
    SOPClass::Enum sopClass;
    std::string elements;
};

const Kind kinds[] = {
    {"Dx", SOPClass::DigitalXRayImageStorage_ForPresentation,
     image + windowsAndRescale + frameOfReference + dxEquipment + anatomy + dxImage},
    {"Io", SOPClass::DigitalIntraoralXRayImageStorage_ForPresentation,
     image + windowsAndRescale + frameOfReference + dxEquipment + anatomy + dxImage + ioImage},
    {"Ct", SOPClass::CTImageStorage, image + windowsAndRescale + frameOfReference + anatomy + ctImage},
    {"Cr", SOPClass::ComputedRadiographyImageStorage,
     image + windowsAndRescale + crSeries + anatomy + crImage},
    {"Sc", SOPClass::SecondaryCaptureImageStorage,
     image + windowsAndRescale + frameOfReference + scEquipment + anatomy + scImage},
    {"Vl", SOPClass::VLPhotographicImageStorage, image + windowsAndRescale + anatomy + vlImage},
    {"Volume", SOPClass::XRay3DCraniofacialImageStorage, image + frameOfReference + volume},
    {"RawData", SOPClass::RawDataStorage, instance + anatomy + rawData},
    {"PresentationState", SOPClass::GrayscaleSoftcopyPresentationStateStorageSOPClass,
     instance + presentationState},
    {"Document", SOPClass::EncapsulatedPDFStorage, instance + document},
    {"Other", SOPClass::MRImageStorage, image + windowsAndRescale},
    {"Report", SOPClass::BasicTextSRStorage, instance},
};

// make: writes a file for each table. check: prints how the files in the second folder differ from the
// tables.
const char* const script = R"(
import sys
from pydicom import dcmread
from pydicom.dataset import Dataset, FileDataset, FileMetaDataset
from pydicom.uid import ExplicitVRLittleEndian

mode, tables, source = sys.argv[1:]

def parse(lines, depth=0):
    items = [{}]
    while lines and lines[0].count('> ') == depth:
        line = lines.pop(0).replace('> ', '')
        if line == '--':
            items.append({})
            continue
        tag, vr, value = (line.lstrip('-').split(' ', 2) + [''])[:3]
        if vr == 'SQ':
            value = parse(lines, depth + 1) if lines and lines[0].count('> ') > depth else []
        if mode == 'make' or line[0] != '-': items[-1][tag] = (vr, value)
    return items

def convert(vr, text):
    if vr in ('OB', 'OW', 'UN'): return bytes.fromhex(text)
    values = text.split('\\')
    if vr in ('US', 'SS', 'UL', 'SL'): values = [int(v) for v in values]
    if vr in ('FL', 'FD'): values = [float(v) for v in values]
    return values if len(values) > 1 else values[0]

def build(elements):
    data = Dataset()
    for tag, (vr, value) in elements.items():
        data.add_new(int(tag, 16), vr, [build(i) for i in value] if vr == 'SQ' else convert(vr, value))
    return data

def normalise(vr, value):
    if isinstance(value, bytes): return value.hex()
    if isinstance(value, str) or not hasattr(value, '__iter__') or vr == 'PN': value = [value]
    number = vr in ('DS', 'IS', 'US', 'SS', 'UL', 'SL', 'FL', 'FD')
    return [round(float(v), 5) if number else str(v) for v in value]

def compare(expected, data, where):
    found = {'%08X' % e.tag: e for e in data if e.tag != 0x00080016}
    for tag in sorted(expected.keys() | found.keys()):
        place = where + ' ' + tag
        if tag not in found: print(place, 'is missing')
        elif tag not in expected: print(place, 'is too much:', found[tag])
        elif expected[tag][0] != found[tag].VR: print(place, 'is', found[tag].VR)
        elif found[tag].VR == 'SQ':
            items = expected[tag][1]
            if len(items) != len(found[tag].value): print(place, 'has', len(found[tag].value), 'items')
            for i, (item, other) in enumerate(zip(items, found[tag].value)): compare(item, other, place)
        else:
            vr, text = expected[tag]
            wanted = normalise(vr, build({tag: (vr, text)})[int(tag, 16)].value)
            got = normalise(vr, found[tag].value)
            if wanted != got: print(place, 'is', got, 'and not', wanted)

for table in open(tables).read().split('== ')[1:]:
    head, text = table.split('\n', 1)
    name, sop_class = head.split()
    [elements] = parse([line for line in text.splitlines() if line])
    path = source + '/' + name + '.dcm'
    if mode == 'check':
        compare(elements, dcmread(path), name)
        continue
    data = build(elements)
    data.SOPClassUID = sop_class
    data.file_meta = FileMetaDataset()
    data.file_meta.TransferSyntaxUID = ExplicitVRLittleEndian
    data.is_little_endian, data.is_implicit_VR = True, False
    data.save_as(path, write_like_original=False)
)";

struct Rows {
    PatientDataSet dataSet;
    PatientDataRow* patient;
    StudyDataRow* study;
    SeriesDataRow* series;
    EquipmentDataRow* equipment;
    InstanceDataRow* instance;

    explicit Rows(SOPClass::Enum sopClass)
        : patient(dataSet.NewPatientRow()),
          study(dataSet.NewStudyRow()),
          series(dataSet.NewSeriesRow(SOPClassValue(sopClass))),
          equipment(dataSet.NewEquipmentRow(SOPClassValue(sopClass))),
          instance(dataSet.NewInstanceRow(SOPClassValue(sopClass))) {
        series->Clear(true);
    }

    bool Map(ElementMapper::Direction direction, DicomDataSet& target, const PixelTransfer& pixels = {}) {
        const MultiCharSetDataType charSets;
        ElementMapper map(direction, target, charSets);
        MapPatientRow(map, *patient);
        MapStudyRow(map, *study);
        MapSeriesRow(map, *series);
        MapEquipmentRow(map, *equipment);
        MapInstanceRow(map, *instance, pixels);
        return !map.HasFailed() && !map.HasLostText();
    }
};

using Direction = ElementMapper::Direction;
constexpr PixelTransfer everything = {{FillOption::IconAndFrame | FillOption::AllFrames |
                                       FillOption::CustomDataValues | FillOption::IconBuffer}};

bool Load(const std::string& path, DicomDataSet& dataSet) {
    return ReadDicomDataSet(FileInputDataStream::Open(path), dataSet).status == DicomReadResult::Complete;
}

bool SaveAsNewFile(Rows& rows, SOPClass::Enum sopClass, const std::string& path) {
    const auto syntax = TransferSyntax::ExplicitVRLittleEndian;
    const auto encoder = DataTransformerModule::CreateImageEncoder(*rows.instance, syntax);
    const MultiCharSetDataType charSets;
    DicomDataSet dataSet;
    DicomFileMetaInformationDataType meta(CodedStringDataType<SOPClass::Enum>(sopClass),
                                          rows.instance->SOPInstanceUID, syntax);
    ElementMapper map(Direction::Write, dataSet, charSets);
    MapFileMetaInformation(map, meta);
    WriteValue(dataSet, AttributeId::SOPClassUID, meta.MediaStorageSOPClassUID, charSets);
    return rows.Map(Direction::Write, dataSet, {{}, encoder.get()}) &&
           SaveDicomFile(path, dataSet, DicomEncoding::ExplicitLittleEndian);
}

// Every member with an attribute has got something from a file that has every element.
template <typename Level>
void ExpectAllRead(const DataRow& row) {
    const auto* const level = dynamic_cast<const Level*>(&row);
    if (!level) return;
    Level::VisitMembers([&](auto member, RowAttribute attribute) {
        using Member = std::remove_cvref_t<decltype(level->*member)>;
        if constexpr (!std::is_same_v<Member, ImagePixelDataType>) {
            if (attribute.id != 0) {
                EXPECT_FALSE(IsItemEmpty(level->*member)) << GetAttributeIdentifier(attribute.id);
            }
        }
    });
}

template <typename... Levels>
void ExpectAllReadIn(const DataRow& row) {
    (ExpectAllRead<Levels>(row), ...);
}

void ExpectAllRead(const Rows& rows) {
    ExpectAllReadIn<PatientDataRow>(*rows.patient);
    ExpectAllReadIn<StudyDataRow>(*rows.study);
    ExpectAllReadIn<SeriesDataRow, DxSeriesDataRow, CtSeriesDataRow, CrSeriesDataRow, ScSeriesDataRow,
                    XRay3DCraniofacialSeriesDataRow>(*rows.series);
    ExpectAllReadIn<EquipmentDataRow, DxEquipmentDataRow>(*rows.equipment);
    if (rows.equipment->GetRowType() == DataRowType::ScEquipment)
        ExpectAllReadIn<ScEquipmentDataRow>(*rows.equipment);
    ExpectAllReadIn<InstanceDataRow, ImageDataRow, DxImageDataRow, IoImageDataRow, CtImageDataRow,
                    CrImageDataRow, ScImageDataRow, VlImageDataRow, XRay3DCraniofacialImageDataRow,
                    RawDataDataRow, PresentationStateDataRow, GrayscalePresentationStateDataRow,
                    EncapsulatedDocumentDataRow>(*rows.instance);
}

TEST(RowMapping, RowsCarryEveryElement) {
    const Testing::TempFolder files;
    const Testing::TempFolder copies;
    std::string tables;
    for (const Kind& kind : kinds)
        tables += std::string("== ") + kind.name + " " + SOPClass::ToCode(kind.sopClass) + patientAndStudy +
                  seriesAndEquipment + kind.elements;
    Testing::WriteBytes(files.File("tables"), tables);
    Testing::RunPython(script, {"make", files.File("tables"), files.Path()});

    for (const Kind& kind : kinds) {
        SCOPED_TRACE(kind.name);
        const std::string file = std::string(kind.name) + ".dcm";
        DicomDataSet dataSet;
        DicomDataSet original;
        ASSERT_TRUE(Load(files.File(file), dataSet) && Load(files.File(file), original));

        Rows rows(kind.sopClass);
        ASSERT_TRUE(rows.Map(Direction::Read, dataSet, everything));
        ExpectAllRead(rows);
        EXPECT_TRUE(SaveAsNewFile(rows, kind.sopClass, copies.File(file)));

        Rows nothing(kind.sopClass);
        EXPECT_TRUE(nothing.Map(Direction::Update, dataSet) && IsEqual(dataSet, original));
        EXPECT_TRUE(rows.Map(Direction::Update, dataSet));
        EXPECT_TRUE(IsEqual(dataSet, original)) << "what a row has read changes nothing";
    }
    EXPECT_EQ(Testing::RunPython(script, {"check", files.File("tables"), copies.Path()}), "");
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
