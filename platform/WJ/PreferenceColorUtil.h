// The colours in which panels show what their select buttons have picked.
#pragma once

#include "JOData/Color.h"

#include <cstdint>

class QojPreferenceColorUtil
{
public:
    // 0: the first choice, 1: the second one; the others tell further choices apart, and begin again after the last.
    static JOxColor GetPreferenceColorFromIndex(uint32_t index);
};
