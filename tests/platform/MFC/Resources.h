// The ids of the dialogs that the tests of the class library use.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDD_EVERY_CONTROL = 20001,
    IDD_VALUES = 20002,

    IDC_NAME = 101,
    IDC_SIZE,
    IDC_NOTES,
    IDC_SOLID,
    IDC_SURFACE,
    IDC_VISIBLE,
    IDC_KIND,
    IDC_MATERIAL,
    IDC_SHAPE,
    IDC_LAYERS,
    IDC_PARTS,
    IDC_TREE,
    IDC_TABS,
    IDC_OPACITY,
    IDC_STEPS,
    IDC_STEPS_SPIN,
    IDC_PROGRESS,
    IDC_LOCKED,
    IDC_PICTURE,
    IDC_DISABLED_KIND,

    IDI_CUBE = 201,
};
