/*
 * Works on the user interface of documents to end or restart commands, to close documents and to
 * read changed files anew. The command functions share ForEachUI, which takes either the given
 * document or all of the application's, and does nothing when there is neither. Dynamic commands
 * are ended before static ones are restarted, and before a file is reopened under them.
 */
#include "ZOUI/DocUtil.h"

#include "JAx/String.h"
#include "QE/DocManager.h"
#include "ZOSrv/App.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Util.h"

#include <algorithm>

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
        // The static command is activated again in its own event context; a document without one
        // is passed over.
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

static bool IsToBeReadAnew(const ZOxSceneDoc& document)
{
    if (document.HasUnsavedSteps() || !document.HasFileOfOthers())
        return false;
    // The file is loaded into a temporary database first, because a document whose file can't be
    // read any more has to stay open as it is. This costs an extra reading, so the tests that can
    // rule it out come before.
    const JAxResult error = TQuDatabase().Load(JAx::MakeNarrowString(document.GetPathName()));
    if (error.IsError())
        error.PostResult();
    return error.IsOk();
}

void ZOxDocUtil::FollowFilesOfOthers(const std::wstring& path, const ZOxSceneDoc* taker)
{
    const ZOxDocManager& documents = *KAxUtil::GetDocManager();
    ZOxSceneDoc* const open = documents.FindDocument(path);
    if (!open)
        return;
    std::vector<ZOxSceneDoc*> needed = documents.GetNeeded(*open), written;
    needed.push_back(open);
    if (taker && std::ranges::any_of(needed, [&](const ZOxSceneDoc* each) { return each->GetOriginal() == taker; }))
        return;
    // Several needed documents can have the same original. The count comes before the trial load,
    // so a file already accepted isn't loaded again for the next of them.
    for (const ZOxSceneDoc* each : needed)
        if (ZOxSceneDoc* file = each->GetOriginal();
            file && !std::ranges::count(written, file) && IsToBeReadAnew(*file))
            written.push_back(file);
    if (written.empty())
        return;
    for (ZOxSceneDoc* each : written)
        if (each->GetFirstViewPosition())
            CancelDynamicCommands(each); // what they do was begun on the model as it was
    ZOxUtil::GetApp()->ReopenDocuments(written);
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
