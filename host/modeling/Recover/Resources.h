// What can be done about objects with which something is wrong.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    MSG_DELETE_PATIENT = 0xE00F0211,
    MSG_REDEFINE_PATIENT = 0xE00F0212,
    MSG_FIND_LOST_FILE = 0xE00F0213,
};
