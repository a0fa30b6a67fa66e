#pragma once

// How the cephalometric jobs prepare a picture. Each generation has its own way; what they share is the
// order: correct the raw image, give a bright one a tone curve, bring out what the job is for, and find the
// window in which the result is shown.

#include "imaging/bdcodec/BDBuffer.h"
#include "imaging/buffertools/BufferTools.h"
#include "processing/algorithms/InfosCeph.h"

// All of them read one channel of the input and write it into the output, which has the same format. Jobs are
// LUT-job indices. After a failure the window is left alone and the channel may hold anything.

// CEPHV1LINEAR and CEPHV1OPTIM; this generation never learned the other two.
bool CephPipelineV1(const BufferTools* tools, int lutJobIndex, const BDBuffer2D& input,
                    const BDBuffer2D& output, int channel, int& low, int& high);
// The CEPHV2 and CRCEPH jobs.
bool CephPipelineV2(const BufferTools* tools, int lutJobIndex, const BDBuffer2D& input,
                    const BDBuffer2D& output, int channel, const InfosCEPHV2& infos, int& low, int& high);
// The CEPHV3 jobs and CEPHV4LINEAR.
bool CephPipelineV3(const BufferTools* tools, int lutJobIndex, const BDBuffer2D& input,
                    const BDBuffer2D& output, int channel, const InfosCEPHV2& infos, int& low, int& high);
