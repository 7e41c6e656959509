// The services that the process has once.
#pragma once

class ZOxPreferences;
class ZOxTranscriptMgr;

class KAxUtil
{
public:
    static ZOxPreferences* GetPreferences();
    static ZOxTranscriptMgr* GetTranscriptMgr();
};
