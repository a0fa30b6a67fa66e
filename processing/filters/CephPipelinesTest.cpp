#include "processing/filters/CephPipelines.h"

#include <gtest/gtest.h>

#include "processing/filters/CephTesting.h"

using namespace CephTesting;

namespace {

struct Job {
    int index;
    int program;
    int bits;
    double field;  // how bright the image is around the head
    int largestDifference;
};

bool Process(const Job& job, const BDBuffer2D& image, const BDBuffer2D& result, int& low, int& high) {
    const BufferTools* tools = GetBufferTools();
    if (job.index < LutJobIndex::CEPHV2LINEAR) {
        return CephPipelineV1(tools, job.index, image, result, 0, low, high);
    }
    if (job.index < LutJobIndex::CEPHV3LINEAR) {
        InfosCEPHV2 infos(job.index, job.program, 3);
        return infos.Validate() && CephPipelineV2(tools, job.index, image, result, 0, infos, low, high);
    }
    InfosCEPHV3 infos(job.index, job.program, 3);
    return infos.Validate() && CephPipelineV3(tools, job.index, image, result, 0, infos, low, high);
}

}  // namespace

TEST(CephPipelines, EqualTheModel) {
    const Job jobs[] = {
        {LutJobIndex::CEPHV1LINEAR, 0, 12, 0.9, 0},
        {LutJobIndex::CEPHV1OPTIM, 0, 10, 0.9, 0},
        {LutJobIndex::CEPHV1OPTIM, 0, 12, 0.2, 0},
        {LutJobIndex::CEPHV2LINEAR, 1002, 12, 0.9, 0},
        {LutJobIndex::CEPHV2OPTIM, 1002, 8, 0.9, 0},
        {LutJobIndex::CEPHV2OPTIM, 1002, 16, 0.2, 0},
        {LutJobIndex::CEPHV2BONE, 1002, 12, 0.9, 0},
        {LutJobIndex::CEPHV2EDGES, 1001, 12, 0.9, 0},
        {LutJobIndex::CEPHV2EDGES, 1004, 16, 0.2, 0},
        // Single precision moves a sample by a level, which the tone curve may double.
        {LutJobIndex::CEPHV3BONE, 1001, 12, 0.9, 2},
        {LutJobIndex::CEPHV3EDGES, 1006, 12, 0.9, 2},
    };
    for (const Job& job : jobs) {
        const std::string name = LutJobIndexToString(job.index);
        SCOPED_TRACE(name + ", " + std::to_string(job.program) + ", " + std::to_string(job.bits) + " bits");
        BDImageMemory image;
        BDImageMemory result;
        int low = 0;
        int high = 0;
        ASSERT_TRUE(image.Create(330, 270, 1, job.bits) && result.Create(image));
        DrawHead(image, job.field);
        ASSERT_TRUE(Process(job, image, result, low, high));
        const ModelAnswer answer = AskModel(name, job.program, image, result);
        EXPECT_GE(answer.largestDifference, 0);
        EXPECT_LE(answer.largestDifference, job.largestDifference);
        EXPECT_EQ(low, answer.low);
        EXPECT_EQ(high, answer.high);
    }
}
