/*
 * Shows a half transparent display list in the view that is active when the preview is made. The
 * constructor prepares the list and registers with the view, and the destructor undoes both. In
 * between, the owner changes the list and calls Redraw.
 */
#include "Scene/Work/DragPreview.h"

#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VOData/DisplayList.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/ColorScheme.h"
#include "ZOSrv/Preferences.h"
#include "ZOSrv/Util.h"

QVxDragPreview::QVxDragPreview(const PkGeMatrix3d& matrix)
{
    constexpr float kTransparency = 0.5f;
    constexpr int kPriority = 3; // over the colours of the items
    JOxMaterial material(
        KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetWorkFeatureColor());
    material.SetTransparency(kTransparency);
    const TQuRef<VOxDisplayList> list(new VOxDisplayList);
    list->SetTransform(matrix);
    list->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(material, kPriority));
    SetDisplayList(list);
    // Without an active view m_view stays null, and Redraw and the destructor then skip the view.
    if (VOxSceneView* view = VOxSceneUtil::GetActiveView()) {
        view->AddTransientObserver(this);
        // The handle is kept, not the pointer, because the view may be closed before the preview
        // goes.
        m_view = view->GetSafeHwnd();
    }
}

QVxDragPreview::~QVxDragPreview()
{
    if (VOxSceneView* view = GetView()) {
        view->RemoveTransientObserver(this);
        view->InvalidateView(ZOX_UPDATE_SCENE, false);
    }
    TQuRefDeleteTarget(GetDisplayList());
}

VOxSceneView* QVxDragPreview::GetView() const
{
    // The permanent map has no entry for a window that is gone, and the cast of null gives null.
    return dynamic_cast<VOxSceneView*>(CWnd::FromHandlePermanent(m_view));
}

void QVxDragPreview::Redraw() const
{
    if (VOxSceneView* view = GetView())
        view->InvalidateView(ZOX_UPDATE_TRANSIENTS, false);
}
