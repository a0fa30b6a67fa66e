#include "datamodel/codes/CodedValue.h"

#include <gtest/gtest.h>

#include <set>

#include "datamodel/codes/AnatomicRegion.h"
#include "datamodel/codes/BodyPart.h"
#include "datamodel/codes/ConversionType.h"
#include "datamodel/codes/DentalTerms.h"
#include "datamodel/codes/FilterTerms.h"
#include "datamodel/codes/ImageType.h"
#include "datamodel/codes/Modality.h"
#include "datamodel/codes/PanoramicTerms.h"
#include "datamodel/codes/PatientTerms.h"
#include "datamodel/codes/PixelTerms.h"
#include "datamodel/codes/SopClass.h"
#include "datamodel/codes/TransferSyntax.h"
#include "datamodel/codes/XmlElementNames.h"
#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule {
namespace {

// Every term must come back as its own number, through its alias too, and a text that is no term must come
// back as it was read.
template <typename Scope>
void CheckList(const char* name, std::size_t count) {
    SCOPED_TRACE(name);
    EXPECT_EQ(Scope::Codes.terms.size(), count);
    std::set<std::string> seen{""};
    for (int value = 1; Scope::IsKnown(value); ++value) {
        const std::string code = Scope::ToCode(value, "raw");
        if (!seen.insert(code).second) continue;
        EXPECT_EQ(static_cast<int>(Scope::FromCode(code)), value) << code;
        const std::string alias(Scope::Codes.terms[value].alias);
        if (alias.empty()) continue;
        EXPECT_EQ(static_cast<int>(Scope::FromCode(alias)), value) << alias;
    }
    for (const std::string text : {"", "??", "no such term", "1.2.840.10008.1.2 "}) {
        const CodedStringDataType<typename Scope::Enum> value(text);
        EXPECT_EQ(static_cast<int>(value.GetValue()), 0);
        EXPECT_FALSE(value.IsEmpty());
        EXPECT_EQ(value.GetRawText(), text);
        const bool showsText = !std::is_same_v<Scope, PhotometricInterpretation>;
        EXPECT_EQ(value.ToString(), showsText ? text : "?\?");
    }
}

TEST(CodedValue, EveryListReadsItsTermsAndKeepsOthers) {
    CheckList<SOPClass>("SOPClass", 165);
    CheckList<TransferSyntax>("TransferSyntax", 30);
    CheckList<Modality>("Modality", 77);
    CheckList<BodyPart>("BodyPart", 112);
    CheckList<ImageType>("ImageType", 172);
    CheckList<AnatomicRegion>("AnatomicRegion", 207);
    CheckList<ConversionType>("ConversionType", 9);
    CheckList<Sex>("Sex", 4);
    CheckList<PresentationIntentType>("PresentationIntentType", 4);
    CheckList<ViewPosition>("ViewPosition", 9);
    CheckList<PatientPosition>("PatientPosition", 9);
    CheckList<PhotometricInterpretation>("PhotometricInterpretation", 14);
    CheckList<LossyCompressionMethod>("LossyCompressionMethod", 5);
    CheckList<VOILUTFunction>("VOILUTFunction", 3);
    CheckList<ModalityLUTType>("ModalityLUTType", 4);
    CheckList<PixelPresentation>("PixelPresentation", 4);
    CheckList<VolumetricProperties>("VolumetricProperties", 5);
    CheckList<VolumeBasedCalculationTechnique>("VolumeBasedCalculationTechnique", 9);
    CheckList<DetectorActiveShape>("DetectorActiveShape", 4);
    CheckList<PixelSpacingCalibrationType>("PixelSpacingCalibrationType", 3);
    CheckList<Laterality>("Laterality", 5);
    CheckList<DetectorType>("DetectorType", 5);
    CheckList<PositionerType>("PositionerType", 8);
    CheckList<CollimatorShape>("CollimatorShape", 4);
    CheckList<DentalArchType>("DentalArchType", 6);
    CheckList<DentalArchShape>("DentalArchShape", 4);
    CheckList<ImageLayerPosition>("ImageLayerPosition", 4);
    CheckList<PanoramicImageType>("PanoramicImageType", 14);
    CheckList<PanoramicAcquisitionMode>("PanoramicAcquisitionMode", 6);
    CheckList<PixelIntensityRelationship>("PixelIntensityRelationship", 3);
    CheckList<DISFilterClass>("DISFilterClass", 4);
    CheckList<TransferStatus>("TransferStatus", 8);
    CheckList<AlgorithmType>("AlgorithmType", 3);
}

TEST(CodedValue, DisplayText) {
    const std::pair<std::string, std::string> cases[] = {
        {SOPClass::ToDisplayString(2), "'1.2.840.10008.1.1' (Verification SOP Class)"},
        {SOPClass::ToDisplayString(200, "1.2.3"), "'1.2.3' (Unknown SOP Class)"},
        {Modality::ToDisplayString(Modality::IO), "'IO' (Intra_oral Radiography)"},
        {Modality::ToDisplayString(77, ""), "'' (Unknown Modality)"},
        {BodyPart::ToDisplayString(0, "XYZ"), "'XYZ' (Unknown Body Part)"},
        {ImageType::ToDisplayString(155), "'CARIES DETECT' (Caries Detection)"},
        {ImageType::ToDisplayString(ImageType::Empty, "raw"), "'' (Empty (but required) value)"},
        {ImageType::ToDisplayString(-1, "raw"), "'raw' (Unknown)"},
        {ViewPosition::ToDisplayString(ViewPosition::AP), "'AP' (Anterior//Posterior)"},
        {ModalityLUTType::ToDisplayString(9, "raw"), "'UN' (Unknown Identifier)"},
        {DetectorActiveShape::ToDisplayString(4, "raw"), "'Unknown' (Unknown)"},
        {PixelPresentation::ToDisplayString(7, "raw"), "'' ()"},
        {CollimatorShape::ToDisplayString(4, "raw"), "'' ()"},
        {CollimatorShape::ToDisplayString(0, ""), "'' (Unknown)"},
        {DentalArchType::ToDisplayString(6, "raw"), "'raw' ()"},
        {DISFilterClass::ToDisplayString(4, "raw"), "'raw' (Unknown filter class)"},
        {PhotometricInterpretation::ToDisplayString(14, "raw"), "'' (Unknown)"},
        {ConversionType::ToDisplayString(ConversionType::Workstation), "'WSD' (Workstation)"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST(CodedValue, TextValueKeepsItsStates) {
    CodedStringDataType<Sex::Enum> sex;
    EXPECT_TRUE(sex.IsEmpty());
    EXPECT_EQ(sex.ToString(), "O");

    sex.FromString("M ");
    EXPECT_EQ(sex.GetValue(), Sex::Unknown);
    EXPECT_EQ(sex.ToString(), "M ");
    sex.Clear();
    EXPECT_TRUE(sex.IsEmpty());
    EXPECT_EQ(sex.GetRawText(), "");
    EXPECT_EQ(sex.ToString(), "O");

    sex = Sex::Female;
    EXPECT_TRUE(sex.HasValue(Sex::Female));
    sex.Clear();
    EXPECT_EQ(sex.GetValue(), Sex::Other);

    const CodedStringDataType<TransferSyntax::Enum> syntax;
    EXPECT_EQ(syntax.ToString(), "1.2.840.10008.1.2");

    // Shown as unknown, but what the file said is still there for the writer.
    const CodedStringDataType<PhotometricInterpretation::Enum> photometric("MONOCHROME3");
    EXPECT_EQ(photometric.ToDisplayString(), "'?\?' (Unknown Photometric Interpretation)");
    EXPECT_EQ(photometric.GetRawText(), "MONOCHROME3");
}

template <typename Scope>
void CheckNumber(int read, int value, const std::string& display) {
    CodedNumberDataType<typename Scope::Enum> number(read);
    EXPECT_EQ(static_cast<int>(number.GetValue()), value);
    EXPECT_EQ(number.GetNumber(), read);
    EXPECT_EQ(number.ToDisplayString(), display);
    number.Clear();
    EXPECT_TRUE(number.IsEmpty());
    EXPECT_EQ(static_cast<int>(number.GetValue()), static_cast<int>(Scope::Default));
    EXPECT_EQ(number.GetNumber(), -1);
}

TEST(CodedValue, NumberValueKeepsNumbersThatItsListLacks) {
    CheckNumber<PregnancyStatus>(4, 4, "'0004' (Not Known)");
    CheckNumber<PregnancyStatus>(0, -1, "'0000' (Unknown)");
    CheckNumber<PixelRepresentation>(1, 1, "'0001' (2's Complement)");
    CheckNumber<PixelRepresentation>(255, -1, "'00ff' (Unknown)");
    CheckNumber<PlanarConfiguration>(0, 0, "'0' (Color by Pixel (interlaced))");
    CheckNumber<PlanarConfiguration>(5, -1, "'5' (Unknown)");
    CheckNumber<PixelIntensityRelationshipSign>(-1, -1, "'-1' (Reverse (higher value <-> less intensity))");
    CheckNumber<PixelIntensityRelationshipSign>(5, 0, "'5' (Unknown)");
    CheckNumber<VornexImageClassification>(0, 0, "'0' (Unclassified image)");
    CheckNumber<VornexImageClassification>(255, -1, "'255' (Unknown)");
}

TEST(CodedValue, ListsWithRulesOfTheirOwn) {
    EXPECT_EQ(AnatomicRegion::FromCode("T-D3000"), AnatomicRegion::IntraThoracic);
    EXPECT_EQ(AnatomicRegion::ToCodingScheme(118) + AnatomicRegion::ToCodingScheme(0), "SRT");
    EXPECT_EQ(AnatomicRegion::ToMeaning(207), "???");

    EXPECT_EQ(TransferStatus::FromCode("IN PROGRESS"), TransferStatus::InProgress);
    EXPECT_EQ(TransferStatus::GetPhase(TransferStatus::Suspended), 1);
    EXPECT_EQ(TransferStatus::GetPhase(TransferStatus::Canceled), 2);
    EXPECT_EQ(TransferStatus::GetPhase(8), 0);

    EXPECT_EQ(PhotometricInterpretation::GetSamplesPerPixel(PhotometricInterpretation::YBR_FULL_422), 2);
    EXPECT_EQ(PhotometricInterpretation::GetSamplesPerPixel(PhotometricInterpretation::CMYK), 0);

    EXPECT_FALSE(SOPClass::IsNonImageStorage(SOPClass::UnknownImageStorage));
    EXPECT_TRUE(SOPClass::IsNonImageStorage(SOPClass::StereometricRelationshipStorage));
    EXPECT_TRUE(SOPClass::IsNonImageStorage(200));
    EXPECT_EQ(SOPClass::FromModality(Modality::CR), SOPClass::ComputedRadiographyImageStorage);
    EXPECT_EQ(SOPClass::FromModality(Modality::DX), SOPClass::UnknownImageStorage);

    EXPECT_TRUE(TransferSyntax::IsCompressed(TransferSyntax::DeflatedExplicitVRLittleEndian));
    EXPECT_FALSE(TransferSyntax::IsCompressed(TransferSyntax::ExplicitVRBigEndian));
    EXPECT_FALSE(TransferSyntax::IsCompressed(30));

    EXPECT_EQ(GetXmlTypeName(XmlElementType::Vornex), "vornex");
    EXPECT_EQ(GetXmlTypeName(XmlElementType::Modification), "modification");
    EXPECT_EQ(GetXmlTypeName(static_cast<XmlElementType>(54)), "unknown");
}

TEST(CodedValue, UidsAreThoseOfTheStandardButForTheMakersOwn) {
    std::vector<std::string> uids;
    for (int i = 2; SOPClass::IsKnown(i); ++i) uids.push_back(SOPClass::ToUID(i));
    for (int i = 1; TransferSyntax::IsKnown(i); ++i) uids.push_back(TransferSyntax::ToUID(i));
    const std::string unknown = Testing::RunPython(
        "import sys\n"
        "from pydicom._uid_dict import UID_dictionary\n"
        "print(' '.join(u for u in sys.argv[1:] if u not in UID_dictionary))\n",
        uids);
    EXPECT_EQ(unknown, SOPClass::ToUID(SOPClass::VornexReportSOPClass) + " " +
                           TransferSyntax::ToUID(TransferSyntax::Tiff) + "\n");
}

}  // namespace
}  // namespace BrelmontDental::DataModule
