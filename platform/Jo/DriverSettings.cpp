/*
 * Keeps one switch for the whole process, off until set.
 */
#include "Jo/DriverSettings.h"

namespace {
bool s_hydraIsEnabled = false;
}

bool JOxDriverSettings::GetEnableHydra()
{
    return s_hydraIsEnabled;
}

void JOxDriverSettings::SetEnableHydra(bool enable)
{
    s_hydraIsEnabled = enable;
}
