// Dialogs and messages of the module.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDD_LENGTH = 20001,
    IDC_LENGTH_NAME = 20002,
    IDC_LENGTH_VALUE = 20003,

    MSG_SET_PARAMETER = 0xE00F0101,
};
