/*
 * Lists the OLE items of a document that come from files, one browser entry for each. Collect
 * takes the items from GetItems, uses the entry already made for an item or makes a new one, and
 * refreshes its label. Entries hold plain pointers to their items and are matched with them by
 * address.
 */
#include "QvQeObjects/OleLinkEmbedEntry.h"

#include "QvQeObjects/Resources.h"
#include "QvSrv/Linked/OleEntryRequests.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/Linked/RefdFile.h"
#include "ZOSrv/SceneDoc.h"

TQU_TRANSIENT_META_IMPL(QVxOleLinkEmbedEntry, QExEntry)
TQU_TRANSIENT_META_IMPL(QVxOleLinkEmbedFolderEntry, QVxFolderEntry)

QVxOleLinkEmbedEntry::QVxOleLinkEmbedEntry(ZOxOleClientItem* item)
    : QExEntry(item->GetDisplayName(false), item->GetSaved()), m_item(item)
{
}

void QVxOleLinkEmbedEntry::Update()
{
    // A removed item is not asked for its name any more; the entry keeps its last label.
    if (!m_item->IsRemoved())
        SetLabel(m_item->GetDisplayName(false));
}

void QVxOleLinkEmbedEntry::Rename(const std::wstring& name)
{
    m_item->GetDocument()->ProcessChangeRequest(
        *MakeCounted<QVxRenameOleLinkEmbedEntryRequest>(TQuRef<QVxOleLinkEmbedEntry>(this), name));
}

QVxOleLinkEmbedFolderEntry::QVxOleLinkEmbedFolderEntry(const TQuRef<KYxComponent>& component)
    : QVxFolderEntry(MSG_QV_LINKED_FOLDER, component)
{
}

JAxStringResource QVxOleLinkEmbedFolderEntry::GetFilter() const
{
    return MSG_QV_FILTER_DOCUMENTS;
}

std::vector<ZOxOleClientItem*> QVxOleLinkEmbedFolderEntry::GetItems() const
{
    std::vector<ZOxOleClientItem*> items;
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(GetComponent());
    // Without a document the position is null and the list stays empty, which also makes IsNeeded
    // false.
    POSITION position = document ? document->GetStartPosition() : nullptr;
    // GetNextClientItem moves the position on, also past items that are then left out.
    while (position)
        if (ZOxOleClientItem* item = document->GetNextClientItem(position); item->IsFromFile())
            items.push_back(item);
    return items;
}

std::vector<TQuRef<QExEntry>> QVxOleLinkEmbedFolderEntry::Collect()
{
    std::vector<TQuRef<QExEntry>> entries;
    for (ZOxOleClientItem* item : GetItems()) {
        TQuRef<QVxOleLinkEmbedEntry> entry;
        for (const TQuRef<QExEntry>& each : GetMadeChildren())
            if (const auto known = TQuRefCast<QVxOleLinkEmbedEntry>(each); known && known->GetCntrItem() == item)
                entry = known;
        if (!entry)
            entry = TQuNew<QVxOleLinkEmbedEntry>(*GetSegment(), item);
        entry->Update();
        entries.push_back(entry);
    }
    return entries;
}
