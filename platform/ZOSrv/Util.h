// The services that the process has once.
#pragma once

#include <string>

class ZOxDocManager;
class ZOxDocTemplate;
class ZOxPreferences;
class ZOxPrivateEventQueueMgr;
class ZOxTranscriptMgr;
struct JAxGUID;

class KAxUtil
{
public:
    static ZOxDocManager* GetDocManager();
    static ZOxPreferences* GetPreferences();
    static ZOxTranscriptMgr* GetTranscriptMgr();
    static ZOxPrivateEventQueueMgr* GetPrivateEventQueueMgr();

    static const ZOxDocTemplate* GetDocTemplate(const JAxGUID& subType); // null: there are no such documents

    static std::wstring GetWorkspace(); // the folder of the user's project; empty: there is none

    // Whether the drawing in the other program's format comes from this application.
    static bool IsZedadaroKdrFile(const std::wstring& path);
};
