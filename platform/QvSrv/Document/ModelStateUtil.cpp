#include "QvSrv/Document/ModelStateUtil.h"

#include "QE/DocManager.h"
#include "QvQeObjects/ModelStateEntry.h"
#include "ZOSrv/SceneDoc.h"

QExAbsPath QVxModelStateUtil::FindModelStateFolderEntryPath(ZOxSceneDoc* document)
{
    const QExDocManager* browser = document ? QExDocManager::Of(document->GetTQuDb()) : nullptr;
    if (browser)
        browser->GetRoot()->GetChildren(); // makes the folder
    return browser && browser->modelStatesFolder ? browser->modelStatesFolder->BuildPaths().front() : QExAbsPath();
}

QExAbsPath QVxModelStateUtil::FindModelStateEntryPath(ZOxSceneDoc* document, uint32_t repId)
{
    QExAbsPath path = FindModelStateFolderEntryPath(document);
    if (path.IsEmpty())
        return path;
    for (const TQuRef<QExEntry>& child : path.Entry()->GetChildren())
        if (const auto state = TQuRefCast<QVxModelStateEntry>(child); state && state->GetRepID() == repId) {
            path.Push(child);
            return path;
        }
    return {};
}
