// What a command that makes a weld runs in: its steps and dialogs share the data of the weld.
#pragma once

#include "Command/Weld/WeldData.h"
#include "ZOUI/Command/CmdExeCtx.h"

class QVxWeldExeCtx : public ZOxStateCmdExeCtx
{
public:
    QVxWeldExeCtx(ZOxCommand* command, ZOxSceneDoc* document); // with the symbols of the document's standard

    QVxWeldData m_weldData;
};
