// Messages of buttons and what they tell their parents.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    BM_GETCHECK = 0xF0,
    BM_SETCHECK = 0xF1,
    BM_GETSTATE = 0xF2,
    BM_SETSTATE = 0xF3, // wParam: drawn as pressed
    BM_SETSTYLE = 0xF4, // wParam: BS_..., lParam: redraw
    BM_CLICK = 0xF5,
    BM_GETIMAGE = 0xF6,
    BM_SETIMAGE = 0xF7 // wParam: IMAGE_..., lParam: the handle, which stays the caller's
};
enum : UINT
{
    BST_UNCHECKED = 0,
    BST_CHECKED = 1,
    BST_INDETERMINATE = 2,
    BST_PUSHED = 4,
    BST_FOCUS = 8
};

// Notifications, in the high word of WM_COMMAND's wParam.
enum : UINT
{
    BN_CLICKED = 0,
    BN_DOUBLECLICKED = 5,
    BN_SETFOCUS = 6,
    BN_KILLFOCUS = 7
};
