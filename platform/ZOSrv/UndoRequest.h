// Undo and redo as requests, so that the transcript holds them and replay repeats them.
#pragma once

#include "ZOSrv/ChangeRequest.h"

class ZOxUndoRequest : public ZOxNoTxnRequest
{
    DECLARE_DYNCREATE(ZOxUndoRequest)

public:
    explicit ZOxUndoRequest(uint32_t classification = TQU_CHANGES_NONE);

    JAxResult _Execute(ZOxSceneDoc* document) override;
};

class ZOxRedoRequest : public ZOxNoTxnRequest
{
    DECLARE_DYNCREATE(ZOxRedoRequest)

public:
    explicit ZOxRedoRequest(uint32_t classification = TQU_CHANGES_NONE);

    JAxResult _Execute(ZOxSceneDoc* document) override;
};
