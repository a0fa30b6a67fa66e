#include "datamodel/dicomcodec/DicomStreamReader.h"

#include <gtest/gtest.h>

#include <cstring>

#include "datamodel/dicomcodec/DicomStreamWriter.h"
#include "testing/TestSupport.h"

namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule {
namespace {

using namespace std::string_literals;
using VR = ValueRepresentation;

class StringWriter : public Platform::SafeFileWriter {
  public:
    bool Write(const void* data, std::size_t size) override {
        bytes.append(static_cast<const char*>(data), size);
        return true;
    }
    bool Seek(std::uint64_t) override { return false; }
    std::uint64_t Tell() const override { return bytes.size(); }

    std::string bytes;
};

std::string Write(const DicomDataSet& dataSet, DicomEncoding encoding) {
    StringWriter writer;
    EXPECT_TRUE(WriteDicomDataSet(dataSet, encoding, writer));
    return writer.bytes;
}

DicomReadResult Read(const std::string& bytes, DicomDataSet& dataSet) {
    return ReadDicomDataSet(std::make_shared<MemoryDataStream>(bytes), dataSet);
}

std::string GetBytes(const DicomDataSet& dataSet, std::uint32_t tag) {
    const DicomDataSetElement* const element = dataSet.Find(tag);
    const std::string* const bytes = element ? element->GetBytes() : nullptr;
    return bytes ? *bytes : "(none)";
}

void Add(DicomDataSet& dataSet, std::uint32_t tag, VR vr, const std::string& bytes) {
    auto element = std::make_unique<DicomDataSetElement>(tag, vr);
    element->SetBytes(bytes);
    ASSERT_TRUE(dataSet.Insert(std::move(element)));
}

DicomDataSet& AddItem(DicomDataSet& dataSet, std::uint32_t tag) {
    DicomDataSetElement* sequence = dataSet.Find(tag);
    if (!sequence)
        sequence = &dataSet.Replace(
            std::make_unique<DicomDataSetElement>(tag, VR::SQ, DicomDataSetElement::Form::Sequence));
    return sequence->AddItem();
}

// A file with each kind of element, two levels deep.
void FillExample(DicomDataSet& root, const std::string& transferSyntax) {
    Add(root, Tag::TransferSyntaxUID, VR::UI, transferSyntax);
    Add(root, 0x00080016, VR::UI, "1.2.840.10008.5.1.4.1.1.7\0"s);
    Add(AddItem(root, 0x00081115), 0x0020000E, VR::UI, "1.23");
    Add(AddItem(AddItem(root, 0x00081115), 0x00081199), 0x00081155, VR::UI, "1.2.34");
    Add(AddItem(root, 0x00081115), 0x00020016, VR::AE, "ME");
    Add(root, 0x00280010, VR::US, "\x02\x00"s);
    Add(root, Tag::BitsAllocated, VR::US, "\x10\x00"s);
    Add(root, 0x00289503, VR::OF, "\x00\x00\x80\x3F"s);
    Add(root, Tag::PixelData, VR::OW, "\x01\x02\x03\x04");
}

constexpr const char* implicitSyntax = "1.2.840.10008.1.2";
constexpr const char* explicitSyntax = "1.2.840.10008.1.2.1";
constexpr const char* bigEndianSyntax = "1.2.840.10008.1.2.2";

TEST(DicomStream, ReadsBackWhatItWritesInEveryEncoding) {
    const std::pair<DicomEncoding, const char*> encodings[] = {
        {DicomEncoding::ImplicitLittleEndian, implicitSyntax},
        {DicomEncoding::ExplicitLittleEndian, explicitSyntax},
        {DicomEncoding::ExplicitBigEndian, bigEndianSyntax}};
    for (const auto& [encoding, syntax] : encodings) {
        SCOPED_TRACE(syntax);
        DicomDataSet source;
        FillExample(source, syntax);
        const std::string file = Write(source, encoding);
        EXPECT_EQ(file.size(), GetEncodedHeadSize(source) + GetEncodedSize(source, encoding));
        DicomDataSet result;
        const DicomReadResult read = Read(file, result);
        EXPECT_EQ(read.status, DicomReadResult::Complete);
        EXPECT_EQ(read.encoding, encoding);
        EXPECT_EQ(GetBytes(result, 0x00280010), "\x02\x00"s);
        EXPECT_EQ(GetBytes(result, 0x00289503), "\x00\x00\x80\x3F"s);
        EXPECT_EQ(GetBytes(result, Tag::PixelData), "\x01\x02\x03\x04");
        const DicomDataSetElement* const sequence = result.Find(0x00081115);
        ASSERT_TRUE(sequence && sequence->GetItemCount() == 3);
        EXPECT_EQ(GetBytes(*sequence->GetItem(2), 0x00020016), "ME");
        EXPECT_EQ(GetBytes(*sequence->GetItem(1)->Find(0x00081199)->GetItem(0), 0x00081155), "1.2.34");
        EXPECT_EQ(file.substr(sequence->GetItem(0)->GetItemOffset(), 2),
                  encoding == DicomEncoding::ExplicitBigEndian ? "\xFF\xFE" : "\xFE\xFF");
        EXPECT_EQ(Write(result, encoding), file);
    }
}

TEST(DicomStream, LaysElementsOutAsTheStandardSays) {
    const std::string head = std::string(128, '\0') + "DICM\x02\x00\x00\x00UL\x04\x00\x1C\x00\x00\x00"s +
                             "\x02\x00\x10\x00UI\x14\x00"s + explicitSyntax + "\0"s;
    const struct {
        const char* name;
        void (*fill)(DicomDataSet&);
        std::string body;
    } cases[] = {
        {"short form", [](DicomDataSet& d) { Add(d, 0x00100020, VR::LO, "ID"); },
         "\x10\x00\x20\x00LO\x02\x00ID"s},
        {"long form", [](DicomDataSet& d) { Add(d, 0x00420011, VR::OB, "%P"); },
         "\x42\x00\x11\x00OB\x00\x00\x02\x00\x00\x00%P"s},
        {"unknown", [](DicomDataSet& d) { Add(d, 0x00110011, VR::Unknown, "??"); },
         "\x11\x00\x11\x00UN\x00\x00\x02\x00\x00\x00??"s},
        {"US or SS", [](DicomDataSet& d) { Add(d, 0x00280106, VR::XS, "\xFF\xFF"); },
         "\x28\x00\x06\x01US\x02\x00\xFF\xFF"s},
        {"defined lengths", [](DicomDataSet& d) { Add(AddItem(d, 0x00081032), 0x00080100, VR::SH, "ABC "); },
         "\x08\x00\x32\x10SQ\x00\x00\x14\x00\x00\x00\xFE\xFF\x00\xE0\x0C\x00\x00\x00\x08\x00\x00\x01SH\x04\x00"s +
             "ABC "},
        {"odd lengths stay open",
         [](DicomDataSet& d) { Add(AddItem(d, 0x00081032), 0x00080100, VR::SH, "A"); },
         "\x08\x00\x32\x10SQ\x00\x00\xFF\xFF\xFF\xFF\xFE\xFF\x00\xE0\xFF\xFF\xFF\xFF\x08\x00\x00\x01SH\x01\x00"s +
             "A\xFE\xFF\x0D\xE0\x00\x00\x00\x00\xFE\xFF\xDD\xE0\x00\x00\x00\x00"s},
        {"group lengths go", [](DicomDataSet& d) { Add(d, 0x00100000, VR::UL, "1234"); }, ""},
    };
    for (const auto& [name, fill, body] : cases) {
        DicomDataSet dataSet;
        Add(dataSet, Tag::TransferSyntaxUID, VR::UI, explicitSyntax + "\0"s);
        fill(dataSet);
        EXPECT_EQ(Write(dataSet, DicomEncoding::ExplicitLittleEndian), head + body) << name;
    }

    // A value that the short form cannot hold
    DicomDataSet dataSet;
    Add(dataSet, 0x00104000, VR::LT, std::string(70000, 'x'));
    EXPECT_EQ(Write(dataSet, DicomEncoding::ExplicitLittleEndian).substr(4, 8),
              "UN\x00\x00\x70\x11\x01\x00"s);
}

TEST(DicomStream, TakesFilesAsTheirMakersWriteThem) {
    const std::string padding(128, ' ');
    const std::string end = "\x10\x00\x20\x00LO\x02\x00ID"s;
    const std::string filler =
        "\x08\x00\x08\x00"
        "CS\x80\x00"s +
        padding;
    const struct {
        const char* name;
        std::string bytes;
        std::uint32_t tag;
        std::string value;
    } cases[] = {
        {"explicit without preamble", filler + end, 0x00100020, "ID"},
        {"implicit without preamble",
         "\x08\x00\x08\x00\x80\x00\x00\x00"s + padding + "\x10\x00\x20\x00\x02\x00\x00\x00ID"s, 0x00100020,
         "ID"},
        {"big endian without preamble",
         "\x00\x08\x00\x08"
         "CS\x00\x80"s +
             padding + "\x00\x28\x00\x10US\x00\x02\x02\x00"s,
         0x00280010, "\x00\x02"s},
        {"a representation younger than the table",
         filler + "\x08\x00\x19\x01UC\x00\x00\x02\x00\x00\x00xy"s + end, 0x00100020, "ID"},
        {"one that nobody knows yet", filler + "\x08\x00\x19\x01ZZ\x00\x00\x02\x00\x00\x00xy"s + end,
         0x00100020, "ID"},
        {"two question marks", filler + "\x08\x00\x19\x01??\x02\x00xy"s + end, 0x00100020, "ID"},
        {"a value that is no whole number", filler + "\x08\x00\x19\x01UL\x02\x00xy"s + end, 0x00100020, "ID"},
        {"the second of two equal tags", filler + end + "\x10\x00\x20\x00LO\x02\x00NO"s, 0x00100020, "ID"},
        {"elements in any order",
         filler + end +
             "\x08\x00\x05\x00"
             "CS\x02\x00xy"s,
         0x00080005, "xy"},
        {"filled up with zeros", filler + end + std::string(100001, '\0'), 0x00100020, "ID"},
        {"a meta group without representations",
         std::string(128, '\0') + "DICM\x02\x00\x10\x00\x14\x00\x00\x00"s + explicitSyntax + "\0"s + end,
         0x00100020, "ID"},
        {"pixels that nobody closed",
         filler + end + "\xE0\x7F\x10\x00OB\x00\x00\xFF\xFF\xFF\xFF\xFE\xFF\x00\xE0\x00\x00\x00\x00"s,
         0x00100020, "ID"},
        {"an open item of unknown representation in an explicit file",
         filler + "\x11\x00\x01\x10UN\x00\x00\xFF\xFF\xFF\xFF\xFE\xFF\x00\xE0\xFF\xFF\xFF\xFF"s +
             "\x10\x00\x20\x00\x02\x00\x00\x00NO\xFE\xFF\x0D\xE0\x00\x00\x00\x00\xFE\xFF\xDD\xE0\x00\x00\x00\x00"s +
             end,
         0x00100020, "ID"},
    };
    for (const auto& [name, bytes, tag, value] : cases) {
        DicomDataSet dataSet;
        EXPECT_EQ(Read(bytes, dataSet).status, DicomReadResult::Complete) << name;
        EXPECT_EQ(GetBytes(dataSet, tag), value) << name;
    }

    // What was not understood goes back as it came.
    DicomDataSet dataSet;
    const std::string strange = filler +
                                "\x08\x00\x19\x01OV\x00\x00\x08\x00\x00\x00"
                                "12345678"s;
    Read(strange, dataSet);
    EXPECT_EQ(Write(dataSet, DicomEncoding::ExplicitLittleEndian), strange);
}

TEST(DicomStream, KnowsWhenACopyWouldNotBeTheSame) {
    const std::string uid =
        "\x20\x00\x0D\x00UI\x04\x00"
        "1.23"s;
    const std::string sequence = "\x18\x00\x11\x11SQ\x00\x00\x14\x00\x00\x00\xFE\xFF\x00\xE0"s;
    const struct {
        const char* name;
        std::string bytes;
        bool everything;
    } cases[] = {
        {"the item ends with its sequence", sequence + "\x0C\x00\x00\x00"s + uid + uid, true},
        {"the item is longer",
         sequence + "\x18\x00\x00\x00"s + uid +
             "\x20\x00\x0E\x00UI\x04\x00"
             "1.24"s,
         false},
        {"an element twice", uid + uid, true},
        {"two values for one tag", uid + uid.substr(0, 11) + "4", false},
    };
    for (const auto& [name, bytes, everything] : cases) {
        DicomDataSet dataSet;
        const DicomReadResult read = Read(
            "\x08\x00\x08\x00"
            "CS\x80\x00"s +
                std::string(128, ' ') + bytes,
            dataSet);
        EXPECT_EQ(read.status, DicomReadResult::Complete) << name;
        EXPECT_EQ(read.everything, everything) << name;
    }
}

TEST(DicomStream, KeepsAnUnknownSequenceASequence) {
    DicomDataSet source;
    Add(AddItem(source, 0x00111001), 0x00100020, VR::LO, "ID");
    Add(source, 0x00080008, VR::CS, std::string(128, ' '));
    DicomDataSet result;
    Read(Write(source, DicomEncoding::ImplicitLittleEndian), result);
    ASSERT_TRUE(result.Find(0x00111001) && result.Find(0x00111001)->IsSequence());
    EXPECT_EQ(GetBytes(*result.Find(0x00111001)->GetItem(0), 0x00100020), "ID");
}

TEST(DicomStream, EndsAtOnceWhateverAFileClaims) {
    DicomDataSet source;
    FillExample(source, explicitSyntax);
    const std::string file = Write(source, DicomEncoding::ExplicitLittleEndian);
    for (std::size_t size = 0; size < file.size(); ++size) {
        DicomDataSet dataSet;
        const bool complete = Read(file.substr(0, size), dataSet).status == DicomReadResult::Complete;
        EXPECT_FALSE(complete && dataSet.Find(Tag::PixelData)) << size;
    }
    for (std::size_t place = 132; place + 4 <= file.size(); ++place) {
        for (const std::uint32_t length : {0xFFFFFFF0u, 0xFFFFFFF8u, 0xFFFFFFFEu, 0xFFFFFFFFu, 0x80000000u}) {
            std::string forged = file;
            std::memcpy(&forged[place], &length, sizeof length);
            DicomDataSet dataSet;
            Read(forged, dataSet);
            for (const auto& element : dataSet.GetElements()) element->GetBytes();
        }
    }

    std::string nested = file;
    for (int i = 0; i < 100000; ++i)
        nested += "\x08\x00\x15\x11SQ\x00\x00\xFF\xFF\xFF\xFF\xFE\xFF\x00\xE0\xFF\xFF\xFF\xFF"s;
    DicomDataSet dataSet;
    EXPECT_EQ(Read(nested, dataSet).status, DicomReadResult::Broken);

    // Half a million elements in the order that sorting them one by one likes least
    std::string descending = file.substr(0, GetEncodedHeadSize(source));
    for (std::uint32_t tag = 0x7FE00000; descending.size() < 4000000; tag -= 0x101) {
        const char element[] = {static_cast<char>(tag >> 16),
                                static_cast<char>(tag >> 24),
                                static_cast<char>(tag),
                                static_cast<char>(tag >> 8),
                                'U',
                                'S',
                                0,
                                0};
        descending.append(element, sizeof element);
    }
    EXPECT_EQ(Read(descending, dataSet).status, DicomReadResult::Complete);
}

TEST(DicomStream, LeavesLongValuesInTheFile) {
    const Testing::TempFolder folder;
    DicomDataSet source;
    FillExample(source, bigEndianSyntax);
    std::string words;
    for (int i = 0; i < 5000; ++i) words += {static_cast<char>(i), static_cast<char>(i >> 8)};
    source.Find(Tag::PixelData)->SetBytes(words);
    ASSERT_TRUE(SaveDicomFile(folder.File("a.dcm"), source, DicomEncoding::ExplicitBigEndian));

    DicomDataSet result;
    ASSERT_EQ(ReadDicomDataSet(FileInputDataStream::Open(folder.File("a.dcm")), result).status,
              DicomReadResult::Complete);
    const DicomDataSetElement& pixels = *result.Find(Tag::PixelData);
    EXPECT_TRUE(pixels.IsStored());
    char bytes[3];
    EXPECT_EQ(pixels.ReadBytes(2001, bytes, sizeof bytes), sizeof bytes);
    EXPECT_EQ(std::string(bytes, 3), words.substr(2001, 3));

    // The file may be replaced by what was read from it.
    ASSERT_TRUE(SaveDicomFile(folder.File("a.dcm"), result, DicomEncoding::ExplicitLittleEndian));
    EXPECT_TRUE(pixels.IsStored());
    EXPECT_EQ(*pixels.GetBytes(), words);
}

}  // namespace
}  // namespace BrelmontDental::DataModule::DataAdapterModule::DicomCodecModule
