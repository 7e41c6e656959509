/*
 * Equips documents and views for navigation: listeners for navigation and the 3D mouse, and
 * commands for the view cube, the steering wheel and the navigation bar. ShowViewCube then works
 * through those commands, by sending a view the id of the cube.
 */
#include "Areas.h"
#include "Command/Measure/SceneDocUI.h"
#include "Command/Navigation/MagellanListener.h"
#include "Command/Navigation/NavigationBarCmd.h"
#include "Command/Navigation/Resources.h"
#include "Command/Navigation/SteeringWheelCmd.h"
#include "Command/Navigation/ViewCubeCmd.h"
#include "Command/Navigation/ZorloNavListener.h"
#include "VO/SceneView.h"
#include "VO/ZorloNavTool.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
const CommonListener s_navigation(CommonListener::Navigation,
                                  [](ZOxSceneDoc* document) -> std::unique_ptr<YUxEventTarget> {
                                      auto backup = std::make_unique<QVxZorloNavListener>();
                                      // The listener gets the plain pointer to its backup before
                                      // the move empties the variable. The UI takes the backup
                                      // over, so the listener doesn't own it.
                                      auto listener = std::make_unique<QVxZorloNavListener>(backup.get());
                                      document->UI()->AddCommonListener(std::move(backup), true);
                                      return listener;
                                  });

// Only who has a 3D mouse needs it.
const CommonListener s_spaceball(CommonListener::Pan, [](ZOxSceneDoc* document) -> std::unique_ptr<YUxEventTarget> {
    if (QVxMagellanListener::InitMagellan())
        QVxSceneDocUI::GetUIfromDoc(document)->_AddSpaceballListener();
    // The document's UI adds this listener itself, so there is none to hand back, whether or not a
    // 3D mouse was found.
    return nullptr;
});

const ViewArea s_viewCommands([](VOxSceneView* view) {
    view->AddCommand(std::make_unique<QVxViewCubeCmd>(view));
    view->AddCommand(std::make_unique<QVxSteeringWheelCmd>(view));
    view->AddCommand(std::make_unique<QVxNavigationBarCmd>(view));
});
} // namespace

// Called for documents that a person works on in the live window.
extern "C" void ShowViewCube(ZOxSceneDoc* document)
{
    // GetNextView moves the position on and makes it null after the last view, which ends the
    // loop.
    for (POSITION position = document->GetFirstViewPosition(); position;) {
        ZOxView* view = document->GetNextView(position);
        const auto* scene = dynamic_cast<VOxSceneView*>(view);
        // Views of another class, views that aren't 3D and views without the tool give null here
        // and are passed over.
        const VOxZorloNavTool* tool = scene && scene->Is3dView() ? scene->GetZorloNavTool() : nullptr;
        if (tool && !tool->ViewCubeShown())
            view->SendMessage(WM_COMMAND, ID_VIEW_CUBE);
    }
}
