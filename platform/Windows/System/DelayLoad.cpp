/*
 * Finds a function by asking the notify hook, the system and the failure hook in turn, first for
 * the library and then for the function. The two hooks hold for the whole process: a
 * DelayLoadHooks object installs its pair and puts the former one back, so nested objects must end
 * in the reverse order of their creation.
 */
#include "Windows/System/DelayLoad.h"

#include <utility>

namespace {

DelayLoadHook s_notifyHook = nullptr, s_failureHook = nullptr;

void* Ask(DelayLoadHook hook, unsigned notification, const DelayLoadInfo& info)
{
    return hook ? hook(notification, info) : nullptr;
}

} // namespace

DelayLoadHooks::DelayLoadHooks(DelayLoadHook notify, DelayLoadHook failure)
    : m_notifyBefore(std::exchange(s_notifyHook, notify)), m_failureBefore(std::exchange(s_failureHook, failure))
{
}

DelayLoadHooks::~DelayLoadHooks()
{
    s_notifyHook = m_notifyBefore;
    s_failureHook = m_failureBefore;
}

void* BindFunction(const char* libraryName, const char* functionName)
{
    DelayLoadInfo info{libraryName, functionName};
    info.module = static_cast<HMODULE>(Ask(s_notifyHook, dliNotePreLoadLibrary, info));
    if (!info.module && std::filesystem::path(libraryName).is_absolute()) // a name alone may be a file of the user's
        info.module = LoadLibrary(libraryName);
    if (!info.module)
        info.module = static_cast<HMODULE>(Ask(s_failureHook, dliFailLoadLib, info));
    if (!info.module)
        return nullptr;

    // From here on the hooks find the module in info, whoever supplied it.
    if (void* function = Ask(s_notifyHook, dliNotePreGetProcAddress, info))
        return function;
    void* function = GetProcAddress(info.module, functionName);
    return function ? function : Ask(s_failureHook, dliFailGetProc, info);
}
