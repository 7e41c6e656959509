// The dialog of notes, and what undo calls the changes of texts.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDD_NOTE = 20151,
    IDC_NOTE_TEXT = 20152,
    IDC_NOTE_PARAMETER = 20153,
    IDC_NOTE_INSERT = 20154,

    MSG_TEXT_ALONG = 0xE00F0191,
    MSG_FORMAT_TEXT = 0xE00F0192,
};
