/*
 * Keeps a record for each linked item, made when somebody asks for it or when monitoring starts,
 * and notes in it whether the file has changed.
 */
#include "ZOSrv/LinkManager.h"

#include "ZOSrv/OleClientItem.h"
#include "ZOSrv/SceneDoc.h"

const ZOxLinkInfo* ZOxLinkManager::GetLinkInfo(uint32_t itemNumber)
{
    const ZOxOleClientItem* item = m_document->GetCntrItem(itemNumber);
    if (!item || !item->IsLink())
        return nullptr;
    ZOxLinkInfo& info = m_links[itemNumber];
    // A new record has no source yet; once filled, the name stays until StartMonitor replaces it.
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
    if (const auto found = m_links.find(itemNumber); found != m_links.end())
        found->second.hasChanged = hasChanged;
}
