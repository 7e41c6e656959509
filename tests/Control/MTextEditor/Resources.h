// The ids of the dialogs that the tests of the text editor use.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDD_HINT = 20201,
    IDC_NO_MORE_HINTS = 401,
};
