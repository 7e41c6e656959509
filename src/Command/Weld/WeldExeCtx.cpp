#include "Command/Weld/WeldExeCtx.h"

QVxWeldExeCtx::QVxWeldExeCtx(ZOxCommand* command, ZOxSceneDoc* document)
    : ZOxStateCmdExeCtx(command, document),
      m_weldData(document, document ? ZExStandardManager::GetStandardWeldType(*document) : ZExStandardData::Ansi)
{
}
