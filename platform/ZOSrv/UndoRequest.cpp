#include "ZOSrv/UndoRequest.h"

#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"

IMPLEMENT_DYNCREATE(ZOxUndoRequest, ZOxNoTxnRequest)
IMPLEMENT_DYNCREATE(ZOxRedoRequest, ZOxNoTxnRequest)

namespace {
const ZOxRequestRegistration s_undo =
    KAxUtil::GetTranscriptMgr()->RegisterRequest(RUNTIME_CLASS(ZOxUndoRequest), L"Undo");
const ZOxRequestRegistration s_redo =
    KAxUtil::GetTranscriptMgr()->RegisterRequest(RUNTIME_CLASS(ZOxRedoRequest), L"Redo");

// Derived requests are written under their own names.
JAxResult ScriptName(const ZOxChangeRequest& request, ZOxSceneDoc* document)
{
    ZOxTranscriptMgr* transcript = KAxUtil::GetTranscriptMgr();
    std::wstring line;
    JAxResult result = transcript->BeginDocRequest(line, document);
    if (result.IsOk())
        result = transcript->PutDocRequestName(line, transcript->GetRequestName(request.GetRuntimeClass()));
    if (result.IsOk())
        result = transcript->EndDocRequest(line);
    return result.IsOk() ? transcript->WriteLine(line) : result;
}
} // namespace

JAxStringResource ZOxUndoRequest::GetRequestIdentity() const
{
    return MSG_ZO_UNDO;
}

JAxResult ZOxUndoRequest::Script(ZOxSceneDoc* document)
{
    return ScriptName(*this, document);
}

JAxResult ZOxUndoRequest::_Execute(ZOxSceneDoc* document)
{
    return TQuTxnMgr::UndoTxn(kLastDoneTxn, &document->GetTQuDb());
}

JAxStringResource ZOxRedoRequest::GetRequestIdentity() const
{
    return MSG_ZO_REDO;
}

JAxResult ZOxRedoRequest::Script(ZOxSceneDoc* document)
{
    return ScriptName(*this, document);
}

JAxResult ZOxRedoRequest::_Execute(ZOxSceneDoc* document)
{
    return TQuTxnMgr::RedoTxn(kLastUndoneTxn, &document->GetTQuDb());
}
