/*
 * Gives the commands of a document access to it and to the document in whose views it is edited.
 * The selection, the edit context, the views and the UI come from that active document, while
 * GetDocument keeps returning the command's own.
 */
#include "ZOUI/Command/DocCmd.h"

#include "KU/SelectionSet.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/CmdExeCtx.h"
#include "ZOUI/Command/SceneDocUI.h"

IMPLEMENT_DYNAMIC(ZOxDocCmd, ZOxCommand)
BEGIN_MESSAGE_MAP(ZOxDocCmd, ZOxCommand)
END_MESSAGE_MAP()

IMPLEMENT_DYNAMIC(ZOxDocStateCmd, ZOxDocCmd)
BEGIN_MESSAGE_MAP(ZOxDocStateCmd, ZOxDocCmd)
END_MESSAGE_MAP()

ZOxSceneDoc* ZOxDocCmd::GetActiveDocument() const
{
    // It stays there while the user is in another window.
    const ZOxSceneDocUI* ui = GetRunningUI();
    // Outside a run there is no running UI, so the document is looked up afresh.
    return ui ? ui->GetDocument() : KAxDocUtil::GetEditingDocument(m_document);
}

ZOxSceneDocUI* ZOxDocCmd::GetDocUI() const
{
    return GetActiveDocument()->UI();
}

SmartPtr<ZOxSelectionSet> ZOxDocCmd::GetPreSelectionSet() const
{
    return GetActiveDocument()->GetPreSelectionSet();
}

ZOxEditContext* ZOxDocCmd::GetEditContext() const
{
    return GetActiveDocument()->GetEditContext();
}

void ZOxDocCmd::UpdateViews(int updateState, ZOxView* except, LPARAM hint, CObject* hintObject) const
{
    GetActiveDocument()->UpdateViews(updateState, except, hint, hintObject);
}

YUxExecutionContext* ZOxDocStateCmd::GetExecutionContext()
{
    // Made at the first request of a run. ZOxSceneDocUI::End resets it, so that the next run
    // begins with a new one.
    if (!m_executionContext)
        m_executionContext = std::make_unique<ZOxStateCmdExeCtx>(this, GetDocument());
    return m_executionContext.get();
}
