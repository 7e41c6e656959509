/*
 * Finds the open document whose serial number, cut to 32 bits, equals the given one, and lists
 * what its file and those of its components lack. The list is emptied first, so an unknown number
 * gives an empty one.
 */
#include "ZOSrv/SaveReasons.h"

#include "ZOSrv/App.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "tqu/TxnMgr.h"

void zosrv::GetDbSaveReasons(uint32_t databaseId, std::vector<std::pair<std::wstring, bool>>& reasons)
{
    reasons.clear();
    const ZOxApp* const app = ZOxApp::Get();
    const ZOxSceneDoc* const found =
        app ? app->FindDocument([&](const ZOxSceneDoc& each) { return uint32_t(each.GetSerial()) == databaseId; })
            : nullptr;
    if (!found)
        return;
    const ZOxSceneDoc& document = *found;
    if (document.HasUnsavedSteps()) {
        const std::vector<const TQuTxn*> steps = TQuTxnMgr::GetDoneTxns(&document.GetTQuDb());
        reasons.emplace_back(steps.empty() ? std::wstring() : steps.back()->GetName(), true); // none: all was undone
    }
    // A component with unsaved steps is listed also when the document itself has none.
    for (const ZOxSceneDoc* component : KAxUtil::GetDocManager()->GetComponents(document))
        if (component->HasUnsavedSteps())
            reasons.emplace_back(component->GetTitle(), false);
}
