/*
 * Opens the linked or embedded object of an entry on a double click, and selects it on a click.
 * The way leads from the entry to its item, and for a link with a named source file on to the
 * original item.
 */
#include "Browser/LinkedEntryHelpers.h"

#include "MFC/App.h"
#include "QvSrv/Linked/OleUtil.h"
#include "Scene/Special/Linked/OleLinkEmbedEntrySelection.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"

bool OLEEntryHelper::Activate(const TQuRef<QExEntry>& entry, const QExContext& context) const
{
    const ZOxSceneDoc* document = DocumentOf(context);
    // IsInScope is false without a document, so below this line the document can be dereferenced.
    if (!IsInScope(context))
        return document != nullptr;
    const auto known = TQuRefCast<QVxOleLinkEmbedEntry>(entry);
    ZOxOleClientItem* item = known ? known->GetCntrItem() : nullptr;
    if (!item)
        return false;
    if (const std::wstring source = item->GetLinkedZedadaroSourceFileName(); !source.empty())
        item = QVxOleUtil::FindOriginal(*item, KAxUtil::GetDocManager()->FindDocument(source), *document);
    const CWaitCursor wait;
    if (item)
        QVxOleUtil::Open(*item);
    // False also when the search for the original found none, and then nothing was opened.
    return item != nullptr;
}

SmartPtr<JAxSelection> OLEEntryHelper::Select(const TQuRef<QVxOleLinkEmbedEntry>& entry, const QExAbsPath& path) const
{
    return MakeCounted<QVxOleLinkEmbedEntrySelection>(entry->GetCntrItem(), path);
}
