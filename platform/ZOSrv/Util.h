// The services that the process has once.
#pragma once

class ZOxDocManager;
class ZOxPreferences;
class ZOxTranscriptMgr;

class KAxUtil
{
public:
    static ZOxDocManager* GetDocManager();
    static ZOxPreferences* GetPreferences();
    static ZOxTranscriptMgr* GetTranscriptMgr();
};
