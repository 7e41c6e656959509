// Messages of static controls and what they tell their parents.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    STM_SETICON = 0x170,
    STM_GETICON = 0x171,
    STM_SETIMAGE = 0x172, // wParam: IMAGE_..., lParam: the handle, which stays the caller's
    STM_GETIMAGE = 0x173
};

// Notifications, in the high word of WM_COMMAND's wParam; only with SS_NOTIFY.
enum : UINT
{
    STN_CLICKED = 0,
    STN_DBLCLK = 1,
    STN_ENABLE = 2,
    STN_DISABLE = 3
};
