// Commands, cursors, menus and messages of picking.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_SELECT_CMD = 24779,
    ID_SELECT_DONE = 29830,
    ID_SELECT_OTHER = 29663,
    ID_SELECT_ENTER = 24717,
    ID_SELECT_TANGENT = 31505,

    ID_INDICATOR_SKETCH_PLACE = 34384, // of the status bar
    ID_INDICATOR_SKETCH_STATE = 34449,

    IDC_SELECT_CURSOR = 3765,
    IDC_FINISH_CURSOR = 3766,
    IDC_PICK_CURSOR = 9791,

    // Menus whose entries are added to a context menu.
    IDM_SELECT_OTHER = 2606,
    IDM_SELECT_ENTER = 2607,
    IDM_SEPARATOR = 2609,
    IDM_SELECT_TANGENT = 39599,

    MSG_SELECT_OBJECTS = 0x6050021B,
    MSG_FILE_IS_LOST = 0x6050021C,
    MSG_FILES_ARE_LOST = 0x6050021D,
    MSG_PICTURE_IS_LOST = 0x6050021E,
    MSG_ENTER_TO_FINISH = 0x60500300,
    MSG_CLICK_TO_FINISH = 0x60513D76,
    MSG_INPUT_HANDLE = 0x60514160, // what commands put into the scene
};
