#include "ZOSrv/Util.h"

#include "ZOSrv/Preferences.h"
#include "ZOSrv/TranscriptMgr.h"

ZOxPreferences* KAxUtil::GetPreferences()
{
    static ZOxPreferences preferences;
    return &preferences;
}

ZOxTranscriptMgr* KAxUtil::GetTranscriptMgr()
{
    static ZOxTranscriptMgr manager;
    return &manager;
}
