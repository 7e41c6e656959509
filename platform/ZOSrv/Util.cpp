/*
 * Holds the services that exist once per process, each as a static local that is built at its
 * first call, and adds a few lookups that use them or the file system. Callers get plain pointers
 * and must not delete them.
 */
#include "ZOSrv/Util.h"

#include "JAx/Util.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocTemplate.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/PrivateEventQueueMgr.h"
#include "ZOSrv/TranscriptMgr.h"

#include <fstream>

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

ZOxPrivateEventQueueMgr* KAxUtil::GetPrivateEventQueueMgr()
{
    static ZOxPrivateEventQueueMgr manager;
    return &manager;
}

const ZOxDocTemplate* KAxUtil::GetDocTemplate(const JAxGUID& subType)
{
    for (const ZOxDocTemplate& each : ZOxDocTemplate::GetAll())
        if (each.subType == subType)
            return &each;
    return nullptr;
}

std::wstring KAxUtil::GetWorkspace()
{
    const std::vector<std::wstring> locations = GetPreferences()->GetProjectPreferences()->GetLocations();
    // The first configured location wins; without one it is the folder that contains the project
    // file.
    return locations.empty() ? FromPath(ToPath(JAx::GetProjectFile()).parent_path()) : locations.front();
}

// The first line of such a file tells who wrote it.
bool KAxUtil::IsZedadaroKdrFile(const std::wstring& path)
{
    std::ifstream file{ToPath(path)};
    std::string format, writer;
    // A file that can't be opened or has fewer than two words fails the extraction and gives
    // false. "KDR Zedadaro 7" passes, "KDR Other" doesn't.
    return file >> format >> writer && format == "KDR" && writer == "Zedadaro";
}
