// The dialog for a column of a drawing's table.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDD_TABLE_COLUMN = 2701,
    IDC_COLUMN_DEFAULT_HEADING = 3154,
    IDC_COLUMN_HEADING = 3147,
    IDC_COLUMN_NAME_LEFT = 3156,
    IDC_COLUMN_NAME_CENTER = 3155,
    IDC_COLUMN_NAME_RIGHT = 3157,
    IDC_COLUMN_DATA_LEFT = 3150,
    IDC_COLUMN_DATA_CENTER = 3149,
    IDC_COLUMN_DATA_RIGHT = 3151,
};
