// The dialog of Select Other.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDD_SELECT_OTHER = 9711,
    IDC_SELECT_OTHER_LIST = 9756,
};
