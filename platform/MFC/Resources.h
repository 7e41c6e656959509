// The ids of the texts, dialogs and controls that the class library brings along.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDS_OPEN_FILE = 0xF000,
    IDS_SAVE_FILE = 0xF001,
    IDS_ALL_FILES = 0xF002, // the filter of a file prompt
    IDS_OK = 0xF011,
    IDS_CANCEL = 0xF012,
    IDS_APPLY = 0xF013,
    IDS_UNKNOWN_TYPE = 0xF095, // of an object
    IDS_CHANGE_SOURCE = 0xF096,
    IDS_WRONG_SOURCE = 0xF097,

    IDS_ENTER_INTEGER = 0xF110,
    IDS_ENTER_NUMBER = 0xF111,
    IDS_ENTER_INTEGER_BETWEEN = 0xF112,
    IDS_ENTER_NUMBER_BETWEEN = 0xF113,
    IDS_ENTER_POSITIVE_INTEGER = 0xF116,

    IDD_AVI_OPTIONS = 0xF200,
    IDC_AVI_COMPRESSORS = 0xF201,

    AFX_IDC_TAB_CONTROL = 0x3020, // with the tabs of a property sheet
};
