// What the spell checker says.
#pragma once

#include "Windows/Types.h"

enum : UINT {
    MSG_NO_CUSTOM_DICTIONARY = 0x605006F2, // with its path
    MSG_CUSTOM_DICTIONARY_NOT_READ = 0x60500736, // with its path
    MSG_CUSTOM_DICTIONARY_MISSING = 0x60513DAE,
    MSG_CUSTOM_DICTIONARY_PROTECTED = 0x605006FB,
};
