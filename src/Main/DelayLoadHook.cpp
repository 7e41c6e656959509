// Some libraries serve few commands: they are loaded when the first of their functions is called.
#include "ZOUI/Material/MaterialUIMgrDelayLoader.h"

namespace {

void* FindLate(unsigned notification, const DelayLoadInfo& info)
{
    static ZOxMaterialUIMgrDelayLoader loader("QvDelayLoader", true);
    return JAxSharedDelayLoader::DelayLoadHook(notification, info, loader);
}

const DelayLoadHooks s_hooks(&FindLate, &FindLate);

} // namespace
