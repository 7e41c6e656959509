// The panel that the tests of panels use.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDD_BLOCK_PANEL = 20101,

    IDC_PANEL_FACE = 201,
    IDC_PANEL_EDGE,
    IDC_PANEL_HEIGHT,
    IDC_PANEL_WIDTH,
    IDC_PANEL_HOLLOW,
    IDC_PANEL_NOTE,
    IDC_PANEL_ROWS,
    IDC_PANEL_APPLY = 2711,
};
