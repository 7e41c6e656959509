// The services that the process has once.
#pragma once

#include <string>

class ZOxDocManager;
class ZOxPreferences;
class ZOxPrivateEventQueueMgr;
class ZOxTranscriptMgr;

class KAxUtil
{
public:
    static ZOxDocManager* GetDocManager();
    static ZOxPreferences* GetPreferences();
    static ZOxTranscriptMgr* GetTranscriptMgr();
    static ZOxPrivateEventQueueMgr* GetPrivateEventQueueMgr();

    // Whether the drawing in the other program's format comes from this application.
    static bool IsZedadaroKdrFile(const std::wstring& path);
};
