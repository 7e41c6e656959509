/*
 * Lists the styles whose version in the document has an update status other than NoChanges, with
 * Yes as the first action for each. OnOK sends the given styles and those to overwrite to the
 * document in one request.
 */
#include "Control/Styles/DeepCacheStylesDialog.h"

#include "Control/Styles/Library/Resources.h"
#include "QvSrv/Style/StyleRequests.h"
#include "ZOSrv/SceneDoc.h"

IMPLEMENT_DYNAMIC(QVxDeepCacheStylesDialog, QVxManageStylesDialog)

void QVxDeepCacheStylesDialog::InitializeDialog()
{
    InitializeColumns(MSG_CACHE_STYLES_TITLE, MSG_CACHE_STYLES_EXPLANATION, MSG_CACHE_STYLES_ACTION);
}

// Lists the document's own, wherever the library's version differs from it.
bool QVxDeepCacheStylesDialog::ShowStyleInList(const TQuRef<ZOxStyle>& style, TQuRef<ZOxStyle>& shown) const
{
    // A style that is cached already is judged by what the caller has put into shown.
    if (!style->IsCached())
        shown = KUxStylesManager::FindStyle(m_document->GetTQuDb(), {style->GetCollectionName(), style->GetStyleName()},
                                            StylesOfDocument);
    return shown && shown->GetUpdateStatus() != ZOxStyle::NoChanges;
}

QVxManageStylesDialog::eListActions QVxDeepCacheStylesDialog::GetFirstAction(const ZOxStyle&) const
{
    return Yes;
}

UINT QVxDeepCacheStylesDialog::GetIDD() const
{
    return IDH_CACHE_STYLES;
}

void QVxDeepCacheStylesDialog::OnOK()
{
    if (IsListOutdated())
        return;
    QVxCacheStyleRequest request(m_givenStyles, StylesToOverwrite());
    const JAxResult result = m_document->ProcessChangeRequest(request);
    // Added with |= so that an earlier true isn't lost.
    m_hasUnloadedLibrary |= request.UnloadedStylesLibrary();
    Finish(result);
}
