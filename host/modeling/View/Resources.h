// The dialog of colour schemes, and its command.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_COLORS = 20100,
    IDD_COLORS = 20101,
};
