/*
 * Keeps what is known of a document's links and reads their pictures again when the files differ
 * from what is saved. Outdated items are found by comparing contents, not by the hasChanged flag,
 * then updated together in one transaction, after which the views are redrawn.
 */
#include "ZOSrv/Linked/LinkManager.h"

#include "ZOSrv/AfterStep.h"
#include "ZOSrv/App.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "tqu/TxnMgr.h"

const ZOxLinkInfo* ZOxLinkManager::GetLinkInfo(uint32_t itemNumber)
{
    const ZOxOleClientItem* item = m_document->GetCntrItem(itemNumber);
    if (!item || !item->IsLink())
        return nullptr;
    ZOxLinkInfo& info = m_links[itemNumber];
    if (info.source.empty())
        info.source = item->GetDisplayName(true);
    return &info;
}

void ZOxLinkManager::StartMonitor(const ZOxOleClientItem& item, bool hasChanged)
{
    m_links[item.GetItemNumber()] = {item.GetDisplayName(true), true, hasChanged};
}

void ZOxLinkManager::OnChangedID(uint32_t itemNumber, bool hasChanged)
{
    // Numbers without a record are ignored, so a change told before GetLinkInfo or StartMonitor
    // leaves no trace.
    if (const auto found = m_links.find(itemNumber); found != m_links.end())
        found->second.hasChanged = hasChanged;
}

void ZOxLinkManager::UpdateLinks()
{
    // Gathered first, so that no preview is taken back and no transaction started when nothing is
    // outdated.
    std::vector<ZOxOleClientItem*> outdated;
    for (POSITION position = m_document->GetStartPosition(); position;)
        if (ZOxOleClientItem* item = m_document->GetNextClientItem(position); item->IsPictureOutdated())
            outdated.push_back(item);
    if (outdated.empty())
        return;
    TQuTxnMgr::TakeBackPreviews();
    uint32_t transaction = 0;
    // Nothing has been altered yet, so the same items are found outdated at the next call.
    if (TQuTxnMgr::StartTxn(nullptr, {}, transaction).IsError())
        return;
    for (ZOxOleClientItem* item : outdated)
        item->UpdateLink(); // a file that is still being written is read the next time
    TQuTxnMgr::CommitTxn(transaction);
    m_document->UpdateAllViews();
    // Assemblies have views of their own, which the document's UpdateAllViews call isn't made on.
    for (ZOxSceneDoc* assembly : KAxUtil::GetDocManager()->GetAssemblies(*m_document))
        assembly->UpdateAllViews();
    ZOxAfterStep::Schedule();
}

void ZOxLinkManager::UpdateAllLinks()
{
    if (TQuTxnMgr::GetCurrentTxn()) // a command is in the middle of a change
        return;
    for (const ZOxSceneDoc* document : ZOxApp::Get()->GetAllDocuments())
        document->GetLinkManager()->UpdateLinks();
}
