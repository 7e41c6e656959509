/*
 * Finds the folder entry among the direct children of the browser's root. The first of its class
 * counts; without a document or browser the path is empty.
 */
#include "JuSrv/PluvoFolderEntry.h"

#include "QE/DocManager.h"
#include "ZOSrv/SceneDoc.h"

TQU_TRANSIENT_META_IMPL(JUxPluvoFolderEntry, QExEntry)

QExAbsPath JUxPluvoFolderEntry::GetPluvoFolderPath(ZOxSceneDoc* document)
{
    if (const QExDocManager* browser = document ? QExDocManager::Of(document->GetTQuDb()) : nullptr)
        for (const TQuRef<QExEntry>& entry : browser->GetRoot()->GetChildren())
            if (TQuRefCast<JUxPluvoFolderEntry>(entry))
                return entry->BuildPaths().front();
    return {};
}
