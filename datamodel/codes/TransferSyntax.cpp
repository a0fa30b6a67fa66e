#include "datamodel/codes/TransferSyntax.h"

namespace BrelmontDental::DataModule {
namespace {

constexpr int compressed = 1;
constexpr int retired = 2;  // by the standard

// clang-format off
constexpr CodeTerm terms[] = {
    {"", "Unknown Transfer Syntax", retired},
    {"1.2.840.10008.1.2", "Implicit VR Little Endian: Default Transfer Syntax for DICOM"},
    {"1.2.840.10008.1.2.1", "Explicit VR Little Endian"},
    {"1.2.840.10008.1.2.1.99", "Deflated Explicit VR Little Endian", compressed},
    {"1.2.840.10008.1.2.2", "Explicit VR Big Endian"},
    {"1.2.840.10008.1.2.4.50", "JPEG Baseline (Process 1): Default Transfer Syntax for Lossy JPEG 8 Bit Image Compression", compressed},
    {"1.2.840.10008.1.2.4.51", "JPEG Extended (Process 2 & 4): Default Transfer Syntax for Lossy JPEG 12 Bit Image Compression (Process 4 only)", compressed},
    {"1.2.840.10008.1.2.4.52", "JPEG Extended (Process 3 & 5) (Retired)", compressed | retired},
    {"1.2.840.10008.1.2.4.53", "JPEG Spectral Selection, Non-Hierarchical (Process 6 & 8) (Retired)", compressed | retired},
    {"1.2.840.10008.1.2.4.54", "JPEG Spectral Selection, Non-Hierarchical (Process 7 & 9) (Retired)", compressed | retired},
    {"1.2.840.10008.1.2.4.55", "JPEG Full Progression, Non-Hierarchical (Process 10 & 12) (Retired)", compressed | retired},
    {"1.2.840.10008.1.2.4.56", "JPEG Full Progression, Non-Hierarchical (Process 11 & 13) (Retired)", compressed | retired},
    {"1.2.840.10008.1.2.4.57", "JPEG Lossless, Non-Hierarchical (Process 14)", compressed},
    {"1.2.840.10008.1.2.4.58", "JPEG Lossless, Non-Hierarchical (Process 15) (Retired)", compressed | retired},
    {"1.2.840.10008.1.2.4.59", "JPEG Extended, Hierarchical (Process 16 & 18) (Retired)", compressed | retired},
    {"1.2.840.10008.1.2.4.60", "JPEG Extended, Hierarchical (Process 17 & 19) (Retired)", compressed | retired},
    {"1.2.840.10008.1.2.4.61", "JPEG Spectral Selection, Hierarchical (Process 20 & 22) (Retired)", compressed | retired},
    {"1.2.840.10008.1.2.4.62", "JPEG Spectral Selection, Hierarchical (Process 21 & 23) (Retired)", compressed | retired},
    {"1.2.840.10008.1.2.4.63", "JPEG Full Progression, Hierarchical (Process 24 & 26) (Retired)", compressed | retired},
    {"1.2.840.10008.1.2.4.64", "JPEG Full Progression, Hierarchical (Process 25 & 27) (Retired)", compressed | retired},
    {"1.2.840.10008.1.2.4.65", "JPEG Lossless, Hierarchical (Process 28) (Retired)", compressed | retired},
    {"1.2.840.10008.1.2.4.66", "JPEG Lossless, Hierarchical (Process 29) (Retired)", compressed | retired},
    {"1.2.840.10008.1.2.4.70", "JPEG Lossless, Non-Hierarchical, First-Order Prediction (Process 14[Selection Value 1]): Default Transfer Syntax for Lossless JPEG Image Compression", compressed},
    {"1.2.840.10008.1.2.4.80", "JPEG-LS Lossless Image Compression", compressed},
    {"1.2.840.10008.1.2.4.81", "JPEG-LS Lossy (Near-Lossless) Image Compression", compressed},
    {"1.2.840.10008.1.2.4.90", "JPEG 2000 Image Compression (Lossless Only)", compressed},
    {"1.2.840.10008.1.2.4.91", "JPEG 2000 Image Compression", compressed},
    {"1.2.840.10008.1.2.4.100", "MPEG2 Main Profile @ Main Level", compressed},
    {"1.2.840.10008.1.2.5", "RLE Lossless", compressed},
    {"2.999.3.41.6.100.1", "Tiff", compressed | retired},
};
// clang-format on
static_assert(std::size(terms) == 30);

constexpr auto order = OrderByCode(terms);

}  // namespace

constinit const CodeList TransferSyntax::Codes{terms, terms[0].description, {}, order};

bool TransferSyntax::IsCompressed(int value) { return (GetEntryOrUnknown(value).detail & compressed) != 0; }

}  // namespace BrelmontDental::DataModule
