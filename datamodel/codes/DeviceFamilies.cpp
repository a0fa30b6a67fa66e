#include "datamodel/codes/DeviceFamilies.h"

int DeviceFamilyToSensorClass(int deviceFamily) {
    switch (deviceFamily) {
        case 12:
            return 3;  // QVT_3
        case 13:
            return 4;  // QVT_4
        case 14:       // QVT_5HS
        case 15:
            return 5;  // QVT_5HR
        case 16:       // QVT_6
        case 17:       // QVT_6A
        case 20:       // QVT_6_FLASH
        case 21:
            return 6;  // QVT_6A_FLASH
        case 18:       // QVT_7
        case 19:       // QVT_7A
        case 22:       // QVT_7_FLASH
        case 23:
            return 7;  // QVT_7A_FLASH
        case 25:       // QVT_8
        case 26:
            return 8;  // QVT_8_V2
        case 54:       // QVT_9
        case 56:
            return 9;  // QVT_9A
        default:
            return -1;
    }
}

bool IsQvt5Family(int deviceFamily) { return DeviceFamilyToSensorClass(deviceFamily) == 5; }
bool IsQvt6Family(int deviceFamily) { return DeviceFamilyToSensorClass(deviceFamily) == 6; }
bool IsQvt7Family(int deviceFamily) { return DeviceFamilyToSensorClass(deviceFamily) == 7; }
bool IsQvt8Family(int deviceFamily) { return DeviceFamilyToSensorClass(deviceFamily) == 8; }
bool IsQvt9Family(int deviceFamily) { return DeviceFamilyToSensorClass(deviceFamily) == 9; }
