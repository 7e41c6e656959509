// The prompt for a workbook with points.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDD_POINTS_FILE = 2710, // the prompt's own controls
    IDC_POINTS_OPTIONS = 9920,

    IDD_POINTS_OPTIONS = 2709,
    IDC_POINTS_WITH_LINES = 2912,
    IDC_POINTS_ALONE = 2913,
    IDC_POINTS_WITH_SPLINE = 2914,
};
