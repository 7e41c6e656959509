// The window of the heads-up display's fields.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDD_HUD_FIELDS = 9667,
    IDC_HUD_EDIT = 10083,
    IDC_HUD_VALUE_EDIT = 10084, // whose place an edit of the display's callback may take
};
