// What a run of the commands for coordinate systems has gathered so far.
#pragma once

#include "QvSrv/WorkFeature/UCSRequestData.h"
#include "ZOUI/Command/CmdExeCtx.h"

class QVxCGUCSExeCtx : public ZOxStateCmdExeCtx
{
public:
    using ZOxStateCmdExeCtx::ZOxStateCmdExeCtx;

    QVxCGUCSRequestData& GetRequestData() { return m_data; }

private:
    QVxCGUCSRequestData m_data;
};
