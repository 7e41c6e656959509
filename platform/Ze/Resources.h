// Names of the units of drawing standards.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDS_ZE_CENTIMETER = 20480,
    IDS_ZE_MILLIMETER,
    IDS_ZE_METER,
    IDS_ZE_INCH,
    IDS_ZE_FOOT,
    IDS_ZE_YARD,
    IDS_ZE_MILE,
    IDS_ZE_MICRON,
    IDS_ZE_KILOMETER,
};
