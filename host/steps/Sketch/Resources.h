// What undo calls the changes of sketches, and what they complain about.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    MSG_SKETCH = 0xE00F0004,
    MSG_NO_SKETCH = 0xE00F0005,
    MSG_NO_BLOCK = 0xE00F0006,
    MSG_BLOCK_IN_ITSELF = 0xE00F0007,
    MSG_NO_PICTURE = 0xE00F0008,
    MSG_NO_LENGTH = 0xE00F0009,
    MSG_NO_SUCH_GEOMETRY = 0xE00F000A,
};
