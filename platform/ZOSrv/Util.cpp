#include "ZOSrv/Util.h"

#include "ZOSrv/DocManager.h"
#include "ZOSrv/Preferences.h"
#include "ZOSrv/TranscriptMgr.h"

ZOxDocManager* KAxUtil::GetDocManager()
{
    static ZOxDocManager manager;
    return &manager;
}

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
