"""Draws the samples into the folder given: an intra-oral radiograph of one made-up patient, and a panoramic
image with an annotation layer and a cephalometric image of another. The last two are what a detector gives,
so that the processing of their device families has something to do."""
import os
import sys

import numpy as np
from pydicom.dataset import Dataset, FileMetaDataset
from pydicom.sequence import Sequence
from pydicom.uid import ExplicitVRLittleEndian

BITS = 12
ROOT = "2.25.318226573498610021785443201659187"

LAYER = """<?xml version="1.0" encoding="UTF-8"?>
<vornex type="standardannotations">
  <Layers version="1.1">
    <Layer id="1" name="Findings">
      <GraphicObjects>
        <GraphicObject type="ellipse" unit="pixel" color="#FFD000" penwidth="2" brushstyle="transparent">
          <Point x="356" y="278"/><Point x="420" y="330"/>
        </GraphicObject>
        <GraphicObject type="text" unit="pixel" color="#FFD000" value="Filling" textorigin="centered" fontsize="16">
          <Point x="388" y="104"/>
        </GraphicObject>
        <GraphicObject type="line" unit="pixel" color="#FFD000" penwidth="2">
          <Point x="388" y="122"/><Point x="388" y="278"/>
        </GraphicObject>
        <GraphicObject type="ruler" unit="pixel" color="#40D0FF" placement="top" showlabels="true">
          <Point x="0" y="0"/>
        </GraphicObject>
      </GraphicObjects>
    </Layer>
  </Layers>
</vornex>
"""


def code(value, meaning, scheme="SRT"):
    item = Dataset()
    item.CodeValue, item.CodingSchemeDesignator, item.CodeMeaning = value, scheme, meaning
    return item


def teeth():
    """Density between 0 (air) and 1 (metal) for every pixel."""
    y, x = np.mgrid[0:360, 0:480].astype(float)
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


def blur(image, sigma):
    image = np.pad(image, 20, "edge")
    rows, columns = np.fft.fftfreq(image.shape[0])[:, None], np.fft.rfftfreq(image.shape[1])
    kernel = np.exp(-2 * (np.pi * sigma) ** 2 * (rows**2 + columns**2))
    return np.fft.irfft2(np.fft.rfft2(image) * kernel, image.shape)[20:-20, 20:-20]


class Drawing:
    """Shapes as thicknesses between 0 and 1, which add up as bodies in the beam do."""

    def __init__(self, width, height):
        self.y, self.x = np.mgrid[0:height, 0:width].astype(float)
        self.noise = np.random.default_rng(width)

    def ball(self, x, y, half_width, half_height, tilt=0.0):
        across = (self.x - x) * np.cos(tilt) + (self.y - y) * np.sin(tilt)
        along = (self.y - y) * np.cos(tilt) - (self.x - x) * np.sin(tilt)
        return np.sqrt(np.clip(1 - (across / half_width) ** 2 - (along / half_height) ** 2, 0, 1))

    def rod(self, *points):
        """Through points (x, y, radius)."""
        result = np.zeros_like(self.x)
        for (x0, y0, r0), (x1, y1, r1) in zip(points, points[1:]):
            way = ((self.x - x0) * (x1 - x0) + (self.y - y0) * (y1 - y0)) / ((x1 - x0) ** 2 + (y1 - y0) ** 2)
            way = np.clip(way, 0, 1)
            distance = np.hypot(self.x - x0 - way * (x1 - x0), self.y - y0 - way * (y1 - y0))
            result = np.maximum(result, np.sqrt(np.clip(1 - (distance / (r0 + way * (r1 - r0))) ** 2, 0, 1)))
        return result

    def bone(self, shape):
        """Spongy inside, with a dense shell."""
        grain = blur(self.noise.normal(0, 1, shape.shape), 1.6)
        return np.sqrt(shape) * (0.8 + 0.55 * grain) + 0.45 * (shape > 0) * (shape < 0.5)

    def tooth(self, x, y, width, length, lean, roots):
        """From the middle of the biting edge; a negative length goes upwards."""
        def at(way, aside, radius):
            return x + lean * way * abs(length) + aside * width, y + way * length, radius * width

        crown = self.ball(*at(0.19, 0, 0.5), 0.2 * abs(length), -lean * np.sign(length))
        sides = (0,) if roots == 1 else (-0.2, 0.2)
        root = np.max([self.rod(at(0.27, s, 0.38 / roots**0.7), at(0.7, 1.3 * s, 0.26 / roots**0.8), at(1, s, 0.06))
                       for s in sides], axis=0)
        pulp = np.max([self.rod(at(0.25, s / 2, 0.12), at(0.5, 1.15 * s, 0.06), at(0.96, s, 0.025)) for s in sides], axis=0)
        return np.maximum(1.25 * crown**0.35, 0.8 * root**0.6) - 0.35 * pulp


def jaws():
    d = Drawing(1200, 600)
    density = 0.16 * d.ball(600, 290, 720, 460) + 0.05 * d.rod((600, 0, 60), (600, 600, 80))
    half = [(505, 70, 17), (478, 150, 30), (462, 240, 52), (445, 350, 56), (390, 405, 58), (290, 450, 62), (160, 480, 66), (0, 492, 68)]
    jaw = [(600 - x, y, r) for x, y, r in half] + [(600 + x, y, r) for x, y, r in half[-2::-1]]
    coronoids = [d.rod((600 + side * 440, 270, 40), (600 + side * 392, 140, 10)) for side in (-1, 1)]
    density += 0.17 * d.bone(np.max([d.rod(*jaw), *coronoids], axis=0))
    density += 0.14 * d.bone(d.rod((270, 190, 50), (420, 228, 58), (600, 240, 62), (780, 228, 58), (930, 190, 50)))
    density += 0.08 * d.rod((330, 150, 4), (600, 172, 8), (870, 150, 4)) + 0.08 * d.rod((600, 30, 5), (600, 170, 8))
    for side in (-1, 1):
        density += 0.09 * d.bone(d.rod((600 + side * 500, 42, 12), (600 + side * 340, 80, 20), (600 + side * 250, 55, 26)))
        density -= 0.10 * d.ball(600 + side * 215, 125, 105, 72) + 0.07 * d.ball(600 + side * 42, 95, 34, 70)
        density -= 0.05 * d.rod(*[(600 + side * x, y, 7) for x, y in ((462, 250), (425, 370), (310, 450), (150, 490))])
        start = 0
        for width, length in ((37, 128), (32, 120), (36, 145), (36, 122), (37, 120), (58, 116), (54, 110), (48, 98)):
            x, start = start + width / 2, start + width + 1
            y, roots = 348 - x * x / 1650, 2 if width > 40 else 1
            density += 0.24 * d.tooth(600 + side * x, y - 3, width, -length, side * x / 3000, roots)
            density += 0.24 * d.tooth(600 + side * x * 0.99, y + 3, width, length, side * x / 1100, roots)
    return density + 0.5 * (d.ball(388, 306, 15, 8, 0.2) > 0)


def skull():
    d = Drawing(760, 860)
    face = [d.ball(350, 285, 300, 255), d.rod((540, 300, 108), (545, 520, 118), (555, 660, 84)),
            d.rod((628, 350, 18), (688, 462, 24)), d.rod((310, 480, 160), (300, 900, 140))]
    density = 0.2 * blur(np.max(face, axis=0) ** 0.5, 3)
    vault = d.ball(350, 285, 286, 240) - 0.95 * d.ball(350, 288, 270, 226)
    density += 0.62 * vault * np.clip(1.15 - (d.y - 300) / 260, 0.15, 1) * (0.3 + 0.7 * (d.x < 420) + 0.7 * (d.x >= 420) * (d.y < 340))
    base = d.rod((610, 305, 9), (480, 325, 8), (410, 345, 14), (330, 420, 34), (290, 470, 20))
    upper = d.rod((440, 495, 14), (560, 510, 30), (618, 512, 24))
    lower = d.rod((362, 420, 15), (385, 510, 36), (395, 600, 40), (490, 660, 38), (590, 695, 36))
    rim = d.rod((600, 310, 7), (560, 350, 6), (548, 400, 8), (590, 425, 6))
    density += sum(0.15 * d.bone(shape) for shape in (base, upper, lower, rim, d.rod((622, 335, 8), (655, 405, 3))))
    density -= 0.09 * d.ball(530, 452, 58, 42) + 0.12 * d.ball(418, 338, 17, 13) + 0.14 * d.ball(322, 408, 11, 12)
    density -= 0.10 * blur(d.rod((420, 480, 22), (368, 580, 20), (362, 700, 17), (372, 880, 22)), 4)
    for i in range(6):
        y = 525 + 62 * i
        density += 0.13 * d.bone(np.maximum(d.rod((290, y, 25), (312, y + 4, 25)), d.rod((262, y + 4, 12), (205, y + 24, 8))))
    for x, width in ((458, 32), (492, 34), (527, 35), (557, 24), (582, 23), (606, 22), (630, 18)):
        y, lean, roots = 568 + (x - 458) / 8, -max(0, x - 560) / 190, 2 if width > 30 else 1
        density += 0.2 * (d.tooth(x, y, width, -80, lean, roots) + d.tooth(x - 5, y + 3, width, 76, lean, roots))
    return density


def detect(density):
    """What gets through to the detector, between 0 and 1."""
    light = 0.93 * np.exp(-2.6 * np.clip(blur(density, 0.9), 0, None))
    return np.clip(light + np.random.default_rng(1).normal(0, 0.003, light.shape) * np.sqrt(light), 0, 1)


def set_pixels(ds, picture, bits, photometric):
    ds.SamplesPerPixel, ds.PhotometricInterpretation = 1, photometric
    ds.Rows, ds.Columns = picture.shape
    ds.BitsAllocated, ds.BitsStored, ds.HighBit, ds.PixelRepresentation = 8 if bits == 8 else 16, bits, bits - 1, 0
    samples = np.rint(picture * (2**bits - 1)).astype("u1" if bits == 8 else "<u2")
    ds.add_new("PixelData", "OB" if bits == 8 else "OW", samples.tobytes())


def icon(density):
    step = -(-max(density.shape) // 128)
    rows, columns = density.shape[0] // step, density.shape[1] // step // 2 * 2
    small = density[: rows * step, : columns * step].reshape(rows, step, columns, step).mean(axis=(1, 3))
    item = Dataset()
    set_pixels(item, np.clip(small / np.percentile(small, 99.7), 0, 1), 8, "MONOCHROME2")
    return Sequence([item])


def new_image(study, number, date, density, spacing):
    ds = Dataset()
    ds.SpecificCharacterSet = "ISO_IR 100"
    ds.ImageType = ["ORIGINAL", "PRIMARY", ""]
    ds.StudyInstanceUID = f"{ROOT}.{study}"
    ds.SeriesInstanceUID, ds.SOPInstanceUID = f"{ROOT}.{study + 2 * number - 1}", f"{ROOT}.{study + 2 * number}"
    ds.StudyID, ds.SeriesNumber, ds.InstanceNumber = "1", number, 1
    ds.StudyDate = ds.SeriesDate = ds.AcquisitionDate = ds.ContentDate = date
    ds.StudyTime = ds.SeriesTime = ds.AcquisitionTime = ds.ContentTime = "101500"
    ds.AccessionNumber = ""
    ds.Manufacturer = "Synthetic"
    ds.InstitutionName = "Sample practice"
    ds.ReferringPhysicianName = "Müller^Jörg"
    ds.ImagerPixelSpacing = [spacing, spacing]
    ds.DetectorType = "DIRECT"
    ds.BurnedInAnnotation = "NO"
    ds.RescaleIntercept, ds.RescaleSlope, ds.RescaleType = "0", "1", "US"
    ds.LossyImageCompression = "00"
    ds.AcquisitionContextSequence = Sequence()
    ds.IconImageSequence = icon(density)
    return ds


def intra_oral():
    density = teeth()
    ds = new_image(1, 1, "20260105", density, "0.08")
    ds.SOPClassUID, ds.PresentationIntentType = "1.2.840.10008.5.1.4.1.1.1.3", "FOR PRESENTATION"
    ds.PatientName, ds.PatientID, ds.PatientBirthDate, ds.PatientSex = "Sample^Radiograph", "SAMPLE-1", "19800229", "O"
    ds.StudyDescription = "Bitewing, synthetic"
    ds.Modality, ds.PositionerType, ds.ImageLaterality, ds.PatientOrientation = "IO", "NONE", "R", ["A", "F"]
    ds.AnatomicRegionSequence = Sequence([code("T-54200", "Teeth, gums and supporting structures")])
    ds.PrimaryAnatomicStructureSequence = Sequence([code("T-54230", "Maxillary right first molar tooth")])
    ds.PixelIntensityRelationship, ds.PixelIntensityRelationshipSign = "LOG", -1
    ds.WindowCenter, ds.WindowWidth, ds.PresentationLUTShape = "2048", "4096", "IDENTITY"
    set_pixels(ds, density, BITS, "MONOCHROME2")
    return ds


def extra_oral(number, density, spacing, region, **values):
    ds = new_image(10, number, "20260212", density, spacing)
    ds.SOPClassUID, ds.PresentationIntentType = "1.2.840.10008.5.1.4.1.1.1.1.1", "FOR PROCESSING"
    ds.PatientName, ds.PatientID, ds.PatientBirthDate, ds.PatientSex = "Exemple^Zoé", "SAMPLE-2", "20040617", "F"
    ds.StudyDescription = "Orthodontic survey, synthetic"
    ds.ImageLaterality, ds.AnatomicRegionSequence = "B", Sequence([region])
    ds.PixelIntensityRelationship, ds.PixelIntensityRelationshipSign, ds.PresentationLUTShape = "LIN", 1, "INVERSE"
    for name, value in values.items():
        setattr(ds, name, value)
    set_pixels(ds, detect(density), BITS, "MONOCHROME1")
    return ds


def panoramic():
    return extra_oral(1, jaws(), "0.22", code("T-D1213", "Jaw region"), Modality="PX", PositionerType="PANORAMIC",
                      ManufacturerModelName="Pano V4", PatientOrientation=["L", "F"],
                      KVP="70", XRayTubeCurrent=10, ExposureTime=13900)


def cephalometric():
    return extra_oral(2, skull(), "0.3", code("T-11100", "Skull"), Modality="DX", PositionerType="CEPHALOSTAT",
                      ManufacturerModelName="Ceph V3", PatientOrientation=["A", "F"],
                      KVP="80", XRayTubeCurrent=10, ExposureTime=500)


def save(ds, path):
    meta = FileMetaDataset()
    meta.MediaStorageSOPClassUID, meta.MediaStorageSOPInstanceUID = ds.SOPClassUID, ds.SOPInstanceUID
    meta.TransferSyntaxUID = ExplicitVRLittleEndian
    meta.ImplementationClassUID = ROOT
    ds.file_meta, ds.is_little_endian, ds.is_implicit_VR = meta, True, False
    ds.save_as(path, write_like_original=False)


def main(folder):
    save(intra_oral(), os.path.join(folder, "radiograph.dcm"))
    save(panoramic(), os.path.join(folder, "panoramic.dcm"))
    save(cephalometric(), os.path.join(folder, "cephalometric.dcm"))
    with open(os.path.join(folder, "panoramic.dcm.ovl.xml"), "w", encoding="utf-8") as layer:
        layer.write(LAYER)


if __name__ == "__main__":
    main(sys.argv[1])
