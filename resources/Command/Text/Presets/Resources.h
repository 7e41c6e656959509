// Why a preset of the text formatting dialog is refused.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    MSG_TEXT_PRESET_HAS_FILL = 0x60513F64,
    MSG_TEXT_PRESET_UNREADABLE = 0x60513F6A,
};
