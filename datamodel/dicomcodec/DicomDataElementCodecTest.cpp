#include "datamodel/dicomcodec/DicomDataElementCodec.h"

#include <gtest/gtest.h>

#include "datamodel/codes/ImageType.h"
#include "datamodel/codes/PatientTerms.h"
#include "datamodel/dicomcodec/ElementAccess.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using namespace std::string_literals;
using VR = ValueRepresentation;
using IntList = MultiCodedStringDataType<NumberDataType<int>, unsigned int>;
using DoubleList = MultiCodedStringDataType<NumberDataType<double>, unsigned int>;

template <typename T>
T Decode(VR vr, const std::string& bytes) {
    const MultiCharSetDataType charSets(CharSet::IsoIr100);
    T value;
    DicomDataElementCodec(vr, charSets).Decode(bytes, value);
    return value;
}

template <typename T>
std::string Encode(VR vr, const T& value) {
    const MultiCharSetDataType charSets(CharSet::IsoIr100);
    std::string bytes;
    return DicomDataElementCodec(vr, charSets).Encode(value, bytes) ? bytes : "(does not fit)";
}

TEST(DicomDataElementCodec, ReadsAndWritesNumbersInEveryRepresentation) {
    const struct {
        VR vr;
        std::string bytes;
        double number;
    } cases[] = {
        {VR::US, "\xFE\xFF"s, 65534},
        {VR::SS, "\xFE\xFF"s, -2},
        {VR::UL, "\xFE\xFF\xFF\xFF"s, 4294967294.0},
        {VR::SL, "\xFE\xFF\xFF\xFF"s, -2},
        {VR::FL, "\x00\x00\x00\x3F"s, 0.5},
        {VR::FD, "\x00\x00\x00\x00\x00\x00\xE0\x3F"s, 0.5},
        {VR::DS, "0.5 ", 0.5},
        {VR::IS, "-12 ", -12},
        {VR::AT, "\x28\x00\x10\x00"s, 0x00280010},
    };
    for (const auto& [vr, bytes, number] : cases) {
        SCOPED_TRACE(ValueRepresentationTable::GetText(vr));
        const auto value = Decode<NumberDataType<double>>(vr, bytes);
        EXPECT_FALSE(value.IsEmpty());
        EXPECT_EQ(value.GetValue(), number);
        EXPECT_EQ(Encode(vr, value), bytes);
        EXPECT_TRUE(Decode<NumberDataType<double>>(vr, "").IsEmpty());
    }
    EXPECT_EQ(Encode(VR::US, NumberDataType<int>(70000)), "\xFF\xFF");
    EXPECT_EQ(Encode(VR::IS, NumberDataType<double>(-2.9)), "-2");
    EXPECT_TRUE(Decode<NumberDataType<int>>(VR::UL, "\x01\x00"s).IsEmpty());
}

TEST(DicomDataElementCodec, ReadsAndWritesSeveralValues) {
    const auto words = Decode<IntList>(VR::SS, "\xFE\xFF\x02\x00"s);
    EXPECT_EQ(words.GetAt(0).GetValue(), -2);
    EXPECT_EQ(Encode(VR::SS, words), "\xFE\xFF\x02\x00"s);
    EXPECT_EQ(Encode(VR::SL, words), "\xFE\xFF\xFF\xFF\x02\x00\x00\x00"s);
    EXPECT_EQ(Encode(VR::IS, words), "-2\\2");
    EXPECT_EQ(Decode<DoubleList>(VR::DS, "0.5\\\\2").GetAt(2).GetValue(), 2);
    EXPECT_EQ(Encode(VR::FD, Decode<DoubleList>(VR::DS, "0.5")), "\x00\x00\x00\x00\x00\x00\xE0\x3F"s);

    const auto names = Decode<PersonNames>(VR::PN, "M\xFCller^J\xF6rg\\\\Doe");
    EXPECT_EQ(names.GetAt(0).ToDisplayString(), "Müller^Jörg");
    EXPECT_EQ(names.GetAt(2).ToDisplayString(), "Doe");
    EXPECT_EQ(Encode(VR::PN, names), "M\xFCller^J\xF6rg\\\\Doe");

    using ImageTypes =
        MultiCodedStringDataType<CodedStringDataType<ImageType::Enum>, ImageTypeCharacteristics::Enum>;
    EXPECT_TRUE(Decode<ImageTypes>(VR::CS, "DERIVED ").IsEmpty());
    EXPECT_EQ(Encode(VR::CS, Decode<ImageTypes>(VR::CS, "ORIGINAL\\PRIMARY\\WHATEVER ")),
              "ORIGINAL\\PRIMARY\\WHATEVER ");
    EXPECT_EQ(Encode(VR::SS, Decode<ImageZones>(VR::SS, "\x01\x00\x02\x00\x03\x00\x04\x00"s)),
              "\x01\x00\x02\x00\x03\x00\x04\x00"s);
}

TEST(DicomDataElementCodec, ReadsAndWritesTexts) {
    EXPECT_EQ(Decode<WStringDataType>(VR::LO,
                                      " Gr\xF6\xDF"
                                      "e ")
                  .GetText(),
              "Größe");
    EXPECT_EQ(Decode<WStringDataType>(VR::LT, "  indented  ").GetText(), "  indented");
    EXPECT_TRUE(Decode<WStringDataType>(VR::LO, "  ").IsEmpty());
    EXPECT_EQ(Encode(VR::LO, WStringDataType("Größe")),
              "Gr\xF6\xDF"
              "e ");
    EXPECT_EQ(Encode(VR::LO, WStringDataType("Διονυσιος")), "(does not fit)");
    EXPECT_EQ(Encode(VR::UI, StringDataType(std::string("1.2.3"))), "1.2.3\0"s);
    EXPECT_EQ(Decode<UIDDataType>(VR::UI, "1.2.3 ").GetValue(), "1.2.3");

    // A term that no list has comes back as it was.
    const auto sex = Decode<CodedStringDataType<Sex::Enum>>(VR::CS, "X ");
    EXPECT_EQ(sex.GetValue(), Sex::Unknown);
    EXPECT_EQ(Encode(VR::CS, sex), "X ");

    const auto time = Decode<DateTimeDataType>(VR::TM, "101530.125");
    EXPECT_EQ(Encode(VR::TM, time), "101530.125000 ");
    EXPECT_EQ(Encode(VR::DA, Decode<DateTimeDataType>(VR::DA, "20240229")), "20240229");
}

TEST(ElementAccess, TellsWhatWasInTheFile) {
    DicomDataSet dataSet;
    const MultiCharSetDataType charSets;
    NumberDataType<int> number(5);
    EXPECT_FALSE(ReadValue(dataSet, AttributeId::InstanceNumber, number));
    EXPECT_TRUE(number.IsEmpty() && !number.IsModified());

    // Present without a value: the member says so, and writes it so.
    dataSet.Insert(
        std::make_unique<DicomDataSetElement>(GetAttributeTag(AttributeId::InstanceNumber), VR::IS));
    EXPECT_TRUE(ReadValue(dataSet, AttributeId::InstanceNumber, number));
    EXPECT_TRUE(number.IsEmpty() && number.IsModified());
    DicomDataSet written;
    EXPECT_TRUE(WriteValue(written, AttributeId::InstanceNumber, number, charSets));
    EXPECT_TRUE(written.FindAttribute(AttributeId::InstanceNumber));
    EXPECT_TRUE(WriteValue(written, AttributeId::SeriesNumber, NumberDataType<int>(), charSets));
    EXPECT_FALSE(written.FindAttribute(AttributeId::SeriesNumber));
}

TEST(ElementAccess, LeavesBytesThatSayTheSame) {
    DicomDataSet dataSet;
    const MultiCharSetDataType charSets;
    const auto put = [&dataSet](int id, VR vr, const std::string& bytes) {
        dataSet.Replace(std::make_unique<DicomDataSetElement>(GetAttributeTag(id), vr)).SetBytes(bytes);
    };
    const auto get = [&dataSet](int id) { return *dataSet.FindAttribute(id)->GetBytes(); };
    put(AttributeId::StudyTime, VR::TM, "1015");
    put(AttributeId::PatientsWeight, VR::DS, "61.123456789");
    put(AttributeId::PixelPaddingValue, VR::US, "\x05\x00"s);

    DateTimeDataType time;
    ReadValue(dataSet, AttributeId::StudyTime, time);
    WriteValue(dataSet, AttributeId::StudyTime, time, charSets);
    EXPECT_EQ(get(AttributeId::StudyTime), "1015");
    NumberDataType<double> weight;
    ReadValue(dataSet, AttributeId::PatientsWeight, weight);
    WriteValue(dataSet, AttributeId::PatientsWeight, weight, charSets);
    EXPECT_EQ(get(AttributeId::PatientsWeight), "61.123456789");
    WriteValue(dataSet, AttributeId::PatientsWeight, NumberDataType<double>(61.5), charSets);
    EXPECT_EQ(get(AttributeId::PatientsWeight), "61.5");

    // A number that the representation of the file cannot hold changes the representation.
    WriteValue(dataSet, AttributeId::PixelPaddingValue, NumberDataType<int>(-2000), charSets);
    EXPECT_EQ(dataSet.FindAttribute(AttributeId::PixelPaddingValue)->GetVr(), VR::SS);
    EXPECT_EQ(get(AttributeId::PixelPaddingValue), "\x30\xF8");
}

TEST(ElementAccess, AnEmptyDateBringsNoTimeIntoAFile) {
    DicomDataSet dataSet;
    dataSet.Insert(std::make_unique<DicomDataSetElement>(GetAttributeTag(AttributeId::StudyDate), VR::DA));
    const MultiCharSetDataType charSets;
    DateTimeDataType date;
    for (const auto direction : {ElementMapper::Direction::Read, ElementMapper::Direction::Update})
        ElementMapper(direction, dataSet, charSets)
            .DateAndTime(AttributeId::StudyDate, AttributeId::StudyTime, date);
    EXPECT_FALSE(dataSet.FindAttribute(AttributeId::StudyTime));
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
