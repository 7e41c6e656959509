// The report of what couldn't be done.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDD_ERROR_REPORT_CANCEL = 332,
    IDC_ERROR_TEXT,
};
