#include "datamodel/core/PatientDataSet.h"

#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <vector>

#include "datamodel/core/PatientDataSetComparer.h"
#include "datamodel/core/rows/EquipmentDataRow.h"
#include "datamodel/core/rows/InstanceDataRow.h"
#include "datamodel/core/rows/PatientDataRow.h"
#include "datamodel/core/rows/SeriesDataRow.h"
#include "datamodel/core/rows/StudyDataRow.h"

namespace BrelmontDental::DataModule {
namespace {

constexpr auto dx = SOPClass::DigitalXRayImageStorage_ForPresentation;
constexpr auto dxRaw = SOPClass::DigitalXRayImageStorage_ForProcessing;
constexpr auto ct = SOPClass::CTImageStorage;

// One row of each level, added below each other.
struct Chain {
    PatientDataRow* patient;
    StudyDataRow* study;
    SeriesDataRow* series;
    EquipmentDataRow* equipment;
    InstanceDataRow* instance;

    explicit Chain(PatientDataSet& dataSet, SOPClass::Enum sopClass = dx)
        : patient(dataSet.NewPatientRow()),
          study(dataSet.NewStudyRow()),
          series(dataSet.NewSeriesRow(sopClass)),
          equipment(dataSet.NewEquipmentRow(sopClass)),
          instance(dataSet.NewInstanceRow(sopClass)) {
        EXPECT_TRUE(dataSet.AddPatient(patient, false));
        EXPECT_TRUE(dataSet.AddStudy(patient, study, false));
        EXPECT_TRUE(dataSet.AddSeries(study, series, false));
        EXPECT_TRUE(dataSet.AddEquipment(series, equipment));
        EXPECT_TRUE(dataSet.AddInstance(series, instance, false));
    }
};

// Reads a file as the adapters do: rows that stand for the same thing as one that is there are left pending.
InstanceDataRow* Merge(PatientDataSet& dataSet, const std::string& patientId, const std::string& seriesUid,
                       SOPClass::Enum sopClass, const std::string& instanceUid) {
    PatientDataRow* patient = dataSet.NewPatientRow();
    patient->PatientID.SetText(patientId);
    patient->PatientsName.Decode(MultiCharSetDataType(), "Doe^John");
    if (PatientDataRow* const same = dataSet.FindPatient(*patient))
        patient = same;
    else
        EXPECT_TRUE(dataSet.AddPatient(patient, true));

    StudyDataRow* study = dataSet.NewStudyRow();
    study->StudyInstanceUID.SetValue("1." + patientId);
    if (StudyDataRow* const same = dataSet.FindStudy(patient, *study))
        study = same;
    else
        EXPECT_TRUE(dataSet.AddStudy(patient, study, true));

    SeriesDataRow* series = dataSet.NewSeriesRow(sopClass);
    series->SeriesInstanceUID.SetValue(seriesUid);
    if (SeriesDataRow* const same = dataSet.FindSeries(study, *series))
        series = same;
    else
        EXPECT_TRUE(dataSet.AddSeries(study, series, true));

    InstanceDataRow* const instance = dataSet.NewInstanceRow(sopClass);
    instance->SOPInstanceUID.SetValue(instanceUid);
    return dataSet.AddInstance(series, instance, true) ? instance : nullptr;
}

TEST(PatientDataSet, FindsTheWayUpAndDown) {
    PatientDataSet dataSet;
    const Chain chain(dataSet);
    const Chain other(dataSet);
    EXPECT_EQ(GetPatientOfInstance(chain.instance), chain.patient);
    EXPECT_EQ(GetStudyOfInstance(chain.instance), chain.study);
    EXPECT_EQ(GetEquipmentOfInstance(chain.instance), chain.equipment);
    EXPECT_EQ(GetPatientDataSet(chain.instance), &dataSet);

    DataCollection<InstanceDataRow*> instances;
    EXPECT_TRUE(dataSet.GetInstancesOfPatient(chain.patient, instances));
    EXPECT_EQ(instances.GetCount(), 1u);
    EXPECT_EQ(instances.First(), chain.instance);
    EXPECT_TRUE(dataSet.GetAllInstances(instances));
    EXPECT_EQ(instances.GetCount(), 2u);

    const InstanceDataRow* const pending = dataSet.NewInstanceRow(dx);
    EXPECT_EQ(GetPatientDataSet(pending), nullptr);
    EXPECT_EQ(GetPatientOfInstance(pending), nullptr);
    EXPECT_FALSE(dataSet.GetInstancesOfPatient(dataSet.NewPatientRow(), instances));
    EXPECT_TRUE(instances.IsEmpty());
}

TEST(PatientDataSet, ARowWhoseParentIsMissingIsTakenOutAgain) {
    PatientDataSet dataSet;
    StudyDataRow* const study = dataSet.NewStudyRow();
    EXPECT_FALSE(dataSet.AddStudy(dataSet.NewPatientRow(), study, false));
    EXPECT_EQ(study->GetState(), DataRowState::Removed);
    EXPECT_FALSE(dataSet.GetSchema().studies->Contains(study));
}

TEST(PatientDataSet, SOPClassesOfASeriesAgree) {
    const auto unknown = SOPClass::Unknown;
    const struct {
        SOPClass::Enum series, row;
        bool equipmentFits, instanceFits;
    } cases[] = {
        {dx, dx, true, true},
        {dx, dxRaw, false, false},
        {dx, ct, false, false},
        {unknown, dx, false, true},                      // a series of a directory
        {SOPClass::MRImageStorage, ct, true, false},     // plain series and equipment
        {SOPClass::MRImageStorage, unknown, true, true}  // all plain
    };
    for (const auto& test : cases) {
        PatientDataSet dataSet;
        PatientDataRow* const patient = dataSet.NewPatientRow();
        StudyDataRow* const study = dataSet.NewStudyRow();
        SeriesDataRow* const series = dataSet.NewSeriesRow(test.series);
        ASSERT_TRUE(dataSet.AddPatient(patient, false) && dataSet.AddStudy(patient, study, false) &&
                    dataSet.AddSeries(study, series, false));
        EXPECT_EQ(dataSet.AddEquipment(series, dataSet.NewEquipmentRow(test.row)), test.equipmentFits)
            << test.series << " " << test.row;
        EXPECT_EQ(dataSet.AddInstance(series, dataSet.NewInstanceRow(test.row), false), test.instanceFits)
            << test.series << " " << test.row;
    }
    PatientDataSet dataSet;
    const Chain chain(dataSet);
    EXPECT_FALSE(dataSet.AddEquipment(chain.series, dataSet.NewEquipmentRow(dx))) << "a second one";
}

TEST(PatientDataSet, MergesWhatFilesSayOfTheSameThing) {
    PatientDataSet dataSet;
    dataSet.SetFilling(true);
    dataSet.SetComparer(std::make_unique<BasicPatientDataSetComparer>(false));
    const auto& schema = dataSet.GetSchema();

    ASSERT_NE(Merge(dataSet, "7", "1.1", dx, "2.1"), nullptr);
    EXPECT_EQ((*schema.patients->begin())->GetState(), DataRowState::Loaded);
    EXPECT_EQ(Merge(dataSet, "7", "1.1", dx, "2.1"), nullptr) << "the same file";
    EXPECT_NE(Merge(dataSet, "7", "1.1", dx, "2.2"), nullptr);
    EXPECT_EQ(schema.series->GetRowCount(), 1u);
    // A series may hold images for processing beside those for presentation.
    EXPECT_NE(Merge(dataSet, "7", "1.1", dxRaw, "2.3"), nullptr);
    EXPECT_EQ(schema.series->GetRowCount(), 2u);
    EXPECT_NE(Merge(dataSet, " ", "1.1", dx, "2.4"), nullptr);
    EXPECT_NE(Merge(dataSet, " ", "1.1", dx, "2.5"), nullptr);
    EXPECT_EQ(schema.patients->GetRowCount(), 3u) << "nobody is known by a blank ID";

    dataSet.SetComparer(std::make_unique<BasicPatientDataSetComparer>(true));
    EXPECT_NE(Merge(dataSet, "7", "1.1", dx, "2.1"), nullptr) << "a copy of the file, shown too";
    EXPECT_FALSE(dataSet.SetComparer(nullptr));
    EXPECT_NE(Merge(dataSet, "7", "1.1", dx, "2.1"), nullptr);
    EXPECT_EQ(schema.patients->GetRowCount(), 4u);
}

TEST(BasicPatientDataSetComparer, KnowsAPatientInAnotherCharacterSet) {
    const auto patient = [](CharSet::Enum set, const std::string& id, const std::string& name) {
        auto row = std::make_unique<PatientDataRow>();
        row->PatientID.Decode(MultiCharSetDataType(set), id);
        row->PatientsName.Decode(MultiCharSetDataType(set), name);
        return row;
    };
    const auto latin = patient(CharSet::IsoIr100, "7", "M\xFCller^J\xF6rg");
    const BasicPatientDataSetComparer comparer(false);
    EXPECT_TRUE(comparer.Matches(*latin, *patient(CharSet::Utf8, "7", "M\xC3\xBCller^J\xC3\xB6rg^Dr")));
    EXPECT_FALSE(comparer.Matches(*latin, *patient(CharSet::IsoIr100, "7", "M\xFCller^Jan")));
    EXPECT_FALSE(comparer.Matches(*latin, *patient(CharSet::IsoIr100, "8", "M\xFCller^J\xF6rg")));
    EXPECT_FALSE(comparer.Matches(*patient(CharSet::Utf8, "7", "Doe"), *patient(CharSet::Utf8, "7", "Doe")))
        << "no given name";
}

TEST(ScanningPatientDataSetComparer, FindsThePatientsThatAFullSearchFinds) {
    PatientDataSet dataSet;
    dataSet.SetComparer(std::make_unique<ScanningPatientDataSetComparer>());
    const auto patientOf = [&](const std::string& id) {
        return GetPatientOfInstance(Merge(dataSet, id, "1.1", dx, "2.1"));
    };
    PatientDataRow* first = patientOf("A-7");
    ASSERT_NE(first, nullptr);
    const PatientDataRow* const second = patientOf("a7");
    EXPECT_NE(second, first);
    EXPECT_EQ(patientOf("A-7"), first);
    EXPECT_NE(patientOf(" "), patientOf(" "));
    dataSet.RemoveRowAndPurge(first);
    EXPECT_EQ(patientOf("a7"), second);
    EXPECT_NE(patientOf("A-7"), nullptr);
    EXPECT_EQ(dataSet.GetSchema().patients->GetRowCount(), 4u);

    PatientDataRow* const latin = dataSet.NewPatientRow();
    PatientDataRow utf8;
    latin->PatientID.Decode(MultiCharSetDataType(CharSet::IsoIr100), "\xC4 7");
    utf8.PatientID.Decode(MultiCharSetDataType(CharSet::Utf8), "\xC3\x84 7");
    latin->PatientsName = utf8.PatientsName = second->PatientsName;
    dataSet.AddPatient(latin, false);
    EXPECT_EQ(dataSet.FindPatient(utf8), latin);
}

TEST(PatientDataSet, TellsWhoListensOfAddedRows) {
    PatientDataSet dataSet;
    std::string heard;
    dataSet.PatientAdded.Subscribe([&](const auto& args) { heard += args.row ? "1" : ""; });
    dataSet.PatientAdded.Subscribe([&](const auto&) { heard += "2"; });
    dataSet.InstanceAdded.Subscribe([&](const auto&) { heard += "i"; });
    const Chain chain(dataSet);
    EXPECT_FALSE(dataSet.AddInstance(chain.series, chain.instance, false));
    EXPECT_EQ(heard, "12i");
}

TEST(PatientDataSet, FillsAgainAfterItWasEmptied) {
    PatientDataSet dataSet;
    dataSet.SetComparer(std::make_unique<BasicPatientDataSetComparer>(true));
    const auto fill = [&] {
        std::vector<std::string> uids;
        for (int i = 0; i < 10000; ++i) {
            const std::string number = std::to_string(i);
            Merge(dataSet, std::to_string(i % 20), "1." + std::to_string(i % 100), i % 2 ? dx : ct,
                  "2." + number);
            dataSet.DeletePendingRows();
        }
        DataCollection<InstanceDataRow*> instances;
        dataSet.GetAllInstances(instances);
        for (const InstanceDataRow* instance : instances) uids.push_back(instance->SOPInstanceUID.GetValue());
        return uids;
    };
    const auto first = fill();
    ASSERT_EQ(first.size(), 10000u);
    EXPECT_EQ(first.front(), "2.0");
    EXPECT_EQ(first.back(), "2.9999");
    const auto& schema = dataSet.GetSchema();
    EXPECT_EQ(schema.series->GetRowCount(), 100u);

    auto* patient = static_cast<PatientDataRow*>(*schema.patients->begin());
    EXPECT_TRUE(dataSet.RemoveRowAndPurge(patient));
    EXPECT_EQ(schema.series->GetRowCount(), 95u);
    EXPECT_EQ(schema.instances->GetRowCount(), 9500u);

    dataSet.ClearRows();
    EXPECT_EQ(fill(), first);

    dataSet.Clear();
    EXPECT_EQ(dataSet.NewPatientRow(), nullptr);
    DataCollection<PatientDataRow*> patients;
    EXPECT_FALSE(dataSet.GetAllPatients(patients));
}

}  // namespace
}  // namespace BrelmontDental::DataModule
