// Reports to the application's makers about how commands are used. They are off here.
#pragma once

class ZOxMVZUtil
{
public:
    static bool GetMVZEnabled() { return false; }
};
