// What documents are made up of, counted for developers.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    MSG_COUNT_NODES = 0x604B28B3,
    MSG_OTHER_NODE_COUNT = 0xE04B29DD,
    MSG_COUNTS_NOT_WRITTEN = 0x604B29E4,
};
