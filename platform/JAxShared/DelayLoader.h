// Finds the libraries that are loaded late.
#pragma once

#include "Windows/System/DelayLoad.h"

class JAxSharedDelayLoader
{
public:
    virtual ~JAxSharedDelayLoader() = default;

    // What a module's own hook answers, with its loader.
    static void* DelayLoadHook(unsigned notification, const DelayLoadInfo& info, JAxSharedDelayLoader& loader);

protected:
    virtual HMODULE Load(const char* libraryName) = 0;
};
