#pragma once

// How the histogram of an intra-oral image gives its window: air, soft tissue, bone and enamel show as peaks,
// and the picture should end in the valley before the peaks of what is no tissue.

#include <cstdint>

#include "imaging/luts/BDHistogram.h"
#include "processing/luts/IntraOralCurves.h"

// All look at channel 0 and expect the histogram's ends, unexposed and saturated samples, to be cleared.

void ClearEndBins(BDHistogram& histogram);

// From the first to the last bin with more than the given counts; where at most one bin has that many, from
// the lowest to the highest occupied one.
void FindThresholdWindow(const BDHistogram& histogram, std::uint32_t lowCount, std::uint32_t highCount,
                         int& low, int& high);

// The threshold window, cut off at the last valley. With useWindowLow it starts where the samples get dense.
bool FindTissueWindow(const BDHistogram& histogram, std::uint32_t lowCount, std::uint32_t highCount,
                      bool useWindowLow, int& low, int& high);

// The same for the sensors whose curves go through the bins of the picture. The histogram comes with its
// ends; bins up to the dark value of the sensor do not count. The area is the number of pixels counted.
bool AnalyseSensorImage(const BDHistogram& histogram, std::int64_t area, int darkValue, int& low, int& high,
                        IntraOralBins& bins);
