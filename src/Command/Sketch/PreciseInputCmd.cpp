#include "Command/Sketch/PreciseInputCmd.h"

#include "Command/Sketch/PreciseInput/Resources.h"
#include "Command/Sketch/SketchPreciseInput.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Sketch/SketchCmd.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

BEGIN_MESSAGE_MAP(QVxPreciseInputCmd, ZOxDocStateCmd)
ON_COMMAND(ID_PRECISE_INPUT, OnShowPreciseInputBar)
ON_UPDATE_COMMAND_UI(ID_PRECISE_INPUT, OnUpdateShowPreciseInputBar)
END_MESSAGE_MAP()

namespace {
ZOxSceneDocUI* GetActiveUI()
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    return document ? document->UI() : nullptr;
}

QVxSketchPreciseInput* FindPreciseInput(const ZOxSceneDocUI& ui)
{
    auto* command = dynamic_cast<WUxSketchCmd*>(ui.GetActiveCommand());
    return command ? dynamic_cast<QVxSketchPreciseInput*>(command->GetPreciseInput()) : nullptr;
}

bool IsSketchEdited(ZOxSceneDoc& document)
{
    return document.FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch) != nullptr;
}
} // namespace

void QVxPreciseInputCmd::OnShowPreciseInputBar()
{
    const ZOxSceneDocUI* ui = GetActiveUI();
    if (QVxSketchPreciseInput* input = ui && IsSketchEdited(*GetDocument()) ? FindPreciseInput(*ui) : nullptr)
        input->OnSetVisible(true);
}

void QVxPreciseInputCmd::OnUpdateShowPreciseInputBar(CCmdUI* ui)
{
    const ZOxSceneDocUI* active = GetActiveUI();
    ui->Enable(active && IsSketchEdited(*GetDocument()) && FindPreciseInput(*active));
}
