// The pictures of profiles.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDI_PROFILE_TRANSACTION = 356,
};
