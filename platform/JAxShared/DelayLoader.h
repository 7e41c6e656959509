// Binds libraries only when their first function is called.
#pragma once

#include "Windows/Library.h"

enum DelayLoadNotification : unsigned
{
    dliStartProcessing = 0,
    dliNotePreLoadLibrary = 1,
    dliNotePreGetProcAddress = 2,
    dliFailLoadLib = 3,
    dliFailGetProc = 4,
    dliNoteEndProcessing = 5,
};

struct DelayLoadInfo
{
    const char* libraryName = nullptr;
    const char* functionName = nullptr;
    HMODULE module = nullptr; // once the library is loaded
};

class JAxSharedDelayLoader
{
public:
    virtual ~JAxSharedDelayLoader() = default;

    // Answers the module or the function that is asked for; null leaves it to the system.
    static void* DelayLoadHook(unsigned notification, const DelayLoadInfo& info, JAxSharedDelayLoader& loader);

protected:
    virtual HMODULE Load(const char* libraryName); // from beside the application
};
