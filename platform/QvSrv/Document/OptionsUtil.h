// What the user prefers of drawings.
#pragma once

#include "ZOSrv/Preferences/Preferences.h"

class WIxOptionsUtil
{
public:
    // Whether new drawings get the application's own file type, or that of the other drawing program.
    static bool GetDefaultFileTypeIsQdv() { return Preferences().IsQdv(); }
    static void SetDefaultFileTypeIsQdv(bool isQdv) { Preferences().SetQdv(isQdv); }

private:
    struct Preferences : ZOxPreferenceGroup
    {
        Preferences() : ZOxPreferenceGroup(L"Drawing") {}

        bool IsQdv() const { return GetFlag(L"DefaultFileTypeIsQdv", true); }
        void SetQdv(bool isQdv) { SetFlag(L"DefaultFileTypeIsQdv", isQdv); }
    };
};
