#pragma once

// What the tests of the outside engines share.

#include <gtest/gtest.h>

#include <filesystem>
#include <utility>

#include "processing/algorithms/TestImages.h"
#include "processing/engines/EnginePlaces.h"
#include "processing/filters/LogoStamper.h"
#include "testing/TestSupport.h"

inline std::string StandInEnginePath() { return Testing::ProgramPath("standin/libZephaneStandIn.so"); }

// A machine on which nothing is installed yet, for as long as the object lives.
class TestInstallation {
  public:
    TestInstallation()
        : m_former(
              std::exchange(GetEnginePlaces(), {File("program"), File("common"), File("settings.ini")})) {}
    ~TestInstallation() { GetEnginePlaces() = m_former; }

    std::string File(const std::string& name) const { return m_folder.File(name); }

    // Makes the folders too.
    static std::string Write(const std::string& path, const std::string& content) {
        std::filesystem::create_directories(std::filesystem::path(path).parent_path());
        Testing::WriteBytes(path, content);
        return path;
    }
    std::string WriteScript(const std::string& name, const std::string& commands, bool versioned) const {
        const std::string path = Write(File(name), "#!/bin/sh\n" + commands + "\n");
        std::filesystem::permissions(path, std::filesystem::perms::owner_all);
        if (versioned) Write(path + ".version", "1.0.4.0\n");
        return path;
    }

  private:
    const Testing::TempFolder m_folder;
    const EnginePlaces m_former;
};

// A copy of the image with a stamp in each corner.
inline BDImage Stamped(const BDBuffer2D& image, int stampId, std::uint8_t transparentValue = 0) {
    BDImage stamped;
    Algorithm_LogoStamper stamper(nullptr, StampCorner::All, transparentValue, 25, 25);
    EXPECT_TRUE(stamped.Create(image) && stamper.SetStamp(stampId) && stamper.Run(image, stamped));
    EXPECT_FALSE(stamped.IsEqual(image));
    return stamped;
}

inline BDImage RunOn(Algorithm& algorithm, const BDBuffer2D& input) {
    BDImage output;
    EXPECT_TRUE(output.Create(input) && output.Fill(0) && algorithm.Run(input, output));
    return output;
}
