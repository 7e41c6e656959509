// Functions of libraries that are loaded when the first of them is called.
#pragma once

#include "Windows/System/Library.h"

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

// Answers the module or the function that is asked for; null leaves it to the system.
using DelayLoadHook = void* (*)(unsigned notification, const DelayLoadInfo& info);

// Asks the one hook before the system looks, the other when it found nothing. For static objects.
class DelayLoadHooks
{
public:
    DelayLoadHooks(DelayLoadHook notify, DelayLoadHook failure);
    DelayLoadHooks(const DelayLoadHooks&) = delete;
    DelayLoadHooks& operator=(const DelayLoadHooks&) = delete;
    ~DelayLoadHooks();

private:
    DelayLoadHook m_notifyBefore;
    DelayLoadHook m_failureBefore;
};

void* BindFunction(const char* libraryName, const char* functionName); // null: there is none
