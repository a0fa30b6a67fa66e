#include "gui/controls/WildCardFile.h"

#include <gtest/gtest.h>

namespace {

using namespace Controls;

TEST(WildCardFileList, CombinesTwoKindsOrMore) {
    wxWildCardFileList list("Images");
    EXPECT_EQ(list.GetWildcard("All").utf8_string(), "All (*.*)|;*.*");

    wxWildCardFile dicom("DICOM", ".DCM");
    dicom.AddExtension("dicom");
    list.Add(dicom);
    list.Add(wxWildCardFile("Without extensions"));
    const std::string one = "DICOM (*.dcm,*.dicom)|*.dcm;*.DCM;*.dicom;*.DICOM";
    EXPECT_EQ(list.GetWildcard().utf8_string(), one);

    list.Add(wxWildCardFile("", "."));
    EXPECT_EQ(list.GetWildcard("All").utf8_string(),
              "Images (*.dcm,*.dicom,*.*)|*.dcm;*.DCM;*.dicom;*.DICOM;*.*;*.*|" + one +
                  "|Unknown files (*.*)|*.*;*.*|All (*.*)|;*.*");
}

}  // namespace
