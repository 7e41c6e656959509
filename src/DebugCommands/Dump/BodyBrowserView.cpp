/*
 * Runs a scene view without a document: it moves the camera, highlights what is under the mouse
 * and reports clicks. WindowProc lets the base class handle a message first, then offers it to the
 * camera listeners. While one of them is active it gets the events and nothing is picked;
 * otherwise a mouse move goes to Hover and a left click to Accept. Hover fills the preview set,
 * from which Accept takes its pick, and the painter draws both sets of m_selections.
 */
#include "DebugCommands/Dump/BodyBrowserView.h"

#include "Command/Navigation/PanListener.h"
#include "Command/Navigation/Rotate/RotateListener.h"
#include "Command/View/ZoomListener.h"
#include "Scene/Selector/TaskSelectSorter.h"
#include "VO/ScenePainter.h"
#include "VO/ZoomSceneUtil.h"

BEGIN_MESSAGE_MAP(QVxDebugSceneView, VOxSceneView)
ON_WM_CONTEXTMENU()
END_MESSAGE_MAP()

class QVxDebugSceneView::SelectionPainter : public VOxSceneViewObserver
{
public:
    explicit SelectionPainter(const ZOxSelectionSetMgr& selections) : m_selections(selections) {}

    void OnRenderScene(VOxGraphicsContext& context) override
    {
        VOxScenePainter painter(context);
        painter.DrawSelections(m_selections.GetPreSelectionSet(), false);
        painter.DrawSelections(m_selections.GetPreviewSelectionSet(), true);
    }

private:
    // Owned by the view, where it is declared before the painter and so is destroyed after it.
    const ZOxSelectionSetMgr& m_selections;
};

QVxDebugSceneView::QVxDebugSceneView(const TQuRef<VOxSceneNode>& root, OnAccept onAccept)
    : VOxSceneView(nullptr), m_root(root), m_onAccept(std::move(onAccept)),
      m_selections([this] { InvalidateView(ZOX_UPDATE_SELECTION, false); }),
      m_painter(std::make_unique<SelectionPainter>(m_selections))
{
    AddTransientObserver(m_painter.get());
    // Events are offered in this order, so an earlier listener can take one before the later ones
    // see it.
    m_listeners.push_back(std::make_unique<QVxArrowPanListener>());
    m_listeners.push_back(std::make_unique<QVxZoomListener>());
    m_listeners.push_back(std::make_unique<QVxRotateListener>());
    m_listeners.push_back(std::make_unique<QVxPanListener>());
    GetGraphicsContext()->GetCamera()->SetPositionTargetUpVector({10, -10, 10}, {}, {-1, 1, 1});
}

// Defined here because the unique_ptr needs the complete SelectionPainter to delete it.
QVxDebugSceneView::~QVxDebugSceneView() = default;

void QVxDebugSceneView::ShowAll()
{
    JOxWorldCamera before(2, 2);
    PkGePoint3d target;
    VOxZoomSceneUtil::ComputeZoomAllCamera(GetGraphicsContext(), VOxZoomSceneUtil::GetSceneExtent(this, m_root), before,
                                           target);
    InvalidateView(ZOX_UPDATE_SCENE, false);
}

BOOL QVxDebugSceneView::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    // The other view is asked only for what this one doesn't handle, and not at all until
    // SetViewBefore has set it.
    return VOxSceneView::OnCmdMsg(id, code, extra, info) ||
           (m_viewBefore && m_viewBefore->OnCmdMsg(id, code, extra, info));
}

LRESULT QVxDebugSceneView::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Handling a message may delete the view. The serial is a local copy, so it can still be
    // checked afterwards.
    const uint64_t serial = GetSerial();
    // Ends a camera move while the window still exists. The pointer is cleared before Terminate
    // runs.
    if (message == WM_DESTROY && m_activeListener)
        std::exchange(m_activeListener, nullptr)->Terminate(yux::kCancel);
    const LRESULT result = VOxSceneView::WindowProc(message, wParam, lParam);
    // The serial has to be tested first: m_hWnd can't be read once the view is gone.
    if (!SerialNumber::IsAlive(serial) || !m_hWnd)
        return result;
    YUxEvent event(this, message, wParam, lParam);
    Offer(event);
    if (m_activeListener || !SerialNumber::IsAlive(serial))
        return result;
    if (message == WM_MOUSEMOVE)
        Hover(event.Position());
    else if (message == WM_LBUTTONDOWN)
        Accept();
    return result;
}

void QVxDebugSceneView::Offer(YUxEvent& event)
{
    for (size_t i = 0; i < m_listeners.size() && !m_activeListener; ++i) {
        const int status = m_listeners[i]->OnEvent(&event).code;
        if (status == yux::kStopOffering)
            return;
        if (status != yux::kTake)
            continue;
        // A listener that took the event but isn't Active after this is not kept, and the next one
        // gets its turn.
        m_listeners[i]->Activate();
        if (m_listeners[i]->GetState() == YUxEventTarget::Active)
            m_activeListener = m_listeners[i].get();
    }
    if (!m_activeListener)
        return;
    // A listener that has just become active gets the same event again, now as its first one to
    // handle.
    const int status = m_activeListener->OnEvent(&event).code;
    if (status == yux::kCancel || status == yux::kDone || status == yux::kLetGo)
        std::exchange(m_activeListener, nullptr)->Terminate(status);
}

void QVxDebugSceneView::Hover(CPoint point)
{
    const auto found = MakeCounted<ZOxSelectionSet>();
    const PkGePoint3d place = GetPointBefore(point);
    QVxFaceTasksSelectSorter sorter(place, GetToleranceFigurer());
    Select(place, found, &m_filter, &sorter);
    ZOxSelectionSet::List nearest;
    // With nothing found the list stays empty, which clears the last highlight.
    if (!found->IsEmpty())
        nearest.push_back(found->GetFirst());
    m_selections.GetPreviewSelectionSet()->SetSelections(std::move(nearest));
}

void QVxDebugSceneView::Accept()
{
    // The smart pointer keeps the pick while both sets are emptied. It is what the last Hover
    // found; a click on nothing just clears the selection, without calling m_onAccept.
    const SmartPtr<ZOxSelection> picked = m_selections.GetPreviewSelectionSet()->GetFirst();
    m_selections.GetPreviewSelectionSet()->RemoveAll();
    GetPreSelectionSet()->RemoveAll();
    if (!picked)
        return;
    GetPreSelectionSet()->Add(picked);
    m_onAccept(picked);
}
