// The families of units that value fields offer.
#pragma once

enum JEVxBuiltInPresetUnits : int
{
    JEVx_NO_PRESET_UNITS = 0,
    JEVx_METRIC_UNITS = 1,
    JEVx_ENGLISH_UNITS = 2,
};
