/*
 * Finds the label under which the browser of an object's own document lists it, and gives an empty
 * string as soon as one step finds nothing.
 */
#include "Control/Hosted/ActivatorContext.h"

#include "QE/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

std::wstring QVxActivatorContext::GetBrowserLabel(const TQuRef<TQuIDed>& object)
{
    const ZOxSceneDoc* document = object ? KAxDocUtil::DocumentOf(object) : nullptr;
    QExDocManager* browser = document ? QExDocManager::Of(document->GetTQuDb()) : nullptr;
    const TQuRef<QExEntry> entry = browser ? browser->FindPath(object).Entry() : nullptr;
    return entry ? entry->GetLabel() : std::wstring();
}
