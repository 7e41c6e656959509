/*
 * Shows a display list as a transient layer of the view that is active at Show, and moves it by
 * changing the list's transform.
 */
#include "Scene/Edit/TransientPreview.h"

#include "VO/SceneUtil.h"
#include "VO/SceneView.h"

QVx3dXfmTransientPreview::QVx3dXfmTransientPreview(const PkGeMatrix3d& toScene)
    : m_list(new VOxDisplayList), m_toScene(toScene)
{
    m_list->SetTransform(toScene);
    SetDisplayList(m_list);
}

QVx3dXfmTransientPreview::~QVx3dXfmTransientPreview()
{
    if (VOxSceneView* view = GetView()) {
        // The view is handed this very object as its observer, so it must be withdrawn before the
        // object is gone.
        view->RemoveTransientObserver(this);
        view->InvalidateView(ZOX_UPDATE_SCENE, false);
    }
}

void QVx3dXfmTransientPreview::Show()
{
    if (VOxSceneView* view = VOxSceneUtil::GetActiveView()) {
        view->AddTransientObserver(this);
        m_view = view->GetSafeHwnd();
        view->InvalidateView(ZOX_UPDATE_SCENE, false); // of which the preview takes the place
    }
}

void QVx3dXfmTransientPreview::SetTransform(const PkGeMatrix3d& transform)
{
    // The right factor acts first. The product replaces the former transform, so calls do not add
    // up.
    m_list->SetTransform(m_toScene * transform);
    Redraw();
}

void QVx3dXfmTransientPreview::Redraw() const
{
    if (VOxSceneView* view = GetView())
        view->InvalidateView(ZOX_UPDATE_TRANSIENTS, false);
}

VOxSceneView* QVx3dXfmTransientPreview::GetView() const
{
    return dynamic_cast<VOxSceneView*>(CWnd::FromHandlePermanent(m_view));
}
