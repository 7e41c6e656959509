// Turning the view: the reticle, and the glass cube that stands for common views.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_ROTATE_CONSTRAINED = 24605,
    ID_ROTATE_FREE = 24645,
    // All of them change between the reticle and the glass cube.
    ID_ROTATE_FREELY = 29669,
    ID_ROTATE_TOGGLE = 34669,
    ID_ROTATE_COMMON_VIEW = 34682,

    ID_SET_COMMON_VIEW_AS_HOME = 34666,

    IDM_ROTATE = 2636,
    IDM_COMMON_VIEW = 2623,

    // What a press would do.
    IDC_ROTATE_ABOUT_HORIZONTAL = 9871,
    IDC_ROTATE_ABOUT_VERTICAL = 9872,
    IDC_ROLL = 9873,
    IDC_ROTATE_END = 2836,
    IDC_COMMON_VIEW = 2882,
    IDC_COMMON_VIEW_CLOCKWISE = 2884,
    IDC_COMMON_VIEW_ANTICLOCKWISE = 2883,

    MSG_COMMON_VIEW = 0x60513BAB,
    MSG_COMMON_VIEW_CLOCKWISE = 0x60513BAA,
    MSG_COMMON_VIEW_ANTICLOCKWISE = 0x60513BA9,
    MSG_COMMON_VIEW_ITEM = 0x60514180,
};
