// Finds libraries of the user interface for materials, which few sessions need.
#pragma once

#include "JAxShared/DelayLoader.h"

class ZOxMaterialUIMgrDelayLoader : public JAxSharedDelayLoader
{
public:
    // The name tells debuggers whose loader it is.
    ZOxMaterialUIMgrDelayLoader(const char* name, bool looksBesideApplication)
        : m_name(name), m_looksBesideApplication(looksBesideApplication)
    {
    }

protected:
    HMODULE Load(const char* libraryName) override;

private:
    const char* m_name;
    bool m_looksBesideApplication;
};
