/*
 * Registers the commands that move the camera. Standard views, history and fitting everything are
 * created for each view, zooming and looking at something for each document, and a listener for
 * the previous view joins the common ones.
 */
#include "Areas.h"
#include "Command/Navigation/LookAtCmd.h"
#include "Command/View/StandardViewCommands.h"
#include "Command/View/ViewHistoryCommands.h"
#include "Command/View/ZoomAllCmd.h"
#include "Command/View/ZoomCmd.h"
#include "Command/View/ZoomSelCmd.h"
#include "Command/View/ZoomWindowCmd.h"
#include "VO/SceneView.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/SceneDocUI.h"

namespace {
// Adds one command per type, in the order listed; each must be constructible from a view.
template <class... Commands> void AddCommands(VOxSceneView* view)
{
    (view->AddCommand(std::make_unique<Commands>(view)), ...);
}

const ViewArea area(
    &AddCommands<QVxPreviousViewCmd, QVxNextViewCmd, QVxZoomAllCmd, QVxIsoViewCmd, QVxTrimetricViewCmd, QVxTopViewCmd,
                 QVxBottomViewCmd, QVxFrontViewCmd, QVxBackViewCmd, QVxLeftViewCmd, QVxRightViewCmd>);

const CommandArea zoomCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<QVxZoomCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxZoomWindowCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxZoomSelCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxLookAtCmd>(document));
});

// The return type is spelled out because the lambda must match Make exactly; the deduced one would
// be a pointer to the derived class.
const CommonListener previousView(CommonListener::PreviousView, [](ZOxSceneDoc*) -> std::unique_ptr<YUxEventTarget> {
    return std::make_unique<QVxPreviousViewListener>();
});
} // namespace
