// The dialog of the tests of dialogs beside the view.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDD_GRID = 5301,
    IDC_GRID_SHOWN = 5302,
    IDC_GRID_SIZE = 5303,
    IDC_GRID_LINES = 5304,
    IDC_GRID_LINES_SPIN = 5305,
};
