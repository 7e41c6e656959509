#include "ZOSrv/UndoRequest.h"

#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"

IMPLEMENT_CHANGE_REQUEST(ZOxUndoRequest, ZOxNoTxnRequest, L"Undo")
IMPLEMENT_CHANGE_REQUEST(ZOxRedoRequest, ZOxNoTxnRequest, L"Redo")

ZOxUndoRequest::ZOxUndoRequest(uint32_t classification) : ZOxNoTxnRequest(MSG_ZO_UNDO, classification) {}

JAxResult ZOxUndoRequest::_Execute(ZOxSceneDoc* document)
{
    return TQuTxnMgr::UndoTxn(kLastDoneTxn, &document->GetTQuDb());
}

ZOxRedoRequest::ZOxRedoRequest(uint32_t classification) : ZOxNoTxnRequest(MSG_ZO_REDO, classification) {}

JAxResult ZOxRedoRequest::_Execute(ZOxSceneDoc* document)
{
    return TQuTxnMgr::RedoTxn(kLastUndoneTxn, &document->GetTQuDb());
}
