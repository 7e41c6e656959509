/*
 * Answers two steps of delay loading: the loader supplies the library, and the functions are then
 * looked up in it. Null leaves a step to the default handling.
 */
#include "JAxShared/DelayLoader.h"

void* JAxSharedDelayLoader::DelayLoadHook(unsigned notification, const DelayLoadInfo& info,
                                          JAxSharedDelayLoader& loader)
{
    if (notification == dliNotePreLoadLibrary)
        return loader.Load(info.libraryName);
    if (notification == dliNotePreGetProcAddress && info.module)
        return GetProcAddress(info.module, info.functionName);
    return nullptr;
}
