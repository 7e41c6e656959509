// The ids of the texts that the class library brings along.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDS_OK = 0xF001,
    IDS_CANCEL = 0xF002,
    IDS_APPLY = 0xF003,
    IDS_CLOSE = 0xF004,

    IDS_ENTER_INTEGER = 0xF110,
    IDS_ENTER_NUMBER = 0xF111,
    IDS_ENTER_INTEGER_BETWEEN = 0xF112,
    IDS_ENTER_NUMBER_BETWEEN = 0xF113,
    IDS_ENTER_SHORTER_TEXT = 0xF114,
    IDS_ENTER_POSITIVE_INTEGER = 0xF116,
    IDS_ENTER_POSITIVE_INTEGER_BETWEEN = 0xF117,
};
