"""Draws radiograph.dcm: a synthetic intra-oral radiograph of three teeth, for trying the programs."""
import sys

import numpy as np
from pydicom.dataset import Dataset, FileMetaDataset
from pydicom.sequence import Sequence
from pydicom.uid import ExplicitVRLittleEndian

WIDTH, HEIGHT, BITS = 480, 360, 12
ROOT = "2.25.318226573498610021785443201659187"


def code(value, meaning, scheme="SRT"):
    item = Dataset()
    item.CodeValue, item.CodingSchemeDesignator, item.CodeMeaning = value, scheme, meaning
    return item


def teeth():
    """Density between 0 (air) and 1 (metal) for every pixel."""
    y, x = np.mgrid[0:HEIGHT, 0:WIDTH].astype(float)
    noise = np.random.default_rng(7)
    bone = 0.30 + 0.05 * np.sin(x / 9 + np.sin(y / 7)) * np.sin(y / 11)
    density = np.where(y > 150 + 12 * np.cos(x / 80), bone, 0.12)
    for centre in (95, 240, 385):
        half = np.where(y < 165, 62 - ((y - 95) / 30) ** 2 * 2.2, 56 - (y - 165) * 0.22)
        inside = (np.abs(x - centre) < half) & (y > 45) & (y < 330)
        dentine = 0.55 * np.sqrt(np.clip(1 - ((x - centre) / np.maximum(half, 1)) ** 2, 0, 1)) + 0.1
        density = np.where(inside, np.maximum(density, dentine), density)
        enamel = inside & (y < 150) & ((np.abs(x - centre) > half - 13) | (y < 65))
        density = np.where(enamel, np.maximum(density, 0.74), density)
        pulp = inside & (np.abs(x - centre) < 9 - (y - 120) * 0.028) & (y > 110) & (y < 315)
        density = np.where(pulp, density - 0.17, density)
    filling = (np.abs(x - 240) < 24) & (y > 50) & (y < 78)
    density = np.where(filling, 0.97, density)
    density += noise.normal(0, 0.008, density.shape)
    return np.clip(density, 0, 1)


def main(path):
    ds = Dataset()
    ds.SpecificCharacterSet = "ISO_IR 100"
    ds.ImageType = ["ORIGINAL", "PRIMARY", ""]
    ds.SOPClassUID = "1.2.840.10008.5.1.4.1.1.1.3"
    ds.SOPInstanceUID = ROOT + ".3"
    ds.StudyDate = ds.SeriesDate = ds.AcquisitionDate = ds.ContentDate = "20260105"
    ds.StudyTime = ds.SeriesTime = ds.AcquisitionTime = ds.ContentTime = "101500"
    ds.AccessionNumber = ""
    ds.Modality = "IO"
    ds.PresentationIntentType = "FOR PRESENTATION"
    ds.Manufacturer = "Synthetic"
    ds.InstitutionName = "Sample practice"
    ds.ReferringPhysicianName = "Müller^Jörg"
    ds.StudyDescription = "Bitewing, synthetic"
    ds.AnatomicRegionSequence = Sequence([code("T-54200", "Teeth, gums and supporting structures")])
    ds.PrimaryAnatomicStructureSequence = Sequence([code("T-54230", "Maxillary right first molar tooth")])
    ds.PatientName = "Sample^Radiograph"
    ds.PatientID = "SAMPLE-1"
    ds.PatientBirthDate = "19800229"
    ds.PatientSex = "O"
    ds.ImagerPixelSpacing = ["0.08", "0.08"]
    ds.ImageLaterality = "R"
    ds.PatientOrientation = ["A", "F"]
    ds.DetectorType = "DIRECT"
    ds.PositionerType = "NONE"
    ds.StudyInstanceUID = ROOT + ".1"
    ds.SeriesInstanceUID = ROOT + ".2"
    ds.StudyID = "1"
    ds.SeriesNumber = ds.InstanceNumber = 1
    ds.SamplesPerPixel = 1
    ds.PhotometricInterpretation = "MONOCHROME2"
    ds.Rows, ds.Columns = HEIGHT, WIDTH
    ds.BitsAllocated, ds.BitsStored, ds.HighBit, ds.PixelRepresentation = 16, BITS, BITS - 1, 0
    ds.BurnedInAnnotation = "NO"
    ds.PixelIntensityRelationship = "LOG"
    ds.PixelIntensityRelationshipSign = -1
    ds.RescaleIntercept, ds.RescaleSlope, ds.RescaleType = "0", "1", "US"
    ds.WindowCenter, ds.WindowWidth = "2048", "4096"
    ds.LossyImageCompression = "00"
    ds.PresentationLUTShape = "IDENTITY"
    ds.AcquisitionContextSequence = Sequence()
    ds.PixelData = np.rint(teeth() * (2**BITS - 1)).astype("<u2").tobytes()
    ds["PixelData"].VR = "OW"
    meta = FileMetaDataset()
    meta.MediaStorageSOPClassUID, meta.MediaStorageSOPInstanceUID = ds.SOPClassUID, ds.SOPInstanceUID
    meta.TransferSyntaxUID = ExplicitVRLittleEndian
    meta.ImplementationClassUID = ROOT
    ds.file_meta, ds.is_little_endian, ds.is_implicit_VR = meta, True, False
    ds.save_as(path, write_like_original=False)


if __name__ == "__main__":
    main(sys.argv[1])
