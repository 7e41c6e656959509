#include "ZOSrv/MVZ.h"

ZOxMVZ::CommandEnd ZOxMVZ::s_lastEnd;

ZOxMVZ::ECommandEndReason ZOxCommandEndMVZData::GetEndReason() const
{
    if (!isByShortcut)
        return reason;
    switch (reason) {
    case ZOxMVZ::Ok:
        return ZOxMVZ::OkByShortcut;
    case ZOxMVZ::Cancel:
        return ZOxMVZ::CancelByShortcut;
    case ZOxMVZ::Apply:
        return ZOxMVZ::ApplyByShortcut;
    default:
        return reason;
    }
}
