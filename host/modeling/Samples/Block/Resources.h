// Dialogs, commands and messages of blocks.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_BLOCK = 20140,       // a command
    ID_BLOCK_TABLE = 20141, // likewise
    IDD_BLOCK_TABLE = 20142,
    IDC_BLOCK_ROWS = 20143,
    IDD_BLOCK_HOSTED = 20144,
    IDC_BLOCK_FACE = 20145,
    IDC_BLOCK_HEIGHT = 20146,

    MSG_JOIN_BLOCKS = 0xE00F0181,
    MSG_PICK_BLOCK_FACE = 0xE00F0182,
    MSG_NO_BODY_FOR_BLOCK = 0xE00F0183,
};
