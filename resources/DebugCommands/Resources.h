// Developer tools.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDD_DEBUG_REPORT = 2749,
    IDC_DEBUG_REPORT_TEXT = 2994,
    IDC_DEBUG_REPORT_COPY = 2897,

    MSG_FIX_PROFILE_TAGS = 0x604B298A,
    MSG_UPDATE_FEATURE_VERSION = 0x604B2984,
};
