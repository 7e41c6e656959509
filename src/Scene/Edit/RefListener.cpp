/*
 * Highlights the object under the mouse and reports clicks on it to a handler. A mouse move
 * selects at the cursor and keeps the accepted candidates; button down prepares the click worker
 * with them, and button up activates it. If the handler doesn't use double clicks, the click is
 * fired at once on button up. Otherwise it waits until the worker's timer fires a single click or
 * a second press fires a double one. Both ways fetch the pending click through the same method.
 */
#include "Scene/Edit/RefListener.h"

#include "Scene/Selector/ClickWorker.h"
#include "Scene/Selector/SelectSorter.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"

BEGIN_MESSAGE_MAP(QVxRefListener, QVxViewObserverTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
ON_EVENT(WM_LBUTTONUP, OnLButtonUp)
ON_EVENT(WM_LBUTTONDOWN, OnLButtonDown)
ON_EVENT(WM_LBUTTONDBLCLK, OnLButtonDblClk)
ON_EVENT(WM_TIMER, OnTimer)
ON_EVENT(WM_KEYDOWN, OnKeyOrMouseWheel)
ON_EVENT(WM_MOUSEWHEEL, OnKeyOrMouseWheel)
END_MESSAGE_MAP()

QVxRefListener::QVxRefListener(std::unique_ptr<QVxRefHandler> handler) : m_handler(std::move(handler))
{
    if (m_handler->UseDoubleClick())
        m_worker = std::make_unique<QVxDoubleClickWorker>();
    else
        m_worker = std::make_unique<QVxClickWorker>();
}

QVxRefListener::~QVxRefListener() = default;

YUxTargetStatus QVxRefListener::OnActivate()
{
    m_handler->OnActivate();
    return {};
}

void QVxRefListener::OnTerminate(int64_t reason)
{
    // The preview set belongs to the document, so a highlight left in it would outlast this
    // listener.
    if (m_highlighted)
        if (ZOxSceneDoc* document = GetActiveDocument())
            document->GetPreviewSelectionSet()->Subtract(m_highlighted);
    m_highlighted = nullptr;
    m_handler->OnTerminate(reason);
}

YUxTargetStatus QVxRefListener::OnMouseMove(YUxEvent* event)
{
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    ZOxSceneDoc* document = view ? view->GetDocument() : nullptr;
    if (!document)
        return yux::kCancel;
    if (!m_handler->IsPreselectEnabled())
        return GetState() == Active ? yux::kDone : yux::kContinue;
    const PkGePoint3d point = VOxSceneUtil::GetPoint3dFromEvent(event);
    // The command gets the first say about the point; if it wants it, the current highlight stays
    // untouched.
    if (CommandWantSelection(view, point))
        return yux::kDone;

    const auto candidates = MakeCounted<ZOxSelectionSet>();
    QVxSelectSorter sorter(point, view->GetToleranceFigurer()); // what lies behind others is not pointed at
    view->Select(point, candidates, &m_filter, &sorter, nullptr);
    const SmartPtr<ZOxSelectionSet> preview = document->GetPreviewSelectionSet();
    YUxTargetStatus status;
    // The old highlight is taken out before the new candidates are judged, so a rejected candidate
    // leaves none behind.
    if (m_highlighted) {
        preview->Subtract(m_highlighted);
        m_highlighted = nullptr;
        if (candidates->IsEmpty()) {
            // Needed here because the method returns just below, before the redraw at its end.
            view->InvalidateView(ZOX_UPDATE_TRANSIENTS, false);
            status = yux::kDone;
        }
    }
    if (candidates->IsEmpty())
        return status;

    const SmartPtr<ZOxSelection> first = candidates->GetFirst();
    if (!m_filter.Qualify(first) || !m_handler->AcceptSelection(first))
        return yux::kDone;
    const unsigned mode = m_handler->GetHighlightMode(first);
    if (mode == QVxRefHandler::NoHighlight)
        return {};
    // All candidates are kept for the click although only the first is highlighted. For a mode
    // such as HandlerDraws nothing is added to the preview set, but the object can still be
    // clicked.
    m_highlighted = candidates;
    if (mode == QVxRefHandler::Highlight)
        preview->Add(first);
    view->InvalidateView(ZOX_UPDATE_TRANSIENTS, false);
    return yux::kTake;
}

YUxTargetStatus QVxRefListener::OnLButtonDown(YUxEvent* event)
{
    // A press counts only on an object that a mouse move has accepted before.
    if (GetState() != Active || !m_highlighted)
        return {};
    // Each move makes a new set, so later moves don't refill the one handed over here.
    m_worker->Prepare(m_highlighted);
    return yux::kTake;
}

YUxTargetStatus QVxRefListener::OnLButtonUp(YUxEvent* event)
{
    YUxTargetStatus status;
    if (m_worker->IsReady()) {
        m_worker->Activate(event->Position(), event->window->GetSafeHwnd());
        status = yux::kTake;
    }
    // With double clicks in use the click stays pending here; the order of the tests keeps it from
    // being taken too early.
    return !m_handler->UseDoubleClick() && TryFireButtonClick() ? yux::kDone : status;
}

YUxTargetStatus QVxRefListener::OnLButtonDblClk(YUxEvent* event)
{
    return m_handler->UseDoubleClick() && TryFireButtonDoubleClick() ? yux::kDone : yux::kContinue;
}

YUxTargetStatus QVxRefListener::OnTimer(YUxEvent* event)
{
    // Other timers may arrive here too, so only the worker's own id ends the wait.
    if (m_handler->UseDoubleClick() && event->wParam == m_worker->GetTimerId())
        TryFireButtonClick();
    return {};
}

SmartPtr<ZOxSelectionSet> QVxRefListener::TakeClick() const
{
    if (!m_worker->IsActive())
        return MakeCounted<ZOxSelectionSet>();
    // The set is fetched before Terminate ends the pending click. Whichever comes first, timer or
    // double click, thus takes it.
    const SmartPtr<ZOxSelectionSet> clicked = m_worker->GetNewSelectionSet();
    m_worker->Terminate();
    return clicked;
}

bool QVxRefListener::TryFireButtonClick() const
{
    const SmartPtr<ZOxSelectionSet> clicked = TakeClick();
    if (clicked->IsEmpty())
        return false;
    // A single click hands on just the first object, a double click the whole set.
    m_handler->FireButtonClick(clicked->GetFirst());
    return true;
}

bool QVxRefListener::TryFireButtonDoubleClick() const
{
    const SmartPtr<ZOxSelectionSet> clicked = TakeClick();
    if (clicked->IsEmpty())
        return false;
    m_handler->FireButtonDoubleClick(clicked);
    return true;
}

YUxTargetStatus QVxRefListener::OnGetCursor(YUxEvent* event)
{
    if (GetState() == Active)
        SetCursorShape(m_handler->GetCursorId());
    return QVxViewObserverTarget::OnGetCursor(event);
}

YUxTargetStatus QVxRefListener::OnGetStatusText(YUxEvent* event)
{
    if (GetState() != Active)
        return QVxViewObserverTarget::OnGetStatusText(event);
    const std::wstring text = m_handler->GetStatusText();
    // An empty text leaves the message in the frame as it is, yet the event is still taken.
    if (ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow(); frame && !text.empty())
        frame->SetMessageText(text);
    return yux::kTake;
}
