#pragma once

// Generations of intra-oral sensors among the device families (numbers 0 to 57).

bool IsQvt5Family(int deviceFamily);
bool IsQvt6Family(int deviceFamily);
bool IsQvt7Family(int deviceFamily);
bool IsQvt8Family(int deviceFamily);
bool IsQvt9Family(int deviceFamily);

// 3 to 9; -1 for a family that is no intra-oral sensor.
int DeviceFamilyToSensorClass(int deviceFamily);
