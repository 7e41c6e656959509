/*
 * Turns the camera of a scene view to a standard direction, aimed at the center of what the view
 * shows. QVxZoomViewCmd::OnExecute holds the common steps and leaves the direction to
 * OrientCamera: the sides derive it from the document's front through Turn, the isometric and
 * trimetric views from a vector towards the eye. In a 3D view that has a navigation tool, the
 * latter two leave everything to that tool, and their own OrientCamera serves the remaining views.
 */
#include "Command/View/StandardViewCommands.h"

#include "Command/View/Resources.h"
#include "KU/LocalStylesManager.h"
#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "Util/IsometricView.h"
#include "VO/SceneView.h"
#include "VO/ZoomSceneUtil.h"
#include "VO/ZorloNavTool.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/MenuContext.h"

VOxSceneView* QVxZoomViewCmd::GetSceneView() const
{
    return dynamic_cast<VOxSceneView*>(GetView());
}

int QVxZoomViewCmd::OnExecute()
{
    VOxSceneView* view = GetSceneView();
    if (!view)
        return 0;
    // Comes before OrientCamera, or the history would get the new camera instead of the one to
    // return to.
    view->RememberCurrentCamera();
    VOxGraphicsContext& context = *view->GetGraphicsContext();
    // This is the view's own camera, changed in place below; the animation therefore needs a copy
    // of it as its start.
    JOxWorldCamera& camera = *context.GetCamera();
    const JOxWorldCamera before = camera;

    // An empty box has no center to aim at, so a view without content looks at the origin.
    const BBox box = ComputeBBox(&context);
    OrientCamera(camera, box.IsEmpty() ? PkGePoint3d::kOrigin : box.Center());
    JOxWorldCamera turned;
    PkGePoint3d target;
    VOxZoomSceneUtil::ComputeZoomAllCamera(&context, VOxZoomSceneUtil::GetWholeExtent(*view), turned, target);
    view->AnimateCameraTransition(before, camera);
    return 1;
}

BBox QVxZoomViewCmd::ComputeBBox(VOxGraphicsContext* context)
{
    // OnExecute calls this after it has found a scene view, so the view is not checked again.
    return VOxZoomSceneUtil::ComputeBBox(context, GetSceneView()->GetSceneRoot());
}

bool AreComponents(const SmartPtr<ZOxSelectionSet>& selections)
{
    // all_of is true for an empty set. Without the test before it, a menu with nothing selected
    // would count as one for components and lose its view entries.
    return selections && !selections->IsEmpty() &&
           std::ranges::all_of(selections->GetSelections(),
                               [](const auto& each) { return each->template IsA<WOxOccurrenceSelection>(); });
}

// --- Sides -----------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxTopViewCmd, QVxSideViewCmd)
ON_COMMAND(ID_VIEW_TOP, OnCommand)
ON_UPDATE_COMMAND_UI(ID_VIEW_TOP, OnUpdateCommand)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxBottomViewCmd, QVxSideViewCmd)
ON_COMMAND(ID_VIEW_BOTTOM, OnCommand)
ON_UPDATE_COMMAND_UI(ID_VIEW_BOTTOM, OnUpdateCommand)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxFrontViewCmd, QVxSideViewCmd)
ON_COMMAND(ID_VIEW_FRONT, OnCommand)
ON_UPDATE_COMMAND_UI(ID_VIEW_FRONT, OnUpdateCommand)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxBackViewCmd, QVxSideViewCmd)
ON_COMMAND(ID_VIEW_BACK, OnCommand)
ON_UPDATE_COMMAND_UI(ID_VIEW_BACK, OnUpdateCommand)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxLeftViewCmd, QVxSideViewCmd)
ON_COMMAND(ID_VIEW_LEFT, OnCommand)
ON_UPDATE_COMMAND_UI(ID_VIEW_LEFT, OnUpdateCommand)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxRightViewCmd, QVxSideViewCmd)
ON_COMMAND(ID_VIEW_RIGHT, OnCommand)
ON_UPDATE_COMMAND_UI(ID_VIEW_RIGHT, OnUpdateCommand)
END_MESSAGE_MAP()

void QVxSideViewCmd::OrientCamera(JOxWorldCamera& camera, const PkGePoint3d& target)
{
    // The front where the document gives no usable one: looking along negative z, with y up. From
    // it the top view gets {0, -1, 0} as its way to look and {0, 0, -1} as up, and the left view
    // looks along {1, 0, 0}.
    Directions front{{0, 0, -1}, {0, 1, 0}};
    const ZOxSceneDoc* document = GetView()->GetDocument();
    if (const KUxLocalStylesManager* styles = document ? KUxStyles::Of(document->GetTQuDb()) : nullptr) {
        const Directions own{styles->GetFrontView(), styles->GetUpView()};
        // Parallel directions would leave the roll of the camera open, and the cross products of
        // the left and right views would be zero. Both vectors are taken or neither, so that they
        // always fit each other.
        if (!own.along.isParallelTo(own.up)) // which a missing one is to any other
            front = own;
    }
    const Directions side = Turn(front);
    // The eye steps back from the target against the way to look, by the distance it had before.
    // At a distance of 10, looking along {0, 0, -1} puts it at the target plus {0, 0, 10}. The
    // document's vectors may have any length, hence normal().
    camera.SetPositionTargetUpVector(target - side.along.normal() * camera.GetDistance(), target, side.up);
}

// --- From a corner ---------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxIsoViewCmd, QVxZoomViewCmd)
ON_COMMAND(ID_VIEW_ISO, OnCommand)
ON_COMMAND(ID_VIEW_ISO_AT_ONCE, OnCommandNoAnim)
ON_UPDATE_COMMAND_UI(ID_VIEW_ISO, OnUpdateCommand)
ON_UPDATE_COMMAND_UI(ID_VIEW_ISO_AT_ONCE, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_VIEW, OnExtendContextMenu)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxTrimetricViewCmd, QVxZoomViewCmd)
ON_COMMAND(ID_VIEW_TRIMETRIC, OnCommand)
ON_UPDATE_COMMAND_UI(ID_VIEW_TRIMETRIC, OnUpdateCommand)
END_MESSAGE_MAP()

static VOxZorloNavTool* GetNavTool(const VOxSceneView* view)
{
    // Null sends the callers to the common steps of QVxZoomViewCmd.
    return view && view->Is3dView() ? view->GetZorloNavTool() : nullptr;
}

// Here the vector points from the target to the eye, opposite to Directions::along, hence the
// plus. Its length has no effect.
static void LookFrom(const PkGeVector3d& toEye, const PkGeVector3d& up, JOxWorldCamera& camera,
                     const PkGePoint3d& target)
{
    camera.SetPositionTargetUpVector(target + toEye.normal() * camera.GetDistance(), target, up);
}

int QVxIsoViewCmd::OnExecute()
{
    VOxZorloNavTool* tool = GetNavTool(GetSceneView());
    if (!tool)
        return QVxZoomViewCmd::OnExecute();
    tool->OnHomeCmd();
    return 1;
}

void QVxIsoViewCmd::OnCommandNoAnim()
{
    VOxDisplayPreferences& preferences = *VOxDisplayPreferences::GetDisplayPreferences();
    // The transition time belongs to the shared preferences, so the user's value is kept and put
    // back as soon as OnCommand returns.
    const double time = preferences.GetCameraTransitionTime();
    preferences.SetCameraTransitionTime(-1);
    OnCommand();
    preferences.SetCameraTransitionTime(time);
}

int QVxIsoViewCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    const VOxSceneView* view = GetSceneView();
    if (view && view->Is3dView() && !AreComponents(extender->GetSelectionSet()))
        extender->GetMenuContext()->AppendMenuResource(IDM_VIEW_ISO);
    return 0;
}

void QVxIsoViewCmd::OrientCamera(JOxWorldCamera& camera, const PkGePoint3d& target)
{
    const IsometricView view = IsometricView::Of(GetView()->GetDocument());
    LookFrom(view.toEye, view.up, camera, target);
}

int QVxTrimetricViewCmd::OnExecute()
{
    VOxZorloNavTool* tool = GetNavTool(GetSceneView());
    if (!tool)
        return QVxZoomViewCmd::OnExecute();
    tool->OnTrimetricViewCmd();
    return 1;
}

void QVxTrimetricViewCmd::OrientCamera(JOxWorldCamera& camera, const PkGePoint3d& target)
{
    // Only the proportions count, since LookFrom normalizes the vector. 1 / 0.8391 is the tangent
    // of 50 degrees, so the eye is turned that far from z towards x, and it stands about 21
    // degrees above the xz plane. Unlike the isometric view, this one doesn't ask the document.
    LookFrom({1, 0.5101, 0.8391}, {0, 1, 0}, camera, target);
}
