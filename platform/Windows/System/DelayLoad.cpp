#include "Windows/System/DelayLoad.h"

#include <utility>

namespace {

DelayLoadHook theNotifyHook = nullptr, theFailureHook = nullptr;

void* Ask(DelayLoadHook hook, unsigned notification, const DelayLoadInfo& info)
{
    return hook ? hook(notification, info) : nullptr;
}

} // namespace

DelayLoadHooks::DelayLoadHooks(DelayLoadHook notify, DelayLoadHook failure)
    : m_notifyBefore(std::exchange(theNotifyHook, notify)), m_failureBefore(std::exchange(theFailureHook, failure))
{
}

DelayLoadHooks::~DelayLoadHooks()
{
    theNotifyHook = m_notifyBefore;
    theFailureHook = m_failureBefore;
}

void* BindFunction(const char* libraryName, const char* functionName)
{
    DelayLoadInfo info{libraryName, functionName};
    info.module = static_cast<HMODULE>(Ask(theNotifyHook, dliNotePreLoadLibrary, info));
    if (!info.module)
        info.module = LoadLibrary(libraryName);
    if (!info.module)
        info.module = static_cast<HMODULE>(Ask(theFailureHook, dliFailLoadLib, info));
    if (!info.module)
        return nullptr;

    if (void* function = Ask(theNotifyHook, dliNotePreGetProcAddress, info))
        return function;
    void* function = GetProcAddress(info.module, functionName);
    return function ? function : Ask(theFailureHook, dliFailGetProc, info);
}
