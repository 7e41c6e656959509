// Undo and redo in the middle of a command, as the transcript holds them. Replay goes on when there is nothing to undo
// or redo: what the command did until then may differ from what was recorded.
#pragma once

#include "ZOSrv/UndoRequest.h"

class QVxUndoInCmdRequest : public ZOxUndoRequest
{
    DECLARE_DYNCREATE(QVxUndoInCmdRequest)

public:
    JAxResult _Execute(ZOxSceneDoc* document) override;
};

class QVxRedoInCmdRequest : public ZOxRedoRequest
{
    DECLARE_DYNCREATE(QVxRedoInCmdRequest)

public:
    JAxResult _Execute(ZOxSceneDoc* document) override;
};
