/*
 * Keeps one observer attached to one scene view and moves it along when the focus goes to another
 * view. OnActivate picks the first view, OnSetFocus detaches and attaches again, and OnTerminate
 * detaches for good. The window handle m_view links these steps, since Detach finds the view to
 * leave through it. Suspending merely switches the observer off and leaves it attached, so
 * OnResume can switch it on again.
 */
#include "Scene/Selector/ViewObserverTarget.h"

#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VO/SceneViewObserver.h"
#include "ZOSrv/SceneDoc.h"

BEGIN_MESSAGE_MAP(QVxViewObserverTarget, ZOxDocEventTarget)
ON_EVENT(WM_SETFOCUS, OnSetFocus)
END_MESSAGE_MAP()

namespace {
VOxSceneView* FindSceneView(const ZOxSceneDoc& document)
{
    // GetNextView moves position on, which ends the loop after the last view.
    for (POSITION position = document.GetFirstViewPosition(); position;)
        if (auto* view = dynamic_cast<VOxSceneView*>(document.GetNextView(position)))
            return view;
    return nullptr;
}
} // namespace

YUxTargetStatus QVxViewObserverTarget::OnActivate()
{
    if (!GetViewObserver())
        return {};
    VOxSceneView* view = VOxSceneUtil::GetActiveView();
    if (!view)
        return {};

    const ZOxSceneDoc* document = GetActiveDocument();
    // The active view may show another document. A view of the target's own document is then
    // preferred, and the active one stays the fallback.
    if (document && document != view->GetDocument())
        if (VOxSceneView* own = FindSceneView(*document))
            view = own;
    Attach(view);
    return {};
}

void QVxViewObserverTarget::OnTerminate(int64_t reason)
{
    // Must come before m_view is cleared, or the view could not be found any more.
    Detach();
    m_view = nullptr;
}

void QVxViewObserverTarget::OnSuspend()
{
    if (VOxSceneViewObserver* observer = GetViewObserver())
        observer->SetActive(false);
    UpdateGraphics(false);
}

void QVxViewObserverTarget::OnResume()
{
    if (VOxSceneViewObserver* observer = GetViewObserver())
        observer->SetActive(true);
    UpdateGraphics(false);
}

VOxSceneView* QVxViewObserverTarget::GetGraphicsView() const
{
    // Looks up existing window objects without creating temporary ones, so a closed view gives
    // null.
    return dynamic_cast<VOxSceneView*>(CWnd::FromHandlePermanent(m_view));
}

void QVxViewObserverTarget::UpdateGraphics(bool erase)
{
    if (VOxSceneView* view = GetGraphicsView())
        view->InvalidateView(ZOX_UPDATE_TRANSIENTS, erase);
}

YUxTargetStatus QVxViewObserverTarget::OnSetFocus(YUxEvent* event)
{
    if (GetState() != Active || !GetViewObserver())
        return {};
    VOxSceneView* focused = VOxSceneUtil::GetView(event);
    if (focused == GetGraphicsView())
        return {};
    Detach();
    m_view = nullptr;
    // If the focus went to something other than a scene view, the observer stays detached until a
    // scene view gets the focus.
    if (focused)
        Attach(focused);
    return {};
}

void QVxViewObserverTarget::Attach(VOxSceneView* view)
{
    view->AddTransientObserver(GetViewObserver());
    m_view = view->GetSafeHwnd();
    UpdateGraphics(false);
}

void QVxViewObserverTarget::Detach()
{
    VOxSceneViewObserver* observer = GetViewObserver();
    VOxSceneView* view = GetGraphicsView();
    if (!observer || !view)
        return;
    view->RemoveTransientObserver(observer);
    UpdateGraphics(false);
}
