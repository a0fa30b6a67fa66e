#include "processing/engines/ZephaneEngine.h"

#include <dlfcn.h>

#include "processing/engines/EngineLibraries.h"
#include "processing/engines/EngineTesting.h"

namespace fs = std::filesystem;

namespace {

constexpr char kUtilityFile[] = "libMorvel.Imaging.Utility.so";

bool IsInMemory(const std::string& library) {
    void* handle = dlopen(library.c_str(), RTLD_NOW | RTLD_NOLOAD);
    return handle && dlclose(handle) == 0;
}

TEST(ExternalLibrary, LetsGoOfOneLibraryBeforeItLoadsAnother) {
    const TestInstallation installation;
    GetEnginePlaces().programFolder = fs::path(StandInEnginePath()).parent_path();
    myExternalLibraryUTF8 library;
    EXPECT_FALSE(library.Unload());
    ASSERT_TRUE(library.Load("libZephaneStandIn.so"));
    EXPECT_EQ(library.GetRequestedPath(), "libZephaneStandIn.so");
    EXPECT_EQ(library.GetModulePath(), StandInEnginePath());

    EXPECT_FALSE(library.Load("missing.so"));
    EXPECT_FALSE(library.IsLoaded() || IsInMemory(StandInEnginePath()));
    EXPECT_EQ(library.GetRequestedPath() + library.GetModulePath(), "");
}

TEST(ZephaneEngine, OffersItsNamesOnceItHasADatabase) {
    const TestInstallation installation;
    Zephane_Engine engine(StandInEnginePath(), "", false);
    ASSERT_TRUE(engine.IsLoaded());
    EXPECT_EQ(engine.GetName(), "Zephane");
    engine.MakeConnectionString("/no/such.mdb");
    EXPECT_EQ(engine.GetName(), "Driver={Microsoft Access Driver (*.mdb)};Dbq=/no/such.mdb;");
    EXPECT_TRUE(engine.GetLookNames().empty());

    engine.MakeConnectionString(installation.Write(installation.File("é; x.mdb"), "x"));
    EXPECT_EQ(engine.GetBodyPartNames(), (Zephane_Engine::NameList{"CEPH", "PANO"}));
    EXPECT_TRUE(engine.HasLooks({"PANO_STANDARD_+", "CEPH_MED_SHARPNESS_1"}));
    EXPECT_FALSE(engine.HasLooks({"PANO_STANDARD_+", "ceph_med_sharpness_1"}));
    EXPECT_TRUE(engine.HasProjection("LATERAL", "") && engine.HasProjection("LATERAL", "CEPH"));
    EXPECT_FALSE(engine.HasProjection("LATERAL", "PANO") || engine.HasProjection("LATERAL", "HAND"));
    EXPECT_FALSE(engine.CreateOperation("system"));
    EXPECT_FALSE(engine.CreateImage(10, 10, 9, 100) || engine.CreateImage(1 << 20, 1 << 20, 1 << 20, 100));
}

TEST(ZephaneEngine, NeedsBothLibrariesAndNeverLooksInTheCurrentFolder) {
    const TestInstallation installation;
    const fs::path standIns = fs::path(StandInEnginePath()).parent_path();
    const fs::path program = installation.File("program");
    fs::create_directory(program);
    const auto loads = [](const std::string& path) { return Zephane_Engine(path, "", false).IsLoaded(); };

    const fs::path former = fs::current_path();
    fs::current_path(standIns);
    EXPECT_FALSE(loads("libZephaneStandIn.so") || loads("./libZephaneStandIn.so") || loads(""));
    fs::copy(standIns / "libZephaneStandIn.so", program / "engine.so");
    EXPECT_FALSE(loads("engine.so"));
    fs::current_path(former);

    fs::copy(standIns / kUtilityFile, program);
    EXPECT_TRUE(loads("engine.so"));
    EXPECT_FALSE(loads(kUtilityFile)) << "it lacks the entry points";
    EXPECT_FALSE(loads(installation.Write(program / "text.so", "no library")));

    const Zephane_Engine missing("missing.so", "", true);
    EXPECT_TRUE(missing.HasLooks({}));
    EXPECT_FALSE(missing.HasLook("PANO_STANDARD_+") || missing.CreateOperation("imagechain"));
}

// The sanitizers watch for objects that are released twice, never, or into a library that is gone.
TEST(ZephaneEngine, StaysLoadedForItsLastHandle) {
    for (const int first : {0, 1}) {
        std::unique_ptr<Zephane_Engine> engines[2];
        QRB::QRB_Ptr<Zephane_IPL::Image> images[2];
        for (const int i : {0, 1}) {
            engines[i] = std::make_unique<Zephane_Engine>(StandInEnginePath(), "", true);
            images[i] = engines[i]->CreateImage(3, 2, 4, 100);
            ASSERT_TRUE(images[i]);
        }
        engines[first].reset();
        images[1 - first].reset();
        engines[1 - first].reset();
        EXPECT_EQ(images[first]->GetStride(), 4);
        EXPECT_TRUE(IsInMemory(StandInEnginePath()));
        images[first].reset();
        EXPECT_FALSE(IsInMemory(StandInEnginePath()));
    }
}

}  // namespace
