/*
 * Lets a design view be activated and renamed from the browser. Both go as requests to the
 * document of the entry, provided that it is the active server document; otherwise activation
 * returns false, and renaming is neither offered nor carried out.
 */
#include "QvQeObjects/ViewRepEntry.h"

#include "QvSrv/Document/DesignViewRequests.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

TQU_TRANSIENT_META_IMPL(QIxViewRepEntry, QExEntry)

bool QIxViewRepEntry::IsActive() const
{
    const auto view = TQuRefCast<ZOxDesignView>(GetObject());
    return view && view->IsActive();
}

ZOxSceneDoc* QIxViewRepEntry::GetEditedDocument() const
{
    ZOxSceneDoc* document = KAxDocUtil::DocumentOf(this);
    return document == KAxDocUtil::GetActiveServerDocument() ? document : nullptr;
}

bool QIxViewRepEntry::Activate(const QExAbsPath&)
{
    ZOxSceneDoc* document = GetEditedDocument();
    // The request names the view by its label and is sent also when the view is active already.
    if (document)
        document->ProcessChangeRequest(*MakeCounted<QVxActivateDesignViewRequest>(GetLabel()));
    return document != nullptr;
}

bool QIxViewRepEntry::CanRename() const
{
    return GetEditedDocument() != nullptr;
}

void QIxViewRepEntry::Rename(const std::wstring& name)
{
    if (ZOxSceneDoc* document = GetEditedDocument())
        document->ProcessChangeRequest(
            *MakeCounted<QVxRenameDesignViewRequest>(TQuRefCast<ZOxDesignView>(GetObject()), name));
}
