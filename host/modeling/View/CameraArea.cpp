/*
 * Hands over functions that equip views and documents for moving the camera. A view gets the
 * commands for the previous and next view, zooming to all and the fixed directions. A document
 * gets a group of view commands and, on request, a listener that goes back to the previous view.
 */
#include "Areas.h"
#include "Command/Navigation/ViewCmdGroup.h"
#include "Command/View/StandardViewCommands.h"
#include "Command/View/ViewHistoryCommands.h"
#include "Command/View/ZoomAllCmd.h"
#include "VO/SceneView.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
// The fold over the comma makes the commands one after another, in the order of the template's
// arguments, all for the same view.
template <class... Commands> void AddCommands(VOxSceneView* view)
{
    (view->AddCommand(std::make_unique<Commands>(view)), ...);
}

const ViewArea cameraCommands(
    &AddCommands<QVxPreviousViewCmd, QVxNextViewCmd, QVxZoomAllCmd, QVxIsoViewCmd, QVxTrimetricViewCmd, QVxTopViewCmd,
                 QVxBottomViewCmd, QVxFrontViewCmd, QVxBackViewCmd, QVxLeftViewCmd, QVxRightViewCmd>);

const CommandArea s_documentCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommandGroup(std::make_unique<QVxViewCmdGroup>(document));
});

const CommonListener s_previousView(CommonListener::PreviousView, [](ZOxSceneDoc*) -> std::unique_ptr<YUxEventTarget> {
    return std::make_unique<QVxPreviousViewListener>();
});
} // namespace
