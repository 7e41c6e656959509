/*
 * Turns window messages into events for the commands of the document. WindowProc lets the window's
 * own handlers run, then hands input to ProcessEvent, which keeps the hover, drag and focus state
 * and passes the event to the document's UI. Cursor, prompt and context menu are asked for with
 * further messages on the same path, while menu commands travel through OnCmdMsg. A handler may
 * destroy the view, so a serial number taken beforehand tells whether members may still be used.
 */
#include "ZOUI/Frame/View.h"

#include "KU/SelectionSet.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"
#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/CommandGroup.h"
#include "ZOUI/Command/KeyTranslator.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/State.h"
#include "ZOUI/Frame/FieldsBesideView.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Frame/PanelManager.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/MiniToolbar/HeadsUpDisplay.h"
#include "ZOUI/MiniToolbar/MiniToolbar.h"
#include "ZOUI/Util.h"

#include <cstdlib>

IMPLEMENT_DYNAMIC(ZOxView, CView)

BEGIN_MESSAGE_MAP(ZOxView, CView)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_MOUSEACTIVATE()
ON_WM_SETCURSOR()
ON_WM_CONTEXTMENU()
END_MESSAGE_MAP()

ZOxView::ZOxView(ZOxSceneDoc* document) : m_document(document), m_commands(std::make_unique<ZOxCommandGroup>()) {}

ZOxView::~ZOxView() = default;

void ZOxView::AddCommand(std::unique_ptr<ZOxCommand> command)
{
    m_commands->Add(std::move(command));
}

void ZOxView::AddCommandTarget(std::unique_ptr<CCmdTarget> target)
{
    m_commandTargets.push_back(std::move(target));
}

int ZOxView::OnCreate(CREATESTRUCT* creation)
{
    if (CView::OnCreate(creation) == -1)
        return -1;
    if (m_document)
        m_document->AddView(this);
    return 0;
}

void ZOxView::OnDestroy()
{
    // The view's own commands are cancelled first, while its window and its document are still
    // there.
    for (const auto& command : m_commands->GetCommands())
        command->GetEventContext()->Finish(yux::kCancel);
    ZOxHeadsUpDisplay::GetHeadsUpDisplay()->OnViewClosed(this);
    if (m_document)
        m_document->RemoveView(this);
    CView::OnDestroy();
}

void ZOxView::OnActivateView(BOOL activate, CView* activated, CView* deactivated)
{
    CView::OnActivateView(activate, activated, deactivated);
    if (!activate || !m_document)
        return;
    // The active document is set before the rest, as the panel manager chooses its host by it.
    if (ZOxApp* app = ZOxUtil::GetApp())
        app->SetActiveDocument(m_document);
    ZOxMiniToolbar::ShowOnlyOf(*m_document);
    ZOxPanelManager::Get().ShowPanelOfFrontDocument();
    ZOxHeadsUpDisplay::GetHeadsUpDisplay()->InitHeadsUpDisplay(CString(),
                                                               nullptr); // it told of the view that was in front
    ShowWhatRuns();
}

ZOxCommand* ZOxView::GetActiveCommand() const
{
    return m_document && m_document->UI() ? m_document->UI()->GetActiveCommand() : nullptr;
}

BOOL ZOxView::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    // Asked in turn: the view, its targets, its commands, the document; the first that handles the
    // message ends the search.
    const uint64_t serial = GetSerial();
    if (CView::OnCmdMsg(id, code, extra, info))
        return TRUE;
    // The serial is checked before the vector is read. An index is used because a handler may add
    // a target and so move the vector's storage.
    for (size_t i = 0; SerialNumber::IsAlive(serial) && i < m_commandTargets.size(); ++i)
        if (m_commandTargets[i]->OnCmdMsg(id, code, extra, info))
            return TRUE;
    if (SerialNumber::IsAlive(serial) && m_commands->OnCmdMsg(id, code, extra, info))
        return TRUE;
    return SerialNumber::IsAlive(serial) && m_document && m_document->OnCmdMsg(id, code, extra, info);
}

// --- Painting ------------------------------------------------------------------------------------------------------

void ZOxView::InvalidateView(int updateState, bool erase)
{
    // Flags add up until TakeUpdateState clears them: 1 and then 4 give 5. They are kept even
    // without a window.
    m_updateState |= updateState;
    if (m_hWnd)
        Invalidate(erase);
}

int ZOxView::TakeUpdateState()
{
    return std::exchange(m_updateState, 0);
}

// --- Events --------------------------------------------------------------------------------------------------------

namespace {
bool IsEvent(UINT message)
{
    switch (message) {
    case WM_SETFOCUS:
    case WM_KILLFOCUS:
    case WM_CANCELMODE:
    case WM_TIMER:
    case WM_CAPTURECHANGED:
    case WM_MOUSEHOVER:
    case WM_MOUSELEAVE:
        return true;
    default:
        // The range above WM_USER lets in messages the program defines itself; painting and sizing
        // stay out.
        return (message >= WM_KEYFIRST && message <= WM_KEYLAST) ||
               (message >= WM_MOUSEFIRST && message <= WM_MOUSELAST) || message > WM_USER;
    }
}
} // namespace

// The running steps, the innermost first.
static bool TranslateByStep(ZOxCommand* command, const MSG& message)
{
    const bool isKey = message.message >= WM_KEYFIRST && message.message <= WM_KEYLAST;
    // Stops at the first state that takes the key; states that are no ZOxKeyTranslator are passed
    // over.
    return isKey && command && std::ranges::any_of(command->GetRunningStates(), [&](ZOxState* state) {
               auto* translator = dynamic_cast<ZOxKeyTranslator*>(state);
               return translator && translator->PreTranslateMessage(message);
           });
}

BOOL ZOxView::PreTranslateMessage(MSG* message)
{
    // The order is the priority: a running step gets a key before the heads-up display, and that
    // before the fields beside the view. Messages for a child window are not offered to the
    // fields.
    return TranslateByStep(GetActiveCommand(), *message) ||
           ZOxHeadsUpDisplay::GetHeadsUpDisplay()->PreTranslateViewMessage(this, *message) ||
           (message->hwnd == m_hWnd && PassKeyToFields(*this, *message)) || CView::PreTranslateMessage(message);
}

LRESULT ZOxView::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    const uint64_t serial = GetSerial();
    // The window's own handlers give the result; the commands hear of the message afterwards, if
    // the view still exists.
    const LRESULT result = CView::WindowProc(message, wParam, lParam);
    if (IsEvent(message) && SerialNumber::IsAlive(serial))
        ProcessEvent(message, wParam, lParam);
    return result;
}

void ZOxView::ProcessEvent(UINT message, WPARAM wParam, LPARAM lParam)
{
    // It may come back without a move, when what lay over the view has gone.
    if ((message == WM_MOUSEMOVE || message == YUX_GET_CURSOR) && !m_tracksLeaving) {
        // Windows drops a TME_LEAVE or TME_HOVER request once its message has come. So leaving is
        // asked for once per stay, and the hover target is forgotten at WM_MOUSEHOVER.
        m_tracksLeaving = true;
        TrackMouse(TME_LEAVE);
    } else if (message == WM_MOUSELEAVE)
        m_tracksLeaving = false;
    else if (message == WM_MOUSEHOVER)
        m_hoverTarget = nullptr;

    YUxEvent event(this, message, wParam, lParam);
    if (message == WM_MOUSEMOVE)
        ZOxHeadsUpDisplay::GetHeadsUpDisplay()->UpdateCursorPositionViaMouseMove(this, event.position);
    event.dragging = UpdateDragging(message, wParam, event.position);
    const uint64_t serial = GetSerial();
    if (ZOxSceneDocUI* ui = m_document ? m_document->UI() : nullptr)
        ui->ProcessEvent(event);
    if (SerialNumber::IsAlive(serial))
        ReturnFocus(message);
}

int ZOxView::OnMouseActivate(CWnd* desktop, UINT hitTest, UINT message)
{
    // WM_MOUSEACTIVATE comes before the press itself, when the former window still has the focus.
    // Null is noted if the view already has it.
    if (!m_returnsFocus) // otherwise another button is down
        m_focusBefore = GetFocus() == this ? nullptr : ::GetFocus();
    return CView::OnMouseActivate(desktop, hitTest, message);
}

namespace {
bool IsPress(UINT message)
{
    return message == WM_LBUTTONDOWN || message == WM_MBUTTONDOWN || message == WM_RBUTTONDOWN ||
           message == WM_LBUTTONDBLCLK || message == WM_MBUTTONDBLCLK || message == WM_RBUTTONDBLCLK;
}
bool IsRelease(UINT message)
{
    return message == WM_LBUTTONUP || message == WM_MBUTTONUP || message == WM_RBUTTONUP;
}
} // namespace

// Who pans or turns the view while he types a value goes on typing. Any other press is the command's, which decides
// where the keys go. A listener may last longer than the press: the mouse rests on the view cube, or F4 is held.
void ZOxView::ReturnFocus(UINT message)
{
    // Example: an edit field has the focus and the middle button goes down while a listener is
    // active. The press sets m_returnsFocus, moves leave it set, and the release gives the focus
    // back. If the listener ends first, the next event does that. Nothing is given back when the
    // focus has left the view or the former window is no longer visible.
    const ZOxCommand* command = m_focusBefore ? GetActiveCommand() : nullptr;
    const bool isNavigating = command && command->IsListenerActive();
    if (IsPress(message))
        m_returnsFocus = isNavigating;
    else if ((isNavigating && !IsRelease(message)) || !std::exchange(m_returnsFocus, false))
        return;
    else if (const HWND before = std::exchange(m_focusBefore, nullptr); GetFocus() == this && ::IsWindowVisible(before))
        ::SetFocus(before);
}

// A drag begins when the mouse leaves the place of its press with the button held, and ends with the release.
short ZOxView::UpdateDragging(UINT message, WPARAM wParam, CPoint point)
{
    // The horizontal drag size serves both axes. If it is 4, a press at (100, 100) becomes a drag
    // at (104, 100) but not at (103, 103).
    const int tolerance = GetSystemMetrics(SM_CXDRAG);
    switch (message) {
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK:
        m_pressPoint = point;
        m_isDragging = false;
        SetCapture(); // a quick drag may leave the view with its first move
        break;
    case WM_MOUSEMOVE:
        // The release may have gone to another window, so the button state in wParam decides.
        if (!(wParam & MK_LBUTTON))
            m_isDragging = false;
        else if (!m_isDragging &&
                 (std::abs(point.x - m_pressPoint.x) >= tolerance || std::abs(point.y - m_pressPoint.y) >= tolerance))
            m_isDragging = true;
        break;
    case WM_LBUTTONUP:
        if (GetCapture() == this)
            ReleaseCapture();
        // The release itself still reports the drag it ends; events after it no longer do.
        return std::exchange(m_isDragging, false);
    case WM_CANCELMODE:
        m_isDragging = false;
        break;
    default:
        break;
    }
    return m_isDragging;
}

void ZOxView::TrackMouse(DWORD flags, UINT hoverTime)
{
    TRACKMOUSEEVENT request{flags, m_hWnd, hoverTime};
    TrackMouseEvent(&request);
}

void ZOxView::StartMouseTracking(YUxEventTarget* target, UINT milliseconds)
{
    m_hoverTarget = target;
    m_hoverTime = milliseconds;
    TrackMouse(TME_HOVER, milliseconds);
}

void ZOxView::EndMouseTracking(YUxEventTarget* target)
{
    if (!target || target != m_hoverTarget)
        return;
    m_hoverTarget = nullptr;
    TrackMouse(TME_HOVER | TME_CANCEL);
}

void ZOxView::ResetMouseTracking()
{
    // Nothing restarts once the hover has been reported, as the target is null by then.
    if (m_hoverTarget)
        TrackMouse(TME_HOVER, m_hoverTime);
}

// --- Cursor, prompt and context menu ---------------------------------------------------------------------------------

void ZOxView::SetupStatusBarMessage()
{
    ProcessEvent(YUX_GET_STATUS_TEXT, 0, 0);
}

void ZOxView::ShowWhatRuns()
{
    CPoint mouse;
    GetCursorPos(&mouse);
    // OnSetCursor renews the prompt as well, so one branch is enough. With the mouse elsewhere or
    // captured the cursor is left alone and only the prompt is asked for.
    if (!GetCapture() && WindowFromPoint(mouse) == this)
        SendMessage(WM_SETCURSOR, WPARAM(m_hWnd), MAKELPARAM(HTCLIENT, WM_MOUSEMOVE));
    else
        SetupStatusBarMessage();
}

BOOL ZOxView::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow();
    if (hitTest != HTCLIENT || !frame)
        return CView::OnSetCursor(window, hitTest, message);
    // Shape 0 comes first, so that a shape chosen during YUX_GET_CURSOR replaces it.
    frame->SetCursorShape(0);
    ProcessEvent(YUX_GET_CURSOR, 0, 0);
    SetupStatusBarMessage();
    return TRUE;
}

void ZOxView::OnContextMenu(CWnd*, CPoint screen)
{
    CPoint point = screen;
    if (point == CPoint(-1, -1)) // from the keyboard
        screen = PointOf(GetMessagePos()), point = screen;
    ScreenToClient(&point);

    CMenu menu;
    menu.CreatePopupMenu();
    ZOxMenuContext menuContext(this, point, &menu);
    // ProcessEvent returns before menuContext goes out of scope, so its address can travel in
    // lParam. If an owner is set by the time it returns, the commands add no entries.
    ProcessEvent(YUX_EXTEND_CONTEXT_MENU, 0, reinterpret_cast<LPARAM>(&menuContext));
    if (!m_contextMenuOwner)
        ExtendMenuByCommands(menuContext);
    // The chosen entry may close the view, so the owner is cleared only if the view is still
    // alive.
    const uint64_t serial = GetSerial();
    menuContext.Show(GetParentFrame(), screen);
    if (SerialNumber::IsAlive(serial))
        m_contextMenuOwner = 0;
}

// The entries of the running command, and of those that could start now: for what is selected, and for the view.
void ZOxView::ExtendMenuByCommands(ZOxMenuContext& menuContext)
{
    if (ZOxCommand* command = GetActiveCommand())
        for (ZOxState* state : command->GetRunningStates())
            state->OnExtendContextMenu(&menuContext);
    if (menuContext.IsFlagOn(ZOxMenuContext::NoMenu))
        return;
    const SmartPtr<ZOxSelectionSet> selected = m_document ? m_document->GetPreSelectionSet() : nullptr;
    ZOxCtxMenuExtender extender(&menuContext, selected);
    // An empty selection is passed on only for views that want it. Without a document there is no
    // selection set, and only the entries for the view are collected.
    if (selected && (!selected->IsEmpty() || HasMenuWithoutSelection()))
        OnCmdMsg(ZOX_MENU_SELECTION, CN_RELAYED_EVENT, &extender, nullptr);
    OnCmdMsg(ZOX_MENU_VIEW, CN_RELAYED_EVENT, &extender, nullptr);
}
