#pragma once

// The two documents of the processing chain. A steps document, or profile, holds the state of a chain:
//
//     <vornex type="processings2d"><Steps>
//       <Step id="2" name="LUTJOBS">
//         <Algo id="20007" name="QVT7PERIO" enabled="true" value="0" minvalue="-2" maxvalue="2" />
//
// A settings document tunes the algorithms of some devices:
//
//     <vornex type="processings2dCustomSettings"><Settings>
//       <Setting equipment="Pano V4" name="PANOV4BEST">
//         <Parameter key="CoeffGamma" value="0.7" />
//
// Both are also read without their outermost element. Elements that make no sense are skipped.

#include <optional>
#include <string>
#include <vector>

#include "datamodel/xml/XmlElement.h"
#include "processing/algorithms/AlgorithmInfosFactory.h"

class StepManager;

class XMLIOHelper {
  public:
    // False for what is no steps document.
    bool LoadText(const std::string& text);
    // Algorithms that the document does not name stay as they are, and so do values outside their range.
    // Turns add to those that the picture has.
    bool ReadSteps(StepManager& manager) const;

    // An empty comment writes none.
    void New(const std::string& comment);
    bool WriteSteps(const StepManager& manager);
    std::string ToText() const;

    // As ReadFileToString, but false for a file that is far too large to be one of these documents.
    static bool ReadFile(const std::string& path, std::string& text);

  protected:
    using Element = BrelmontDental::DataModule::DataAdapterModule::VornexTiXmlElement;

    bool Parse(const std::string& text, const std::string& type, const std::string& containerName);

    Element m_anchor;  // the container of a document that was read, the root of a new one

  private:
    std::optional<BrelmontDental::DataModule::DataAdapterModule::VornexTiXmlDocument> m_document;
};

class XMLIOHelperEx : public XMLIOHelper {
  public:
    // False for what is no settings document.
    bool LoadSettingsFile(const std::string& path);
    bool ParseSettingsText(const std::string& text);
    // Appends the settings of known devices and algorithms. Without a document the list stays as it is.
    bool ReadSettings(std::vector<AlgorithmSettingItem>& settings, bool clearFirst = false) const;
};
