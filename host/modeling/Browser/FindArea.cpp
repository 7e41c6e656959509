// What shows the entries of the model browser: opening and closing them, and finding that of what is selected.
#include "Areas.h"
#include "Command/Browser/ExpandCommands.h"
#include "Command/Browser/FindInBrowserCmd.h"
#include "VO/SceneView.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
const CommandArea s_treeCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<QVxBrowserExpandAllFoldersCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxBrowserExpandFolderSelCmd>(document));
});

const ViewArea s_findCommands([](VOxSceneView* view) {
    view->AddCommand(std::make_unique<QVxFindInBrowserCmd>(view));
    view->AddCommand(std::make_unique<QVxFindInBodyFolderCmd>(view));
});
} // namespace
