// Commands, dialogs, messages and pictures of value edits.
#pragma once

#include "Windows/Types.h"

enum : UINT {
    MSG_VALUE_NO_UNITS = 0x604B2D03,
    MSG_VALUE_OTHER_UNITS = 0x604B2D04, // the expected unit, the entered one
    MSG_VALUE_UNITS_DIFFER = 0x604B2DB1,
};
