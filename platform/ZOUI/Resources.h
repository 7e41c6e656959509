// The pictures of the framework's own controls.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDI_MTB_OK = 301,
    IDI_MTB_CANCEL,
    IDI_MTB_APPLY,
    IDI_MTB_UNDO,
    IDI_MTB_OPTIONS,
};
