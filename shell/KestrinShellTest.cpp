// The object, as a host meets it through the exports of the library.

#include <gmock/gmock.h>
#include <sys/stat.h>

#include <filesystem>

#include "datamodel/values/CharConverter.h"
#include "shell/TestFiles.h"
#include "shell/host/Extension.h"

using namespace Kestrin;
using namespace Testing;
using namespace testing;
namespace fs = std::filesystem;

namespace {

class KestrinShell : public Test {
  protected:
    void SetUp() override { ASSERT_TRUE(extension.Open(ProgramPath(""))); }
    void TearDown() override { EXPECT_EQ(extension.CanUnloadNow(), S_OK); }

    // Any DICOM file, without the wait for Python.
    std::string Copy(const std::string& name) {
        fs::copy_file(SampleFolder() + "/test_files/MR_small.dcm", folder.File(name));
        return folder.File(name);
    }

    BitmapHandle GetThumbnail(const std::string& path, ThumbnailSize size) {
        const auto extractor = extension.Load(path).As<IExtractImage>();
        BitmapHandle bitmap;
        EXPECT_EQ(extractor->GetLocation(size, IEIFLAG_ASYNC), E_PENDING);
        EXPECT_EQ(extractor->Extract(bitmap), S_OK);
        return bitmap;
    }

    TempFolder folder;
    Extension extension;
};

TEST_F(KestrinShell, ObjectsPagesAndLocksKeepTheLibraryInUse) {
    Platform::DynamicLibrary library;
    decltype(DllGetClassObject)* getClassObject = nullptr;
    ASSERT_TRUE(library.Open(ProgramPath("libKestrinShell.so")));
    ASSERT_TRUE(library.Bind(getClassObject, "DllGetClassObject"));
    void* object = &library;
    EXPECT_EQ(getClassObject({1, 2}, IClassFactory::iid, &object), CLASS_E_CLASSNOTAVAILABLE);
    EXPECT_EQ(object, nullptr);
    const auto getFactory = [&] {
        return ComPtr<IClassFactory>::From([&](const Guid& interface, void** out) {
            return getClassObject(CLSID_KestrinShell, interface, out);
        });
    };
    EXPECT_EQ(getFactory()->CreateInstance(IClassFactory::iid, &object), E_NOINTERFACE);
    EXPECT_EQ(extension.CanUnloadNow(), S_OK);
    getFactory()->LockServer(true);
    EXPECT_EQ(extension.CanUnloadNow(), S_FALSE);
    getFactory()->LockServer(false);

    const std::string path = Copy("a.dcm");
    auto file = extension.Load(path);
    EXPECT_EQ(extension.CanUnloadNow(), S_FALSE);
    EXPECT_EQ(file.As<IUnknown>().operator->(), file.As<IQueryInfo>().As<IUnknown>().operator->());
    file = {};
    EXPECT_EQ(extension.CanUnloadNow(), S_OK);
    const auto pages = extension.GetPages({path});
    EXPECT_EQ(extension.CanUnloadNow(), S_FALSE);
}

TEST_F(KestrinShell, TakesFilesByTheirContent) {
    const std::string text = folder.File("text.dcm"), pipe = folder.File("pipe.dcm");
    WriteBytes(text, std::string(300, 'x'));
    ASSERT_EQ(::mkfifo(pipe.c_str(), 0600), 0);
    for (const std::string& path : {text, pipe, folder.Path(), folder.File("missing"), std::string(),
                                    SampleFolder() + "/test_files/dicomdirtests/DICOMDIR"}) {
        EXPECT_FALSE(extension.Select({path})) << path;
        EXPECT_FALSE(extension.Load(path)) << path;
        EXPECT_THAT(extension.ReadColumns({path}), IsEmpty()) << path;
    }
    EXPECT_FALSE(extension.Select({}));

    const auto pages = extension.GetPages({Copy("z.bin"), text, Copy("a.b\xE9.dcm")});
    ASSERT_EQ(pages.size(), 2u);
    EXPECT_EQ(pages[0]->GetTitle(), "z");
    EXPECT_EQ(pages[1]->GetTitle(), "a.bé");
    EXPECT_EQ(pages[1]->GetPath(), folder.File("a.b\xE9.dcm"));
}

TEST_F(KestrinShell, AddsAtMost101PagesAndDoesNotCountRefusedOnes) {
    const auto sheet = extension.Select(std::vector(150, Copy("a.dcm"))).As<IShellPropSheetExt>();
    int offers = 0;
    EXPECT_EQ(sheet->AddPages([&offers](const auto&) { return ++offers > 5; }), S_OK);
    EXPECT_EQ(offers, 106);
    EXPECT_EQ(sheet->AddPages([](const auto&) -> bool { throw std::bad_alloc(); }), E_OUTOFMEMORY);
}

TEST_F(KestrinShell, MenuGoesWhereTheHostWantsIt) {
    const auto tools = extension.Select({Copy("a"), Copy("b")}).As<IContextMenu>();
    Menu menu = {{.text = "Open"}, {.text = "Delete"}};
    EXPECT_EQ(tools->QueryContextMenu(menu, 1, 100, 101, CMF_DEFAULTONLY), S_OK);
    EXPECT_EQ(tools->QueryContextMenu(menu, 1, 100, 101, 0), 22);
    ASSERT_EQ(menu.size(), 3u);
    EXPECT_EQ(menu[1].submenu.at(0).id, 101u);
    EXPECT_EQ(menu[1].submenu.at(21).id, 116u);

    EXPECT_EQ(GetHelpText(tools, 3), "Export of 2 Dicom file(s) as jpeg files");
    char text[8];
    EXPECT_EQ(tools->GetCommandString(12, GCS_VERB | GCS_UNICODE, text, sizeof text), S_OK);
    EXPECT_STREQ(text, "View of");
    EXPECT_EQ(tools->GetCommandString(12, GCS_VALIDATE, text, sizeof text), E_INVALIDARG);
    EXPECT_EQ(tools->GetCommandString(17, GCS_HELPTEXT, text, sizeof text), E_INVALIDARG);
    EXPECT_EQ(tools->InvokeCommand(17u), E_INVALIDARG);
    EXPECT_EQ(tools->InvokeCommand("open"), E_INVALIDARG);
    EXPECT_THAT(folder.Names(), ElementsAre("a", "b"));
}

TEST_F(KestrinShell, ColumnsHaveTypedValuesOrNone) {
    const std::string path = folder.File("a.dcm");
    MakeRadiograph(path,
                   "d.PatientBirthDate = '20230231'; d.StudyDate = '18991230'; d.AcquisitionTime = '18'");
    const std::vector<ColumnInfo>& columns = extension.GetColumns();
    ASSERT_EQ(columns.size(), 33u);
    EXPECT_THAT(columns[5], FieldsAre(FieldsAre(CLSID_KestrinShell, 5u), 7, 0u, 16u, 0x23u, _, _));
    EXPECT_THAT(columns[7], FieldsAre(_, 22, 1u, 16u, 0x22u, _, _));
    EXPECT_THAT(columns[11], FieldsAre(_, 30, 0u, 64u, 0x21u, _, _));

    const auto provider = extension.Load(path).As<IColumnProvider>();
    Variant value;
    EXPECT_EQ(provider->GetItemData(columns[5].id, {path}, value), S_OK);
    EXPECT_EQ(std::get<VariantDate>(value).days, 45356.75);
    EXPECT_EQ(provider->GetItemData(columns[7].id, {path}, value), S_OK);
    EXPECT_EQ(provider->GetItemData(columns[3].id, {path}, value), S_FALSE);
    EXPECT_EQ(provider->GetItemData(columns[4].id, {path}, value), S_FALSE);
    EXPECT_EQ(provider->GetItemData({CLSID_KestrinShell, 33}, {path}, value), S_FALSE);
    EXPECT_EQ(provider->GetItemData({{1, 2}, 0}, {path}, value), S_FALSE);
    EXPECT_EQ(provider->GetItemData(columns[0].id, {path, FILE_ATTRIBUTE_OFFLINE}, value), S_FALSE);
    EXPECT_EQ(std::get<std::int32_t>(value), 64);
}

TEST_F(KestrinShell, InfoTipEndsAfter1024WholeCharacters) {
    const std::string path = folder.File("a.dcm");
    MakeRadiograph(path, "d.ImageComments = '\\xe9' * 2000");
    const auto info = extension.Load(path).As<IQueryInfo>();
    char* tip = nullptr;
    ASSERT_EQ(info->GetInfoTip(0, &tip), S_OK);
    EXPECT_EQ(RunPython("import os, sys; print(len(os.fsencode(sys.argv[1]).decode()))", {tip}), "1024\n");
    std::free(tip);
    fs::remove(path);
    EXPECT_EQ(info->GetInfoTip(0, &tip), E_FAIL);
}

TEST_F(KestrinShell, ThumbnailFitsTheBoxAndKeepsItsShape) {
    const std::string path = folder.File("a.dcm");
    MakeRadiograph(path, "d.IconImageSequence = [picture(Dataset(), numpy.full((5, 50), 4095, '<u2'), 12)]");
    const std::pair<ThumbnailSize, std::pair<int, int>> cases[] = {
        {{96, 96}, {96, 10}}, {{96, 3}, {30, 3}}, {{25, 25}, {25, 3}}, {{0, 96}, {50, 5}}, {{4, 4}, {50, 5}}};
    for (const auto& [box, size] : cases) {
        const BitmapHandle bitmap = GetThumbnail(path, box);
        ASSERT_TRUE(bitmap);
        EXPECT_EQ(std::pair(bitmap->GetWidth(), bitmap->GetHeight()), size);
        EXPECT_EQ(bitmap->GetRow(0)[size.first - 1], 255);
    }
    EXPECT_FALSE(GetThumbnail(path, {INT32_MAX, INT32_MAX}));
    EXPECT_FALSE(GetThumbnail(Copy("no icon"), {96, 96}));

    const auto extractor = extension.Load(path).As<IExtractImage2>();
    RunTool("touch -d @1000000000 " + Quote(path));
    std::timespec time{};
    EXPECT_EQ(extractor->GetDateStamp(time), S_OK);
    EXPECT_EQ(time.tv_sec, 1000000000);
    fs::remove(path);
    EXPECT_EQ(extractor->GetDateStamp(time), E_FAIL);
}

// A number from one of the files in which the kernel tells about this process.
std::uint64_t AskKernel(const std::string& file, const std::string& label) {
    const std::string text = ReadBytes("/proc/self/" + file);
    return std::stoull(text.substr(text.find(label) + label.size()));
}

void ExpectUtf8(const std::vector<TreeItem>& items) {
    for (const TreeItem& item : items) {
        EXPECT_TRUE(BrelmontDental::DataModule::IsValidUtf8(item.text)) << item.text;
        ExpectUtf8(item.children);
    }
}

TEST_F(KestrinShell, BearsEverySampleWholeAndCutWithoutStartingThreads) {
    const std::uint64_t threads = AskKernel("status", "Threads:");
    const std::string cut = folder.File("cut");
    int readable = 0;
    for (const char* samples : {"/test_files", "/charset_files"}) {
        for (const fs::directory_entry& entry : fs::directory_iterator(SampleFolder() + samples)) {
            if (!entry.is_regular_file()) continue;
            WriteBytes(cut,
                       ReadBytes(entry.path()).substr(0, std::min<std::size_t>(entry.file_size() / 2, 700)));
            for (const std::string& path : {entry.path().string(), cut}) {
                const std::vector<std::string> values = extension.ReadColumns({path});
                EXPECT_THAT(values, Each(Truly(BrelmontDental::DataModule::IsValidUtf8))) << path;
                readable += !values.empty();
                if (const auto tools = extension.Select({path}).As<IContextMenu>()) GetMenu(tools);
                for (const auto& page : extension.GetPages({path})) ExpectUtf8(page->GetTree().items);
            }
        }
    }
    EXPECT_GT(readable, 60);
    EXPECT_EQ(AskKernel("status", "Threads:"), threads);
}

TEST_F(KestrinShell, ColumnsAndPageOfAHugeFileReadNoPixels) {
    const std::string path = folder.File("huge.dcm");
    constexpr std::uint32_t pixelBytes = 1024 * 1024 * 2 * 1024u;
    MakeRadiograph(path, "d.Rows = d.Columns = d.NumberOfFrames = 1024; d.PixelData = b''");
    std::string bytes = ReadBytes(path);
    bytes.back() = static_cast<char>(pixelBytes >> 24);
    WriteBytes(path, bytes);
    fs::resize_file(path, bytes.size() + pixelBytes);

    const std::uint64_t before = AskKernel("io", "rchar:");
    EXPECT_EQ(extension.ReadColumns({path}).at(10), "1024");
    EXPECT_THAT(extension.GetPages({path}).at(0)->GetTree().items.at(0).children.back().text,
                StartsWith("(7FE0,0010)  OW 2147483648 "));
    EXPECT_LT(AskKernel("io", "rchar:") - before, 1000000u);
}

}  // namespace
