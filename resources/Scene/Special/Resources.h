// What is called of the things in a scene that belong to applications and other modules.
#pragma once

#include "Windows/Types.h"

enum : UINT {
    ID_INTERFACE_VISIBILITY = 29636,

    MSG_CUSTOM_GRAPHICS = 0x60513C58,
    MSG_CUSTOM_OBJECTS = 0x60513C57,
    MSG_CUSTOM_OBJECT = 0x60514173,
    MSG_3D_PRINT = 0x604B2E1C,
    MSG_CLIENT_FEATURE = 0x60514212,
    MSG_A_SIDE = 0x604B2F50,

    // Computed sections. Lists of them say the same.
    MSG_SECTION_OF_PART = 0x6051418C,
    MSG_SECTION_CUT_AREA = 0x60513E08,
    MSG_SECTION_ABOVE = 0x60513E05,
    MSG_SECTION_BELOW = 0x60513E0A,
};
