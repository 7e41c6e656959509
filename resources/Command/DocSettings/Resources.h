// Commands that exchange styles between a document and the style library.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_PURGE_STYLES = 29630,
    ID_SAVE_STYLES = 29631,
    ID_UPDATE_STYLES = 29632,
};
