#include "ZOSrv/MVZInfo.h"

uint32_t WAxMVZInfo::s_flags = 0;

uint32_t WAxMVZInfo::Take()
{
    const uint32_t flags = s_flags;
    s_flags = 0;
    return flags;
}
