/*
 * Draws the view's navigation tool whenever the scene is rendered to the screen, and skips other
 * contexts.
 */
#include "Command/Navigation/ZorloNavDisplayObserver.h"

#include "VO/SceneView.h"
#include "VO/ZorloNavTool.h"

void QVxZorloNavDisplayObserver::OnRenderScene(VOxGraphicsContext& context)
{
    if (context.IsOnScreen())
        m_view->GetZorloNavTool()->OnDraw();
}
