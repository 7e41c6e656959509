// What the user has chosen for the part or assembly that is being opened.
#pragma once

#include "ZOSrv/AppletManager.h"

class ZOxPartAssemblyFileOptions : public ZOxFileOptions
{
public:
    explicit ZOxPartAssemblyFileOptions(std::wstring modelState = {}) : m_modelState(std::move(modelState)) {}

    const std::wstring& GetAlternateRep() const { return m_modelState; } // empty: the primary one

    // An assembly, and those that it shows, without the contents of their components.
    bool GetOpenInLWGMode() const { return m_isLightweight; }
    void SetOpenInLWGMode(bool isLightweight) { m_isLightweight = isLightweight; }

private:
    std::wstring m_modelState;
    bool m_isLightweight = false;
};
