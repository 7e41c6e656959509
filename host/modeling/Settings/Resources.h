// The sheet that sets up a document.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_DOCUMENT_SETTINGS = 20190,
};

enum : uint32_t
{
    MSG_DOCUMENT_SETTINGS = 0x600F0090,
};
