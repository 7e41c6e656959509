#include "ZOSrv/UndoRequest.h"

#include "ZOSrv/DocManager.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"

IMPLEMENT_CHANGE_REQUEST(ZOxUndoRequest, ZOxNoTxnRequest, L"Undo")
IMPLEMENT_CHANGE_REQUEST(ZOxRedoRequest, ZOxNoTxnRequest, L"Redo")

ZOxUndoRequest::ZOxUndoRequest(uint32_t classification) : ZOxNoTxnRequest(MSG_ZO_UNDO, classification) {}

JAxResult ZOxUndoRequest::_Execute(ZOxSceneDoc* document)
{
    const std::vector<const TQuTxn*> steps = KAxUtil::GetDocManager()->GetUndoSteps(*document);
    const bool isInOther =
        !TQuTxnMgr::GetCurrentTxn() && !steps.empty() && !steps.back()->Touches(&document->GetTQuDb());
    return TQuTxnMgr::UndoTxn(isInOther ? steps.back()->GetId() : kLastDoneTxn, &document->GetTQuDb());
}

ZOxRedoRequest::ZOxRedoRequest(uint32_t classification) : ZOxNoTxnRequest(MSG_ZO_REDO, classification) {}

JAxResult ZOxRedoRequest::_Execute(ZOxSceneDoc* document)
{
    const std::vector<const TQuTxn*> steps = KAxUtil::GetDocManager()->GetRedoSteps(*document);
    const bool isInOther =
        !TQuTxnMgr::GetCurrentTxn() && !steps.empty() && !steps.back()->Touches(&document->GetTQuDb());
    return TQuTxnMgr::RedoTxn(isInOther ? steps.back()->GetId() : kLastUndoneTxn, &document->GetTQuDb());
}
