/*
 * Draws a display list or an extra node with a view, and detaches dying observers.
 */
#include "VO/SceneViewObserver.h"

#include "VO/ScenePick.h"
#include "VO/SceneView.h"
#include "VOData/GraphicsContext.h"
#include "VOData/RenderContext.h"

VOxSceneViewObserver::~VOxSceneViewObserver()
{
    // A view observed in two ways is listed twice; Forget must not erase from m_views during this
    // loop, as Remove would.
    for (VOxSceneView* view : m_views)
        view->Forget(this);
}

void VOxDLViewObserver::OnRenderScene(VOxGraphicsContext& context)
{
    JOxDrawTarget* target = context.GetDrawTarget();
    if (!m_displayList || !target)
        return;
    // Replaces any matrix left by earlier drawing.
    target->SetModelingMatrix(PkGeMatrix3d::kIdentity);
    m_displayList->Draw(&context, context.GetPrimAttrCtx());
}

void VOxSceneSelectObserver::OnRenderScene(VOxGraphicsContext& context)
{
    if (const TQuRef<VOxSceneNode> node = GetNode())
        VOxRenderContext(&context).RenderNode(*node);
}

void VOxSceneSelectObserver::Select(const VOxScenePick& pick, const SmartPtr<ZOxSelectionSet>& candidates)
{
    // The same virtual GetNode serves drawing, so an override changes both.
    if (const TQuRef<VOxSceneNode> node = GetNode())
        pick.Collect(*node, candidates);
}
