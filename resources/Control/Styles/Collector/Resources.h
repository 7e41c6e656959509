// The list of all styles of a collection, which the styles editor shows beside its tree.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDD_STYLES_COLLECTOR = 2733,
    IDC_STYLES_COLLECTOR_LIST = 3865,

    MSG_COLLECTOR_NAME = 0x6051404A,
    MSG_COLLECTOR_IN_USE = 0x6051404B,
    MSG_COLLECTOR_YES = 0x604B9F6A,
    MSG_COLLECTOR_NO = 0x604B9F6B,
};
