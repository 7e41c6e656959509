// Messages of the module.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    MSG_INSERT_DRAWING = 0xE00F0201,
    MSG_DRAWING_NOT_READ = 0xE00F0202,
    MSG_DRAWING_WITHOUT_SKETCH = 0xE00F0203,
};
