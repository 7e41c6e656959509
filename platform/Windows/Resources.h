// The ids of the texts and menus that the controls bring along.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDR_TEXT_MENU = 101,
    ID_TEXT_UNDO = 102,
    ID_TEXT_CUT,
    ID_TEXT_COPY,
    ID_TEXT_PASTE,
    ID_TEXT_DELETE,
    ID_TEXT_SELECT_ALL,
};
