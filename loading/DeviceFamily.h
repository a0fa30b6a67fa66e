#pragma once

// Which family of devices made an image. Files do not say it: it follows from the kind of image, the names
// of device and detector, and what the program that wrote the file noted down.

#include "datamodel/codes/DeviceFamilies.h"

namespace BrelmontDental::DataModule {
class InstanceDataRow;
}
namespace DataModule = BrelmontDental::DataModule;

// The row must belong to a data set, where its series and equipment are looked up. UNKNOWN for null and for
// an instance that is no image of a known kind; the generic families for devices that nobody here knows.
DeviceFamily::Enum GetDeviceFamily(const DataModule::InstanceDataRow* row);

// The family whose steps process the image: for an unknown device the one for all others of its sort.
DeviceFamily::Enum GetProcessingFamily(const DataModule::InstanceDataRow* row);
