// What is said of linked and embedded objects and their pictures.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDC_STRETCH_ACROSS = 4198,
    IDC_STRETCH_UPRIGHT = 4199,

    MSG_LINKED_OBJECT = 0x60514159,
    MSG_LINKED_OBJECTS = 0x60513D56,
    MSG_MOVE_PICTURE = 0x60513D40,
    MSG_STRETCH_PICTURE = 0x60513DAA,
    MSG_DELETE_LINK = 0x60513BD6,
};
