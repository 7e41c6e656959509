// Icons of the model browser that other trees show too.
#pragma once

#include "QE/Resources.h"

struct QVxBrowserUtil
{
    static constexpr UINT WeldBeadsIcon = IDI_WELD_BEADS;
};
