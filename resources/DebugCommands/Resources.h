// Developer tools.
#pragma once

#include "Windows/Types.h"

// Ids of two message texts, for profile tags and feature versions.
enum : UINT
{
    MSG_FIX_PROFILE_TAGS = 0x604B298A,
    MSG_UPDATE_FEATURE_VERSION = 0x604B2984,
};
