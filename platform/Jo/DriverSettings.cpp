#include "Jo/DriverSettings.h"

namespace {
bool theHydraIsEnabled = false;
}

bool JOxDriverSettings::GetEnableHydra()
{
    return theHydraIsEnabled;
}

void JOxDriverSettings::SetEnableHydra(bool enable)
{
    theHydraIsEnabled = enable;
}
