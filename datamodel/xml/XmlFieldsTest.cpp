#include "datamodel/xml/XmlFields.h"

#include <gtest/gtest.h>

namespace BrelmontDental::DataModule::DataAdapterModule {
namespace {

using Field = XmlFieldName;

TEST(XmlFields, NamesBelongToTheirRow) {
    EXPECT_EQ(GetXmlFieldType(XmlElementType::Transfer, "GUID"), Field::TransferGuid);
    EXPECT_EQ(GetXmlFieldType(XmlElementType::FileRepository, "guid"), Field::FileRepositoryGuid);
    EXPECT_EQ(GetXmlFieldType(XmlElementType::Patient, "guid"), Field::Unknown);
    EXPECT_EQ(static_cast<int>(Field::CustomDataReferencedSeriesUID), 124);
    EXPECT_EQ(GetXmlFieldName(Field::CustomData3DScanObject), "3dscanobject");
    EXPECT_EQ(GetXmlFieldName(static_cast<Field>(125)), "unknown");
}

// Writes the value as a field and gives the field's element.
template <class T>
std::string Write(Field field, const T& value) {
    const VornexTiXmlDocument document("<row/>");
    WriteXmlValue(document.GetRoot(), field, value);
    return document.GetRoot().NextChild().ToStreamString();
}

template <class T>
T Read(const std::string& element) {
    T value;
    ReadXmlValue(VornexTiXmlDocument(element).GetRoot(), value);
    return value;
}

TEST(XmlFields, DatesAreCutIntoParts) {
    const DateTimeDataType moment("20110305143000.5+0100");
    EXPECT_EQ(Write(Field::StudyDate, moment),
              R"(<datetime key="date" year="2011" month="03" day="05" hour="14" minute="30" second="00" />)");
    EXPECT_EQ(Write(Field::PatientBirthDate, moment),
              R"(<date key="birthdate" year="2011" month="03" day="05" />)");
    EXPECT_EQ(Write(Field::PatientBirthDate, DateTimeDataType("1970")),
              R"(<date key="birthdate" year="1970" />)");
    EXPECT_EQ(Write(Field::StudyDate, DateTimeDataType()), "");
    EXPECT_EQ(Write(Field::StudyDate, DateTimeDataType(date_time(2011, 13, 40))), "");

    const struct {
        const char* element;
        const char* text;
    } cases[] = {
        {"<datetime year='2011' month='03' day='05' hour='14' minute='30' second='00'/>", "20110305143000"},
        {"<date year='2011' month='03' day='05' hour='14'/>", "20110305000000"},
        {"<time hour='14' minute='30' second='05'/>", "19000101143005"},
        {"<datetime year='2011' month='33'/>", ""},
        {"<string year='2011' month='03' day='05'/>", ""},
    };
    for (const auto& test : cases) {
        const auto value = Read<DateTimeDataType>(test.element);
        EXPECT_EQ(value.IsEmpty() ? "" : value.ToString(), test.text) << test.element;
    }
}

TEST(XmlFields, NamesAreReadIntoEverySpelling) {
    PersonNameDataType name;
    name.GetComponent(PersonNameComponent::FamilyName).SetText("Yamada");
    EXPECT_EQ(Write(Field::PatientName, name),
              R"(<name key="name" family="Yamada" given="" middle="" prefix="" suffix="" />)");
    name.GetRepresentation(1).Item(PersonNameComponent::GivenName).SetText("太郎");
    const std::string element = Write(Field::PatientName, name);
    EXPECT_EQ(element, R"(<name key="name" family="" given="太郎" middle="" prefix="" suffix="" />)");
    EXPECT_EQ(Read<PersonNameDataType>(element).ToDisplayString(), "^太郎=^太郎=^太郎");
}

TEST(XmlFields, BooleansKeepTheirForm) {
    const struct {
        const char* text;
        bool value;
        const char* written;
    } cases[] = {{"true", true, "true"}, {"YES", true, "yes"}, {"00", false, "00"}, {"", false, "false"}};
    for (const auto& test : cases) {
        const auto value = Read<BooleanDataType>("<boolean value='" + std::string(test.text) + "'/>");
        EXPECT_TRUE(value.HasValue(test.value)) << test.text;
        EXPECT_EQ(GetXmlValueText(value), test.written);
    }
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule
