// Commands, menus and messages of the host.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDR_MAIN_FRAME = 2, // the menu bar and its keys; each area brings its own parts

    ID_FILE_NEW = 0xE100,
    ID_FILE_OPEN = 0xE101,
    ID_FILE_CLOSE = 0xE102,
    ID_FILE_SAVE = 0xE103,
    ID_FILE_SAVE_AS = 0xE104,
    ID_APP_EXIT = 0xE141,

    ID_NEXT_DOCUMENT = 0xE207,
    ID_NEW_SHEET_METAL_PART = 0xE210,
    ID_NEW_ASSEMBLY = 0xE211,
    ID_NEW_DRAWING = 0xE212,
    ID_NEW_PRESENTATION = 0xE213,

    IDB_OAK = 57344, // documents name it as the picture of an appearance
    IDB_HILLS = 57345,

    MSG_SAVE_CHANGES = 0x600F0003,
    MSG_MODEL_BROWSER = 0x600F0004,
    MSG_ALL_DOCUMENTS = 0x600F0005,
    MSG_NO_MODEL_VIEWS = 0x600F0006,
    MSG_NOT_HERE = 0x600F0007,
    MSG_NOT_OPENED = 0x600F0008,
    MSG_NO_HELP = 0x600F0009,
    MSG_LOST_LIBRARY = 0x600F000A,
    MSG_NO_TRANSLATOR = 0xE00F0021,
    MSG_NOT_A_DOCUMENT = 0xE00F0022,
};
