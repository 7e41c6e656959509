// Developer tools.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDD_DEBUG_REPORT = 2749,
    IDC_DEBUG_REPORT_TEXT = 2994,
    IDC_DEBUG_REPORT_COPY = 2897,
};
