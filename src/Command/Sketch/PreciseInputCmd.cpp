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
// The commands for which points can be typed, and those that take them only in some of their steps.
constexpr UINT kTypingCommands[] = {29832, 29833, 29834, 29835, 29838, 29840, 29842, 29843, 29844,
                                    29851, 29894, 31123, 31124, 31305, 31306, 31307, 31308, 31309};
constexpr UINT kSometimesTypingCommands[] = {29836, 29871, 29872, 29877, 29881, 29882, 29883, 29891};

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
    const ZOxCommand* command = active ? active->GetActiveCommand() : nullptr;
    // A part that is edited in its assembly has commands of its own.
    const auto isRunning = [&](UINT id) { return GetDocument()->UI()->FindCommand(id) == command; };
    ui->Enable(command && IsSketchEdited(*GetDocument()) &&
               (std::ranges::any_of(kTypingCommands, isRunning) ||
                (std::ranges::any_of(kSometimesTypingCommands, isRunning) && FindPreciseInput(*active))));
}
