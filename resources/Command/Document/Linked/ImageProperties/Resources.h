// The dialog that makes parts of a picture transparent.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_IMAGE_PROPERTIES = 29818,

    MSG_IMAGE_PROPERTIES = 0x60513B86,

    IDD_IMAGE_PROPERTIES = 2856,
    IDC_IMAGE_OPAQUE = 4836,
    IDC_IMAGE_MASK_COLOR = 4837,
    IDC_IMAGE_PICK_COLOR = 4838,
    IDC_IMAGE_ALPHA = 4839,
};
