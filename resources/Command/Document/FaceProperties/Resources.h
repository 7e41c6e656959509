// The command that gives faces an appearance of their own.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_FACE_PROPERTIES = 29685,
    IDM_FACE_PROPERTIES = 2591,
    MSG_PICK_FACES_TO_PAINT = 0x6050008F,

    IDD_FACE_PROPERTIES = 2762,
    IDC_FACE_APPEARANCE = 10690,
};
