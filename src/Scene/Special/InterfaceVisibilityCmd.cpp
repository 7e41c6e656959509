#include "Scene/Special/InterfaceVisibilityCmd.h"

#include "MFC/CmdUI.h"
#include "Scene/Special/Resources.h"
#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Util.h"

#include <utility>

BEGIN_MESSAGE_MAP(QVxInterfaceVisibilityCmd, ZOxDocCmd)
ON_COMMAND(ID_INTERFACE_VISIBILITY, OnCommand)
ON_UPDATE_COMMAND_UI(ID_INTERFACE_VISIBILITY, OnUpdateCommand)
END_MESSAGE_MAP()

namespace {
bool s_areJoinpinsVisible = false;
}

bool QVxInterfaceVisibilityCmd::AreJoinpinsVisible()
{
    return s_areJoinpinsVisible;
}

void QVxInterfaceVisibilityCmd::SetJoinpinVisibility(bool visible)
{
    const ZOxApp* app = ZOxUtil::GetApp();
    if (std::exchange(s_areJoinpinsVisible, visible) == visible || !app)
        return;
    for (const auto& document : app->GetDocuments())
        if (!document->IsLWResolvedState())
            document->UpdateAllViews();
}

void QVxInterfaceVisibilityCmd::OnActivate()
{
    if (ZOxDocUtil::IsCommandEnabledInLWMode(GetDocument()))
        SetJoinpinVisibility(!AreJoinpinsVisible());
}

void QVxInterfaceVisibilityCmd::OnUpdateCommand(CCmdUI* ui)
{
    const bool isEnabled = ZOxDocUtil::IsCommandEnabledInLWMode(GetDocument());
    ui->SetCheck(isEnabled && AreJoinpinsVisible());
    ui->Enable(isEnabled);
}
