// The commands that weld the components of an assembly, and describe welds by symbols.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_FILLET_WELD = 20861,
    ID_GROOVE_WELD = 20862,
    ID_COSMETIC_WELD = 20863,
    ID_WELDING_SYMBOL = 20864,
    ID_EDIT_WELD = 20865, // the selected one

    MSG_PICK_FIRST_FACES = 0xE00F0861,
    MSG_PICK_SECOND_FACES = 0xE00F0862,
    MSG_PICK_WELDED_EDGES = 0xE00F0863,
    MSG_PICK_WELD_START = 0xE00F0864,
    MSG_PICK_WELD_END = 0xE00F0865,
    MSG_PICK_FILL_DIRECTION = 0xE00F0866,
    MSG_PICK_WELDS = 0xE00F0867,
};
