// How the file of a part or an assembly is to be opened.
#pragma once

#include "ZOSrv/AppletManager.h"

class ZOxPartAssemblyFileOptions : public ZOxFileOptions
{
public:
    // An assembly, and those that it shows, without the contents of their components.
    bool GetOpenInLWGMode() const { return m_isLightweight; }
    void SetOpenInLWGMode(bool isLightweight) { m_isLightweight = isLightweight; }

private:
    bool m_isLightweight = false;
};
