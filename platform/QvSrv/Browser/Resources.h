// Messages of changes to the browser.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_QV_NEW_FOLDER = 0x604B7F40,
    MSG_QV_ADD_TO_FOLDER = 0x604B7F41,
    MSG_QV_DELETE_FOLDERS = 0x604B7F42,
    MSG_QV_MOVE_ENTRIES = 0x604B7F43,
};
