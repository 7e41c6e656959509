#include "ZOUI/DocUtil.h"

#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/SceneDocUI.h"
#include "ZOUI/Util.h"

namespace {
template <class Function> void ForEachUI(ZOxSceneDoc* document, Function function)
{
    if (document)
        return function(*document->UI());
    if (const ZOxApp* app = ZOxUtil::GetApp())
        for (const auto& each : app->GetDocuments())
            function(*each->UI());
}
} // namespace

void ZOxDocUtil::CancelDynamicCommands(ZOxSceneDoc* document)
{
    ForEachUI(document, [](ZOxSceneDocUI& ui) { ui.TerminateDynamicContexts(); });
}

void ZOxDocUtil::CancelCommands(ZOxSceneDoc* document)
{
    CancelDynamicCommands(document);
    RexecuteStaticCommands(document); // a default command that ends starts again
}

void ZOxDocUtil::RexecuteStaticCommands(ZOxSceneDoc* document)
{
    ForEachUI(document, [](ZOxSceneDocUI& ui) {
        if (ZOxCommand* command = ui.GetStaticCommand())
            ui.Activate(command->GetEventContext(), YUxContextState::Static, command);
    });
}
