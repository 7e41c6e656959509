/*
 * Narrows the context's command by a run-time cast: one of another kind gives null, and the active
 * document is then found from the context's own document.
 */
#include "ZOUI/Command/CmdExeCtx.h"

#include "ZOSrv/DocUtil.h"
#include "ZOUI/Command/DocCmd.h"

ZOxSceneDoc* ZOxDocCmdExeCtx::GetActiveDocument() const
{
    const ZOxDocCmd* command = GetDocCommand();
    return command ? command->GetActiveDocument() : KAxDocUtil::GetEditingDocument(m_document);
}

ZOxDocCmd* ZOxDocCmdExeCtx::GetDocCommand() const
{
    return dynamic_cast<ZOxDocCmd*>(GetCommand());
}

ZOxDocStateCmd* ZOxStateCmdExeCtx::GetDocStateCommand() const
{
    return dynamic_cast<ZOxDocStateCmd*>(GetCommand());
}
