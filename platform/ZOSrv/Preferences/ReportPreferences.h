// How the application tells what it has computed.
#pragma once

#include "ZOSrv/Preferences/Preferences.h"

class ZOxReportPreferences : public ZOxPreferenceGroup
{
public:
    ZOxReportPreferences() : ZOxPreferenceGroup(L"Report") {}

    // Products of inertia are the integrals of xy, yz and zx. Otherwise they have the other sign, as in the tensor.
    bool GetPosIntConvention() const { return GetFlag(L"PositiveIntegrals", false); }

    // --- For other modules
    void SetPosIntConvention(bool positive) { SetFlag(L"PositiveIntegrals", positive); }
};
