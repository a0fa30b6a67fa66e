#include "datamodel/values/XRay3DAcquisition.h"

#include <gtest/gtest.h>

#include "datamodel/values/XRay3DReconstruction.h"

using namespace BrelmontDental::DataModule;

TEST(XRay3DAcquisitionTest, KnowsWhichValuesArePrivate) {
    using Item = XRay3DCraniofacialAcquisitionDataType;
    struct Case {
        const char* name;
        void (*set)(Item&);
        bool isEmpty, isPrivateEmpty;
    };
    const Case cases[] = {
        {"nothing", [](Item&) {}, true, true},
        {"tube voltage", [](Item& item) { item.KVP.SetValue(90); }, false, true},
        {"trajectory", [](Item& item) { item.TrajectoryVersion.SetText("2"); }, false, false},
        {"an empty shape", [](Item& item) { item.CollimatorShape.Item(0); }, true, true},
        {"a shape", [](Item& item) { item.CollimatorShape.FromString("CIRCULAR"); }, false, true},
        {"modified only", [](Item& item) { item.SetModified(true); }, true, true},
    };
    for (const Case& c : cases) {
        Item item;
        c.set(item);
        EXPECT_EQ(item.IsEmpty(), c.isEmpty) << c.name;
        EXPECT_EQ(item.IsPrivateEmpty(), c.isPrivateEmpty) << c.name;
        const Item copy = item;
        EXPECT_EQ(copy.IsEmpty(), c.isEmpty) << c.name;
        EXPECT_EQ(copy.IsModified(), item.IsModified()) << c.name;
        item.Clear();
        EXPECT_TRUE(item.IsEmpty()) << c.name;
        EXPECT_FALSE(item.IsModified()) << c.name;
    }
}

TEST(XRay3DReconstructionTest, NamesAProgramOrAnAlgorithm) {
    XRay3DReconstructionDataType item;
    item.ReconstructionDescription.SetText("fine");
    item.AcquisitionIndex.FromString("1");
    EXPECT_TRUE(item.IsEmpty());
    item.AlgorithmType.FromString("ITERATIVE");
    EXPECT_FALSE(item.IsEmpty());
}

TEST(XRay3DReconstructionTest, HasTermsOfItsOwn) {
    using System = CodedStringDataType<EquipmentCoordinateSystemIdentification::Enum>;
    using Qualification = CodedStringDataType<ContentQualification::Enum>;
    EXPECT_EQ(System("ISOCENTER").ToDisplayString(), "'ISOCENTER' (Iso Center)");
    EXPECT_EQ(System("isocenter").ToDisplayString(), "'isocenter' (Unknown)");
    EXPECT_EQ(Qualification("RESEARCH").ToDisplayString(), "'RESEARCH' ()");
    EXPECT_EQ(Qualification("??").ToString(), "??");
    EXPECT_EQ(Qualification(static_cast<ContentQualification::Enum>(7)).ToDisplayString(), "'' ()");
}
