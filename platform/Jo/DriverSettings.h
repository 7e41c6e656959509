// How the graphics driver is to work, in all windows.
#pragma once

class JOxDriverSettings
{
public:
    // Ray tracing on the graphics card, where there is one that can do it.
    static bool GetEnableHydra();
    static void SetEnableHydra(bool enable);
};
