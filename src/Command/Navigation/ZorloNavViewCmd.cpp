/*
 * Passes a navigation tool that has just been switched on or off to the command's target, then
 * redraws what the scene view shows for it.
 */
#include "Command/Navigation/ZorloNavViewCmd.h"

#include "VO/SceneView.h"

VOxSceneView* QVxZorloNavViewCmd::GetSceneView() const
{
    return dynamic_cast<VOxSceneView*>(GetView());
}

VOxZorloNavTool* QVxZorloNavViewCmd::GetTool() const
{
    const VOxSceneView* view = GetSceneView();
    return view ? view->GetZorloNavTool() : nullptr;
}

void QVxZorloNavViewCmd::Attach(bool isShown)
{
    VOxSceneView* view = GetSceneView();
    if (isShown)
        m_target.OnActivate(view);
    else
        m_target.OnDeactivate(view);
    // A hidden view isn't asked to redraw.
    if (view->IsWindowVisible())
        view->InvalidateView(ZOX_UPDATE_TRANSIENTS, false);
}
