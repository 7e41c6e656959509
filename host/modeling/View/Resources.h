// The dialog of colour schemes, the bar of styles, and their commands.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_COLORS = 20100,
    IDD_COLORS = 20101,
    ID_STYLES_BAR = 20102,
    IDD_STYLES_BAR = 20103,
};
