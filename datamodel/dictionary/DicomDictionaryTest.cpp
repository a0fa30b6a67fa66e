#include "datamodel/dictionary/DicomDictionary.h"

#include <gtest/gtest.h>

#include <sstream>

#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

TEST(DicomDictionary, FindsAttributesByIdAndTag) {
    for (int id = 1; id < AttributeId::Count; ++id) {
        const DicomAttribute& attribute = DicomDictionary::GetAttribute(id);
        ASSERT_EQ(attribute.id, id);
        ASSERT_EQ(&DicomDictionary::GetAttributeByTag(GetAttributeTag(id)), &attribute);
    }
    EXPECT_EQ(AttributeId::Count, 2189);
    const DicomAttribute& name = DicomDictionary::GetAttributeByTag(0x00100010);
    EXPECT_EQ(name.id, AttributeId::PatientsName);
    EXPECT_EQ(name.name, "Patient's Name");
    EXPECT_EQ(name.vr, ValueRepresentation::PN);
    EXPECT_EQ(GetAttributeIdentifier(AttributeId::PixelData), "PixelData");
}

TEST(DicomDictionary, GivesThePlaceholderForTheRest) {
    const DicomAttribute& unknown = DicomDictionary::GetAttribute(0);
    EXPECT_EQ(unknown.GetTag(), 0xFFFFFFFFu);
    EXPECT_EQ(unknown.name, DicomAttribute().name);
    for (const int id : {-1, int{AttributeId::Count}}) {
        EXPECT_EQ(&DicomDictionary::GetAttribute(id), &unknown);
        EXPECT_EQ(GetAttributeIdentifier(id), "Unknown");
    }
    for (const std::uint32_t tag : {0xFFFFFFFFu, 0x00110010u, 0x00090010u, 0x00091001u})
        EXPECT_EQ(&DicomDictionary::GetAttributeByTag(tag), &unknown);
}

// The ids are those of retired attributes that the dictionary keeps as UN, of four that the standard has
// changed since, and of the three item tags. Behind them stands how many attributes were compared.
TEST(DicomDictionary, AgreesWithPydicom) {
    std::ostringstream rows;
    for (int id = 1; id < AttributeId::Count; ++id)
        rows << id << ' ' << GetAttributeTag(id) << ' '
             << ValueRepresentationTable::GetText(DicomDictionary::GetAttribute(id).vr) << '\n';
    const Testing::TempFolder folder;
    Testing::WriteBytes(folder.File("rows"), rows.str());
    const std::string different = Testing::RunPython(
        "import sys\n"
        "from pydicom.datadict import dictionary_VR\n"
        "several = {'XS': {'US', 'SS'}, 'OX': {'OB', 'OW'}, 'SW': {'US', 'SS', 'OW'}}\n"
        "known = 0\n"
        "for row in open(sys.argv[1]):\n"
        "    id, tag, vr = row.split()\n"
        "    try:\n"
        "        expected = set(dictionary_VR(int(tag)).split(' or '))\n"
        "    except KeyError:\n"
        "        continue\n"
        "    known += 1\n"
        "    if vr not in expected and not expected <= several.get(vr, set()):\n"
        "        print(id, end=' ')\n"
        "print(known)\n",
        {folder.File("rows")});
    EXPECT_EQ(different,
              "478 490 491 767 800 802 804 808 809 815 818 828 829 830 831 832 833 834 836 837 899 912 913 "
              "915 932 933 952 2123 2124 2125 2079\n");
}

TEST(ValueRepresentationTable, ReadsItsTextsAndFallsBackToUnknown) {
    using Table = ValueRepresentationTable;
    for (int code = 1; code <= static_cast<int>(ValueRepresentation::SW); ++code) {
        const auto vr = static_cast<ValueRepresentation>(code);
        EXPECT_EQ(Table::FromText(Table::GetText(vr)), vr);
    }
    for (const char* text : {"", "?\?", "U", "ULL", "ul", "ZZ", "\xFF\x01"})
        EXPECT_EQ(Table::FromText(text), ValueRepresentation::Unknown);
    for (const int code : {-1, 31}) EXPECT_EQ(Table::GetText(static_cast<ValueRepresentation>(code)), "?\?");

    // Numbers written as text are both.
    EXPECT_TRUE(Table::IsText(ValueRepresentation::DS) && Table::IsNumeric(ValueRepresentation::DS));
    EXPECT_FALSE(Table::IsPadded(ValueRepresentation::DA));
    EXPECT_EQ(Table::GetPadByte(ValueRepresentation::UI), '\0');
    EXPECT_EQ(Table::GetPadByte(ValueRepresentation::LO), ' ');
}

TEST(ValueMultiplicityTable, ReadsItsTextsAndFallsBackToOne) {
    using Table = ValueMultiplicityTable;
    for (int code = 0; code <= static_cast<int>(ValueMultiplicity::_16); ++code) {
        const auto vm = static_cast<ValueMultiplicity>(code);
        EXPECT_EQ(Table::FromText(Table::GetText(vm)), vm);
        EXPECT_EQ(Table::IsMultiValued(vm), vm != ValueMultiplicity::_1);
    }
    EXPECT_FALSE(Table::IsMultiValued(static_cast<ValueMultiplicity>(18)));
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
