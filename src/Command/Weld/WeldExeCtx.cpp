#include "Command/Weld/WeldExeCtx.h"

#include "ZOSrv/DocUtil.h"

// The weld belongs to the assembly that is edited, maybe in its place.
QVxWeldExeCtx::QVxWeldExeCtx(ZOxCommand* command, ZOxSceneDoc* document)
    : ZOxStateCmdExeCtx(command, document),
      m_weldData(KAxDocUtil::GetServerDocument(document),
                 document ? ZExStandardManager::GetStandardWeldType(*KAxDocUtil::GetServerDocument(document))
                          : ZExStandardData::Ansi)
{
}
