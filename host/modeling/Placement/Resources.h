// Placing components, members of families, and feature templates.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_PLACE_MEMBER = 20191,
    ID_OPEN_MEMBER = 20192,
    // PlaceComponentCmd's message map uses this number both to run and to update the command.
    ID_PLACE_COMPONENT = 20193,
    ID_SET_UP_CATALOG = 20194,

    MSG_PLACE_MEMBER = 0xE00F0401,
    MSG_PLACE_COMPONENT = 0xE00F0402,
    // Shown in place of MSG_PLACE_COMPONENT while the assembly has no instances.
    MSG_PLACE_FIRST_COMPONENT = 0xE00F0403,
    MSG_COMPONENT_FILES = 0x600F0404,
    MSG_CATALOG_FOLDER = 0x600F0405,
    MSG_CATALOG_VIEWER = 0x600F0406,
};
