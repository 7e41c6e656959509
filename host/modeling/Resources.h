// Dialogs and messages of the module.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    // The fields of a dialog are numbered on from the dialog itself: 20001 here is followed by
    // 20002 and 20003.
    IDD_LENGTH = 20001,
    IDC_LENGTH_NAME = 20002,
    IDC_LENGTH_VALUE = 20003,

    IDD_VALUES = 20011,
    IDC_VALUES_DISTANCE = 20012,
    IDC_VALUES_THICKNESS = 20013,
    IDC_VALUES_SCALE = 20014,
    IDC_VALUES_STACK = 20015,
    IDC_VALUES_HEARD = 20016,

    MSG_SET_PARAMETER = 0xE00F0101,
};
