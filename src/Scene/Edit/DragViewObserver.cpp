/*
 * Draws a display list over a view during a drag and remembers the view by its window handle. Each
 * later use looks the view up again, so a view closed meanwhile is skipped.
 */
#include "Scene/Edit/DragViewObserver.h"

#include "VO/SceneUtil.h"
#include "VO/SceneView.h"

QVxDragViewObserver::QVxDragViewObserver(const PkGeMatrix3d& toScene) : m_list(new VOxDisplayList)
{
    m_list->SetTransform(toScene);
    SetDisplayList(m_list);
}

QVxDragViewObserver::~QVxDragViewObserver()
{
    if (VOxSceneView* view = GetView()) {
        view->RemoveTransientObserver(this);
        view->InvalidateView(ZOX_UPDATE_SCENE, false);
    }
}

void QVxDragViewObserver::Show()
{
    if (VOxSceneView* view = VOxSceneUtil::GetActiveView()) {
        view->AddTransientObserver(this);
        m_view = view->GetSafeHwnd();
    }
}

void QVxDragViewObserver::Redraw() const
{
    if (VOxSceneView* view = GetView())
        view->InvalidateView(ZOX_UPDATE_TRANSIENTS, false);
}

VOxSceneView* QVxDragViewObserver::GetView() const
{
    // Null for a null handle, a closed window or one that isn't a scene view.
    return dynamic_cast<VOxSceneView*>(CWnd::FromHandlePermanent(m_view));
}
