/*
 * Renders the held node into the view's context, or nothing without one.
 */
#include "Scene/Annotation/3daViewObserver.h"

#include "VOData/RenderContext.h"

void QVx3daViewObserver::OnRenderScene(VOxGraphicsContext& context)
{
    if (m_node)
        VOxRenderContext(&context).RenderNode(*m_node);
}
