#include "ZOUI/DocUtil.h"

#include "QE/DocManager.h"
#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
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

bool ZOxDocUtil::CloseFramesWithoutSave(const std::vector<ZOxSceneDoc*>& documents)
{
    ZOxApp* app = ZOxUtil::GetApp();
    for (ZOxSceneDoc* document : documents)
        if (app)
            app->CloseDocument(document);
    return app != nullptr;
}

void ZOxDocUtil::PrepareBrowsersForFullRebuild()
{
    if (const ZOxApp* app = ZOxUtil::GetApp())
        for (const auto& document : app->GetDocuments())
            if (const QExDocManager* browser = QExDocManager::Of(document->GetTQuDb()))
                browser->GetRoot()->SetModified();
}

bool ZOxDocUtil::IsCommandEnabledInLWMode(const ZOxSceneDoc* document)
{
    return !document || document->IsFullyResolvedState();
}
