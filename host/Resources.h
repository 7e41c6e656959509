// Commands, menus and messages of the host.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDR_MAIN_FRAME = 2, // the menu bar and its keys; host/menus holds their parts

    ID_FILE_NEW = 0xE100,
    ID_FILE_OPEN = 0xE101,
    ID_FILE_CLOSE = 0xE102,
    ID_FILE_SAVE = 0xE103,
    ID_FILE_SAVE_AS = 0xE104,
    ID_APP_EXIT = 0xE141,

    ID_NEXT_DOCUMENT = 0xE207,

    MSG_MAKE_SOLID = 0xE00F0001,
    MSG_NO_PART = 0xE00F0002,
    MSG_SAVE_CHANGES = 0x600F0003,
    MSG_SKETCH = 0xE00F0004,
    MSG_NO_SKETCH = 0xE00F0005,
    MSG_NO_BLOCK = 0xE00F0006,
    MSG_BLOCK_IN_ITSELF = 0xE00F0007,
    MSG_NO_PICTURE = 0xE00F0008,
    MSG_MAKE_SCAN = 0xE00F0020,
    MSG_NO_TRANSLATOR = 0xE00F0021,
};
