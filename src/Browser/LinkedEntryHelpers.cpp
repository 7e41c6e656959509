#include "Browser/LinkedEntryHelpers.h"

#include "MFC/App.h"
#include "Scene/Special/Linked/OleLinkEmbedEntrySelection.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/OleClientItem.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"

bool OLEEntryHelper::Activate(const TQuRef<QExEntry>& entry, const QExContext& context) const
{
    const ZOxSceneDoc* document = DocumentOf(context);
    const auto linked = TQuRefCast<QVxOleLinkEmbedEntry>(entry);
    if (!document || !linked)
        return false;
    if (!IsInScope(context))
        return true;
    ZOxOleClientItem* item = linked->GetCntrItem();
    if (const std::wstring file = item->GetLinkedZedadaroSourceFileName(); !file.empty()) {
        // What another document of the application shows is opened there.
        const std::wstring name = item->GetDisplayName(true);
        const ZOxSceneDoc* source = KAxUtil::GetDocManager()->FindDocument(file);
        item = source ? source->GetCntrItemByPath(name.substr(0, name.find(L'!'))) : nullptr;
        if (!item)
            return false;
        item->AddOLEEditingCntrItem(document->GetPathName(), name);
    }
    const CWaitCursor wait;
    item->DoVerb(item->GetClassID() == ZOxOleClientItem::kPackageClass ? ZOxOleClientItem::Primary
                                                                       : ZOxOleClientItem::Open);
    return true;
}

SmartPtr<JAxSelection> OLEEntryHelper::Select(const TQuRef<QVxOleLinkEmbedEntry>& entry, const QExAbsPath& path) const
{
    return MakeCounted<QVxOleLinkEmbedEntrySelection>(entry->GetCntrItem(), path);
}
