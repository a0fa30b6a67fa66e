#pragma once

// Windows and tables of the intra-oral jobs. The window of an image comes first and may leave a prepared
// picture in the temporary image, for which the table is then meant. What the analysis of an image found
// belongs to one channel of that image: the algorithm keeps it and hands it back for the table.

#include "imaging/luts/BDLut.h"
#include "processing/algorithms/InfosIntraOral.h"
#include "processing/luts/BDZone.h"

// Sample values that the curves of QVT8 and of QVT9 gamma go through. Without an analysis they follow from
// the window.
struct IntraOralBins {
    bool found = false;
    int low = 0;     // one hundredth of the samples is darker
    int high = 0;    // the brightest sample
    int peak = 0;    // the brightest sample that is not saturated
    int centre = 0;  // the peak of the bone, 0 when it did not show
};

// Whether the window of a job may come with a prepared picture. Other jobs need no temporary image.
bool MayPreparePicture(int lutJobIndex);

// The jobs of the QVT sensors. The dark value is that of the sensor, or -1. Processed becomes true when the
// temporary image holds a prepared picture, and otherwise stays.
bool ComputeIntraOralWindow(const BufferTools* tools, int lutJobIndex, const BDBuffer2D& input,
                            const BDBuffer2D& tempImage, int channel, const CornerCuts& cuts, int darkValue,
                            int& low, int& high, IntraOralBins& bins, bool& processed);
// The QVT jobs but those of QVT5.
bool FillIntraOralLutChannel(int lutJobIndex, int low, int high, const IntraOralBins& bins, BDLut& table,
                             int channel);
// The QVT5 jobs, for a sensor of 12 bits. The curve reaches full scale at the given percentage of the
// reference value.
bool FillQvt5LutChannel(int lutJobIndex, int low, int high, int darkValue, int saturationValue, BDLut& table,
                        int channel, int reference = 4000, int percent = 85);

// The CR jobs, with the values of their parameter set.
bool ComputeCrioWindow(const BufferTools* tools, int lutJobIndex, const BDBuffer2D& input,
                       const BDBuffer2D& tempImage, int channel, const CrioValues& values, int& low,
                       int& high, bool& processed);
bool FillCrioLutChannel(int lutJobIndex, int low, int high, float power, int preprocessingLevel, BDLut& table,
                        int channel);

// Stretches a finished picture of a QVT8 job that does not use the whole range; the others stay as they are.
bool PostProcessIntraOral(const BufferTools* tools, int lutJobIndex, const BDBuffer2D& output);
