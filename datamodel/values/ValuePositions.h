#pragma once

// Names for the positions of values in attributes that have several. They are indexes of the lists of
// MultiDataType.h.

namespace BrelmontDental::DataModule {

// Pixel Spacing, Imager Pixel Spacing, Pixel Aspect Ratio: from row to row, then from column to column.
struct PixelAxes {
    enum Enum : int { Row = 0, Column = 1 };
};

// Patient Orientation: where the rows lead, then where the columns lead.
struct DirectionAxes {
    enum Enum : int { Row = 0, Column = 1 };
};

// Image Position (Patient)
struct PositionCoordinates {
    enum Enum : int { X = 0, Y = 1, Z = 2 };
};

// Image Orientation (Patient)
struct DirectionCosines {
    enum Enum : int { RowX = 0, RowY = 1, RowZ = 2, ColumnX = 3, ColumnY = 4, ColumnZ = 5 };
};

// Image Type and Frame Type; all positions from the last one on are specific to the implementation.
struct ImageTypeCharacteristics {
    enum Enum : int {
        PixelData = 0,
        PatientExamination = 1,
        ModalitySpecific = 2,
        ImplementationSpecific = 3
    };
};

struct PaletteColor {
    enum Enum : int { Red = 0, Green = 1, Blue = 2 };
};

// Six numbers of the acquisition software, kept as they are.
struct QvtTrevokInformation {
    enum Enum : int { First = 0, Last = 5 };
};

}  // namespace BrelmontDental::DataModule
