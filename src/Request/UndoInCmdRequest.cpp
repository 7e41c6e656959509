/*
 * Runs the undo or redo of the base class and drops its result, so that both requests return a
 * default result whatever the base reported.
 */
#include "Request/UndoInCmdRequest.h"

#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"

IMPLEMENT_CHANGE_REQUEST(QVxUndoInCmdRequest, ZOxUndoRequest, L"UndoInCmd")
IMPLEMENT_CHANGE_REQUEST(QVxRedoInCmdRequest, ZOxRedoRequest, L"RedoInCmd")

JAxResult QVxUndoInCmdRequest::_Execute(ZOxSceneDoc* document)
{
    ZOxUndoRequest::_Execute(document);
    return {};
}

JAxResult QVxRedoInCmdRequest::_Execute(ZOxSceneDoc* document)
{
    ZOxRedoRequest::_Execute(document);
    return {};
}
