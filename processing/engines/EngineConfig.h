#pragma once

// The files that install the outside engine, and the records that they fill. The engine LUT jobs of a device
// family have a looks mapping:
//
//     <vornex type="zephanelooksmapping">
//       <mappings imagetype="PANOV4" enabled="true" databasepath="looks.mdb" enginepath="../libengine.so">
//         <mapping id="0" look="PANO_STANDARD_+" bodypart="PANO" projection="PANORAMIC"/>
//
// The radiologist mode has a configuration, which names a mapping:
//
//     <vornex type="configurationradiologist">
//       <enabled>true</enabled>
//       <activeconfiguration>ward</activeconfiguration>
//       <configurations>
//         <configuration id="ward" databasepath="..." mappingpath="..." enginepath="..."/>
//
//     <vornex>
//       <mappings>
//         <mapping algorithm="PANOLINEAR" look="..." bodypart="..." projection="..." enabled="true"/>
//
// Letter case counts in all names. Of two entries with the same key the first one holds.

#include <map>
#include <string>

struct ClaheParameters {
    bool enabled = false;
    double tileWidth = 0;
    double tileHeight = 0;
    double clipLimit = 1.0;
};

// A linear sample v counts as (v - offsetCorrection) * scaleFactor + offsetCorrection2.
struct LinToLogParameters {
    double scaleFactor = 0;
    double offsetCorrection = 0;
    double offsetCorrection2 = 0;
};
inline constexpr LinToLogParameters kDefaultLinToLog{0.501, 0, 7};

// Everything that one run of the engine needs.
struct EngineRunConfiguration {
    std::string enginePath;
    std::string databasePath;
    std::string look;
    std::string bodyPart;
    std::string projection;
    int monochromeType = -1;  // 1 or 2
    float pixelSizeX = 0;     // millimetres
    float pixelSizeY = 0;
    ClaheParameters clahe;
    LinToLogParameters linToLog = kDefaultLinToLog;

    // The values that come from the image are known.
    bool HasImageValues() const;
    bool IsValid() const;
};

struct ZephaneMappingHeader {
    int imageType = 0;  // a device family
    bool enabled = false;
    std::string databasePath;
    std::string enginePath;
};

// In micrometres.
struct PixelSizeRange {
    int min = 10;
    int max = 850;

    // Never wider than the default, which also stands for a range that leaves nothing.
    void Set(int minimum, int maximum);
};

struct ZephaneLookMapping {
    std::string id;
    std::string look;
    std::string bodyPart;
    std::string projection;
    ClaheParameters clahe;
};

struct ZephaneLooksMapping {
    ZephaneMappingHeader header;
    LinToLogParameters linToLog;
    PixelSizeRange pixelSizeRange;
    std::map<std::string, ZephaneLookMapping> looks;  // by id: "0", "1" ...
};

struct RadiologistConfiguration {
    bool enabled = false;
    std::string databasePath;
    std::string mappingPath;
    std::string enginePath;
};

struct EngineLookMapping {
    std::string look;
    std::string bodyPart;
    std::string projection;
    bool enabled = false;
};
using RadiologistMappings = std::map<std::string, EngineLookMapping>;  // by AlgorithmIdToEngineName

// The source is a path or the document itself. Paths in it are taken as written. On failure the output stays
// as it was.
// Looks whose ids do not count up from 0 are no failure, but the mapping keeps the looks that it had.
bool ReadLooksMappingFile(const std::string& source, ZephaneLooksMapping& mapping);
// Gives the active configuration.
bool ReadRadiologistConfigurationFile(const std::string& source, RadiologistConfiguration& configuration);
bool ReadRadiologistMappingFile(const std::string& source, RadiologistMappings& mappings);
