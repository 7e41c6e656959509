/*
 * Offers the input events of a view to its navigation tool and settles whether the tool keeps each
 * one or other listeners hear it. Taking an event makes the listener active; StopHoggingMessages
 * returns it to listening once the tool has no more use for the input. A main listener may own the
 * turn over a backup, which rests until the main one is suspended. Middle-button drags run through
 * m_dragger from press to release, while two flags record whether the left button is down and
 * whether the tool took that press.
 */
#include "Command/Navigation/ZorloNavListener.h"

#include "Command/Navigation/MagellanListener.h"
#include "Command/Navigation/Resources.h"
#include "Command/Navigation/Rotate/Resources.h"
#include "Command/Navigation/ZorloNavCmdTarget.h"
#include "Command/View/Resources.h"
#include "Command/View/ZoomListener.h"
#include "KU/Document.h"
#include "KU/SelectionSet.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VO/ZorloNavTool.h"
#include "Windows/Input.h"
#include "Windows/System/Debugger.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/Command.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"
#include "ZrkYU/EventContext.h"

// Windows sends a double-click message in place of the second press, so for the left button it
// goes to the press handler, and quick clicks on a tool all count.
BEGIN_MESSAGE_MAP(QVxZorloNavListener, QVxViewTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
ON_EVENT(WM_LBUTTONDOWN, OnMouseLButtonDown)
ON_EVENT(WM_LBUTTONDBLCLK, OnMouseLButtonDown)
ON_EVENT(WM_LBUTTONUP, OnMouseLButtonUp)
ON_EVENT(WM_RBUTTONDOWN, OnMouseRButtonDown)
ON_EVENT(WM_RBUTTONUP, OnMouseRButtonUp)
ON_EVENT(WM_MOUSELEAVE, OnMouseLeave)
ON_EVENT(WM_MOUSEWHEEL, OnMouseWheel)
ON_EVENT(WM_MBUTTONUP, OnMouseMButtonUp)
ON_EVENT(WM_MBUTTONDOWN, OnMouseMButtonDown)
ON_EVENT(WM_MBUTTONDBLCLK, OnMouseMButtonDblClk)
ON_EVENT(WM_KEYDOWN, OnKeyDown)
ON_EVENT(WM_KEYUP, OnKeyUp)
ON_EVENT(QVxMagellanListener::GetMessageId(), OnSpaceball)
END_MESSAGE_MAP()

namespace {
VOxZorloNavTool* GetTool(const YUxEvent* event)
{
    const VOxSceneView* view = VOxSceneUtil::GetView(event);
    return view ? view->GetZorloNavTool() : nullptr;
}

// OnExtendContextMenu sets the owner when it fills a menu. While one is set, most mouse handlers
// keep the tool out of it.
bool IsMenuUp(const YUxEvent* event)
{
    const VOxSceneView* view = VOxSceneUtil::GetView(event);
    return view && view->GetContextMenuOwner();
}

bool IsHeld(int key)
{
    // The high bit of GetKeyState means pressed and makes the value negative; a key that is merely
    // toggled on gives 1 and doesn't count.
    return GetKeyState(key) < 0;
}
} // namespace

QVxZorloNavListener::QVxZorloNavListener(QVxZorloNavListener* backup) : m_backup(backup)
{
    // The backup is silenced before this listener starts, so that the two don't both answer the
    // same event.
    if (m_backup)
        m_backup->m_isResting = true;
    OnListening();
}

// --- Taking events and leaving them to others ------------------------------------------------------------------------

YUxTargetStatus QVxZorloNavListener::OnEvent(YUxEvent* event)
{
    if (m_isResting)
        return {};
    // An event taken while listening can arrive again once the listener is active. Its handler has
    // already run, so here it just sets the cursor and status text, and is taken. The exchange
    // clears the pointer, so this happens once.
    if (GetState() == Active && event == std::exchange(m_takenEvent, nullptr)) {
        SetCursorShape(GetCursorShape());
        if (GetStatusText())
            SetStatusText(GetStatusText());
        return yux::kTake;
    }
    // A handler may end the command and destroy this listener, as HandOver can. The serial number
    // is copied beforehand, and no member is touched afterwards unless it is still alive; the
    // status is a local and can be returned in either case.
    const uint64_t serial = GetSerial();
    const YUxTargetStatus status = QVxViewTarget::OnEvent(event);
    if (SerialNumber::IsAlive(serial))
        m_takenEvent = status.code == yux::kTake && GetState() != Active ? event : nullptr;
    return status;
}

YUxTargetStatus QVxZorloNavListener::OnActivate()
{
    EnableSetCursor(true);
    Trace(L"OnActivate");
    if (const ZOxSceneDoc* document = GetActiveDocument())
        document->GetPreviewSelectionSet()->RemoveAll(); // what lies behind the tool
    return QVxViewTarget::OnActivate();
}

void QVxZorloNavListener::OnTerminate(int64_t reason)
{
    EnableSetCursor(false);
    Trace(L"OnTerminate");
    ClearTools();
    QVxViewTarget::OnTerminate(reason);
    SetStatusText(0);
}

void QVxZorloNavListener::OnSuspend()
{
    EnableSetCursor(false);
    Trace(L"OnSuspend");
    m_isLeftButtonDown = m_isPressTaken = false; // the release comes to the backup
    // A middle drag can't go on while suspended, so the tool's operation is closed here instead of
    // at the button's release.
    m_dragger.End();
    ClearTools();
    QVxViewTarget::OnSuspend();
    // The backup wakes last, when this listener has let go of its tools and its drag.
    if (m_backup)
        m_backup->m_isResting = false;
}

void QVxZorloNavListener::OnResume()
{
    EnableSetCursor(true);
    Trace(L"OnResume");
    if (m_backup) {
        // The backup must let go before it rests: once resting it returns from OnEvent at once and
        // would get no event on which to do so.
        m_backup->StopHoggingMessages();
        m_backup->m_isResting = true;
    }
    QVxViewTarget::OnResume();
    StopHoggingMessages(); // the command that ended may have begun with the mouse on the cube
    OnResume_StopHoggingMessages();
}

void QVxZorloNavListener::StopHoggingMessages()
{
    // Callers needn't check the state: a listener that isn't active has nothing to give back.
    if (GetState() != Active)
        return;
    if (ZOxCommand* command = GetCommand()) {
        // Ending the command's listener and listening anew is what turns an active listener into a
        // waiting one. It hears later events, but no longer ahead of everyone.
        command->TerminateListener(yux::kDone);
        OnListening();
    }
}

// The mouse may have left while the listener heard nothing.
void QVxZorloNavListener::OnResume_StopHoggingMessages()
{
    const VOxSceneView* view = VOxSceneUtil::GetActiveView();
    CPoint cursor;
    // With the mouse captured, moves still reach the capturing window, so no substitute is needed.
    if (!view || GetCapture() || !GetCursorPos(&cursor))
        return;
    CRect inside;
    view->GetClientRect(&inside);
    view->ScreenToClient(&cursor);
    // An outside position is posted as an ordinary move, so that OnMouseMove can clear what the
    // tool still highlights. In a client area 800 wide, x = 800 already counts as outside, since
    // PtInRect excludes the right and bottom edges.
    if (!inside.PtInRect(cursor))
        view->PostMessage(WM_MOUSEMOVE, 0, MAKELPARAM(cursor.x, cursor.y));
}

YUxTargetStatus QVxZorloNavListener::OnInterrupted()
{
    ClearTools();
    return QVxViewTarget::OnInterrupted();
}

void QVxZorloNavListener::ClearTools()
{
    // All tools of the document are cleared, not just that of the view under the mouse, since an
    // operation may have begun in another view.
    if (const ZOxSceneDoc* document = GetActiveDocument())
        for (VOxZorloNavTool* tool : VOxZorloNavTool::GetAllNavToolsForDoc(document))
            tool->ClearAllOps();
}

void QVxZorloNavListener::Trace(std::wstring_view event) const
{
    // Having a backup is what marks the main listener.
    const wchar_t* name = m_backup ? L"Main" : L"Backup";
    OutputDebugStringW(FormatText(L"[QV][Zorlo NavListener]%s %s\n", {name, event}).c_str());
}

void QVxZorloNavListener::EnableSetCursor(bool enable)
{
    if (const ZOxSceneDoc* document = GetActiveDocument())
        for (VOxZorloNavTool* tool : VOxZorloNavTool::GetAllNavToolsForDoc(document))
            tool->SetEnableSetCursor(enable);
}

// --- Mouse -----------------------------------------------------------------------------------------------------------

YUxTargetStatus QVxZorloNavListener::OnMouseMove(YUxEvent* event)
{
    const VOxSceneView* view = VOxSceneUtil::GetView(event);
    if (!view)
        return {};
    m_isMouseInView = true;
    const CPoint point = event->Position(), press = m_dragger.GetStartPoint();
    // Keeps the farthest distance from the press, as the sum of both axes. A drag from (100, 100)
    // to (103, 101) and back leaves 4, so returning to the start doesn't turn it into a click.
    m_largestMove = std::max(m_largestMove, std::abs(point.x - press.x) + std::abs(point.y - press.y));
    VOxZorloNavTool* tool = view->GetZorloNavTool();
    if (tool && !IsMenuUp(event)) {
        // A move with no menu up tells the tool that its menu is closed, the counterpart of the 1
        // passed in OnExtendContextMenu.
        tool->OnContextMenu(0);
        // A running middle drag gets the move first, so the tool's hover handling can't interrupt
        // it.
        if (m_dragger.GetView()) {
            m_dragger.Drag(point);
            return yux::kTake;
        }
        m_isLeftButtonDown &= GetKeyState(VK_LBUTTON) < 0; // a window that the press has opened got the release
        // The left button is down but the tool refused the press: another listener is dragging.
        // The tool isn't offered these moves, so it can't seize the drag as the cursor crosses it.
        const bool isOthersDrag = m_isLeftButtonDown && !m_isPressTaken;
        if (!isOthersDrag && tool->OnMouseMove(0, point))
            return yux::kTake;
        // The tool no longer wants the mouse, yet this listener still holds the events. After
        // HandOver the listener may be gone, hence the immediate return.
        if (GetState() == Active) {
            HandOver(*event); // a press may follow at once, and means what lies there
            return {};
        }
    }
    StopHoggingMessages();
    return {};
}

YUxTargetStatus QVxZorloNavListener::OnMouseLButtonDown(YUxEvent* event)
{
    VOxZorloNavTool* tool = GetTool(event);
    if (!tool || IsMenuUp(event))
        return {};
    // Set even when the tool refuses the press; together with a false m_isPressTaken it tells
    // OnMouseMove that the drag belongs to someone else.
    m_isLeftButtonDown = true;
    m_isPressTaken = tool->OnMouseLButtonDown(0, event->Position());
    return m_isPressTaken ? yux::kTake : yux::kContinue;
}

YUxTargetStatus QVxZorloNavListener::OnMouseLButtonUp(YUxEvent* event)
{
    VOxZorloNavTool* tool = GetTool(event);
    if (!tool)
        return {};
    if (!IsMenuUp(event)) {
        // Cleared before the tool is asked, so the press is over whether or not the tool takes the
        // release.
        m_isLeftButtonDown = m_isPressTaken = false;
        if (tool->OnMouseLButtonUp(0, event->Position()))
            return yux::kTake;
    }
    StopHoggingMessages();
    return {};
}

YUxTargetStatus QVxZorloNavListener::OnMouseRButtonDown(YUxEvent* event)
{
    VOxZorloNavTool* tool = GetTool(event);
    if (!tool || IsMenuUp(event))
        return {};
    // The navigation bar decides about the right button itself, whereas on the other tools the
    // press is taken without asking.
    if (tool->CursorOverNavigationBar())
        return tool->OnMouseRButtonDown(0, event->Position()) ? yux::kTake : yux::kContinue;
    // The right press stands in for the left release, at its own position, so the tool isn't left
    // in the middle of a drag when a menu opens.
    if (m_isPressTaken)
        OnMouseLButtonUp(event); // ends what the left button drags
    return tool->CursorOverZorloNavTools() ? yux::kTake : yux::kContinue;
}

YUxTargetStatus QVxZorloNavListener::OnMouseRButtonUp(YUxEvent* event)
{
    VOxZorloNavTool* tool = GetTool(event);
    const bool isTaken = tool && !IsMenuUp(event) && tool->OnMouseRButtonUp(0, event->Position());
    return isTaken ? yux::kTake : yux::kContinue;
}

YUxTargetStatus QVxZorloNavListener::OnMouseLeave(YUxEvent* event)
{
    m_isMouseInView = false;
    if (VOxZorloNavTool* tool = GetTool(event)) {
        tool->OnMouseLeave();
        // A drag may leave the window and come back, so the listener holds on while either button
        // is dragging.
        if (!m_dragger.GetView() && !m_isPressTaken)
            StopHoggingMessages();
    }
    return {};
}

YUxTargetStatus QVxZorloNavListener::OnMouseWheel(YUxEvent* event)
{
    // The wheel zooms over a tool just as elsewhere, by way of a temporary zoom listener.
    return QVxZoomListener().OnMouseWheel(event);
}

YUxTargetStatus QVxZorloNavListener::OnSetCursor(YUxEvent* event)
{
    VOxZorloNavTool* tool = GetTool(event);
    const bool isSet = tool && !IsMenuUp(event) && tool->CursorOverZorloNavTools() && tool->OnSetCursor();
    return isSet ? yux::kTake : yux::kContinue;
}

YUxTargetStatus QVxZorloNavListener::OnGetCursor(YUxEvent* event)
{
    // During a middle drag the base class supplies the cursor chosen in BeginMiddleDrag, and the
    // tool isn't asked. Otherwise an empty status is returned if the tool has just set its own.
    return m_dragger.GetView() || OnSetCursor(event) != yux::kTake ? QVxViewTarget::OnGetCursor(event)
                                                                   : YUxTargetStatus();
}

// While this listener is active, the one for the 3D mouse hears nothing by itself.
YUxTargetStatus QVxZorloNavListener::OnSpaceball(YUxEvent* event)
{
    // When not active this listener stays out of it. When active it passes the event to the first
    // 3D-mouse listener of the document, and lets go if there is none.
    const ZOxSceneDoc* document = GetState() == Active ? GetActiveDocument() : nullptr;
    if (!document)
        return {};
    for (YUxEventTarget* listener : document->UI()->GetCommonListeners())
        if (auto* magellan = dynamic_cast<QVxMagellanListener*>(listener))
            return magellan->OnSpaceball(event);
    return yux::kLetGo;
}

// --- Middle button ---------------------------------------------------------------------------------------------------

UINT QVxZorloNavListener::GetAplicableMiddleMouseBtnOption()
{
    const VOxDisplayPreferences& preferences = *VOxDisplayPreferences::GetDisplayPreferences();
    // Ctrl is tested first, so it wins when Shift is held too.
    if (IsHeld(VK_CONTROL))
        return preferences.GetCtrlMiddleMouseButton();
    return IsHeld(VK_SHIFT) ? preferences.GetShiftMiddleMouseButton() : preferences.GetMiddleMouseButton();
}

void QVxZorloNavListener::BeginMiddleDrag(VOxSceneView& view, CPoint point)
{
    const VOxDisplayPreferences& preferences = *VOxDisplayPreferences::GetDisplayPreferences();
    UINT option = GetAplicableMiddleMouseBtnOption();
    // A flat view can't be orbited, so the same button pans there.
    if (option == ID_ROTATE && !view.Is3dView())
        option = ID_PAN;
    int operation = VOxZorloNavTool::NoOperation;
    switch (option) {
    case ID_ROTATE:
        operation = VOxZorloNavTool::Orbit;
        view.GetZorloNavTool()->SetUseOptimizedOrbit(preferences.GetMMBUseOptimizedOrbit());
        SetCursorShape(IDC_ROTATE_FREELY);
        SetStatusText(MSG_ROTATE);
        break;
    case ID_PAN:
        operation = VOxZorloNavTool::Pan;
        SetCursorShape(IDC_PAN);
        SetStatusText(MSG_PAN);
        break;
    case ID_ZOOM:
        operation = VOxZorloNavTool::Zoom;
        SetCursorShape(GetZoomCursor());
        SetStatusText(MSG_ZOOM);
        break;
    // An option that is none of these still starts a drag, with no operation. The press is taken
    // and its release is handled like any other.
    default:
        break;
    }
    QVxZorloNavCmdTarget().OnActivate(&view); // the tool needs its picker
    m_dragger.BeginOperation(operation, point, &view);
}

YUxTargetStatus QVxZorloNavListener::OnMouseMButtonDown(YUxEvent* event)
{
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    // A second press during a drag is ignored; otherwise it would move the start point and begin
    // an operation inside another.
    if (!view || !view->GetZorloNavTool() || m_dragger.GetView())
        return {};
    // Every press starts measuring anew, since moves without a button also raise this value.
    m_largestMove = 0;
    BeginMiddleDrag(*view, event->Position());
    return yux::kTake;
}

YUxTargetStatus QVxZorloNavListener::OnMouseMButtonUp(YUxEvent* event)
{
    constexpr int kClickReach = 2; // pixels
    VOxSceneView* view = m_dragger.GetView();
    if (!view)
        return {};
    const CPoint point = event->Position(), press = m_dragger.GetStartPoint();
    // The release point is measured as well, because the last stretch may have come without a move
    // event.
    m_largestMove = std::max(m_largestMove, std::abs(point.x - press.x) + std::abs(point.y - press.y));
    // The view was fetched above because it is needed after the drag has ended.
    m_dragger.End();
    SetCursorShape(0);
    StopHoggingMessages();
    if (ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow())
        frame->SetMessageText({});
    view->SetupStatusBarMessage(); // that of the running command
    // A click allows a total shift of one pixel: one right and one down makes 2 and is a drag. The
    // wheel is hidden before its command is sent, so the command finds it in that state.
    if (VOxZorloPreferences::GetZorloPreferences()->GetClickToggle() && m_largestMove < kClickReach) {
        view->GetZorloNavTool()->SetSteeringWheelShown(false);
        view->SendMessage(WM_COMMAND, ID_WHEEL);
    }
    return {};
}

YUxTargetStatus QVxZorloNavListener::OnMouseMButtonDblClk(YUxEvent* event)
{
    VOxZorloNavTool* tool = GetTool(event);
    if (!tool)
        return {};
    tool->SetSteeringWheelShown(false);
    // Two quick drags from the same place are no double click for the user.
    const bool isClick = VOxZorloPreferences::GetZorloPreferences()->GetClickToggle();
    // With click toggling on, nothing more happens on the second press. With it off, that press
    // begins a drag of its own.
    return isClick ? YUxTargetStatus() : OnMouseMButtonDown(event);
}

// --- Keys ------------------------------------------------------------------------------------------------------------

namespace {
// Keys with which other listeners move the camera.
bool IsViewKey(WPARAM key)
{
    constexpr struct
    {
        WPARAM key;
        UINT command;
    } kKeys[] = {{VK_F2, ID_PAN},         {VK_F3, ID_ZOOM},     {VK_F4, ID_ROTATE_CONSTRAINED},
                 {VK_F4, ID_ROTATE_FREE}, {VK_F6, ID_VIEW_ISO}, {VK_HOME, ID_VIEW_ISO}};
    // A key counts if one of its commands is enabled at present. F4 has two entries, so either
    // kind of rotation is enough; if both are disabled it is an ordinary key.
    return std::ranges::any_of(
        kKeys, [&](const auto& entry) { return entry.key == key && ZOxUIUtil::IsCommandEnabled(entry.command); });
}
} // namespace

// The others hear the key as if there were no tool. To post it again would type its character twice.
void QVxZorloNavListener::HandOver(YUxEvent& event)
{
    // The context is fetched before the listener lets go of its command, since it is needed for
    // the dispatch afterwards.
    YUxEventContext* context = GetContext();
    StopHoggingMessages();
    if (context)
        context->ProcessEvent(event); // may end the command, and the listener with it
}

YUxTargetStatus QVxZorloNavListener::OnKeyDown(YUxEvent* event)
{
    VOxZorloNavTool* tool = GetTool(event);
    if (!tool)
        return {};
    const bool isActive = GetState() == Active;
    // Plain view keys skip the tool altogether. With Ctrl or Shift held, the same key is offered
    // to the tool first.
    if (isActive && !IsHeld(VK_CONTROL) && !IsHeld(VK_SHIFT) && IsViewKey(event->wParam)) {
        HandOver(*event);
        return {};
    }
    if (tool->OnKeyDown(UINT(event->wParam), 0, 0))
        return yux::kTake;
    // The mouse only rests on a tool: the key is for the command that runs.
    if (isActive && !m_dragger.GetView() && !m_isPressTaken)
        HandOver(*event);
    return {};
}

YUxTargetStatus QVxZorloNavListener::OnKeyUp(YUxEvent* event)
{
    VOxZorloNavTool* tool = GetTool(event);
    return tool && tool->OnKeyUp(UINT(event->wParam), 0, 0) ? yux::kTake : yux::kContinue;
}

// --- Context menu ----------------------------------------------------------------------------------------------------

namespace {
void KeepLastItem(CMenu& menu)
{
    // Deletes from the front, so a menu of five items loses four and keeps the last; one with a
    // single item or none stays as it is.
    while (menu.GetMenuItemCount() >= 2)
        menu.DeleteMenu(0, MF_BYPOSITION);
}

void Check(const CMenu& menu, UINT command, bool isChecked)
{
    // A menu without a handle is skipped.
    menu.m_hMenu ? CheckMenuItem(menu.m_hMenu, command, MF_BYCOMMAND | (isChecked ? MF_CHECKED : MF_UNCHECKED)) : 0;
}

void AddCubeMenu(ZOxMenuContext& menuContext, const VOxSceneView& view)
{
    const VOxZorloNavTool& tool = *view.GetZorloNavTool();
    CMenu& menu = *menuContext.GetMenu();
    KeepLastItem(menu);
    // Drawings get the shorter menu, which is why the projection marks are set inside the branch
    // below.
    const bool hasProjections = view.GetDocument()->GetDocumentType() != QOxDocument::DrawingDocument;
    menuContext.AppendMenuResource(hasProjections ? IDM_CUBE : IDM_CUBE_IN_PLANE_VIEW);
    if (hasProjections) {
        // The mode has one value at a time, so at most one of the three entries gets a check mark.
        const VOxZorloNavTool::EProjectionMode mode = tool.GetCameraProjectionMode();
        Check(menu, ID_CUBE_ORTHOGRAPHIC, mode == VOxZorloNavTool::Orthographic);
        Check(menu, ID_CUBE_PERSPECTIVE, mode == VOxZorloNavTool::Perspective);
        Check(menu, ID_CUBE_PERSPECTIVE_ORTHO, mode == VOxZorloNavTool::PerspectiveWithOrthoFaces);
    }
    Check(menu, ID_CUBE_LOCK_TO_SELECTION, tool.GetLockToCurrentSelection());
}

void AddWheelMenu(ZOxMenuContext& menuContext, const VOxSceneView& view)
{
    CMenu& menu = *menuContext.GetMenu();
    KeepLastItem(menu);
    menuContext.AppendMenuResource(IDM_WHEEL);
    // A 3D view gets the list of wheel kinds as well. In a flat view that list is left out and the
    // two entries below are removed.
    if (view.Is3dView()) {
        menuContext.AppendMenuResource(IDM_WHEEL_KINDS);
        return;
    }
    menu.DeleteMenu(ID_WHEEL_HOME, MF_BYCOMMAND);
    menu.DeleteMenu(ID_WHEEL_RESTORE_CENTER, MF_BYCOMMAND);
}
} // namespace

YUxTargetStatus QVxZorloNavListener::OnExtendContextMenu(YUxEvent* event)
{
    auto* menuContext = reinterpret_cast<ZOxMenuContext*>(event->lParam);
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    VOxZorloNavTool* tool = GetTool(event);
    CRect inside;
    // The tool comes from the event's view, so past this check the view is known to exist too.
    if (GetState() != Active || !m_isMouseInView || !tool || !menuContext)
        return {};
    view->GetClientRect(&inside);
    // The menu may have been opened somewhere other than over the view, and then the tool has no
    // say in its contents.
    if (!inside.PtInRect(menuContext->GetPoint()))
        return {};

    if (tool->CursorOverViewCube()) {
        AddCubeMenu(*menuContext, *view);
        // From here on IsMenuUp is true for this view, so the mouse handlers stop passing the tool
        // moves and presses meant for the menu.
        view->SetContextMenuOwner(CUBE_MENU_OWNER);
    } else if (tool->CursorOverNavigationBar()) {
        // Over the navigation bar the menu is emptied completely. The early return leaves the
        // tool's operations and the active state alone, unlike the cube and the wheel.
        while (menuContext->GetMenu()->GetMenuItemCount())
            menuContext->GetMenu()->DeleteMenu(0, MF_BYPOSITION);
        view->SetContextMenuOwner(BAR_MENU_OWNER);
        return {};
    } else if (tool->CursorOverSteeringWheel()) {
        AddWheelMenu(*menuContext, *view);
        view->SetContextMenuOwner(WHEEL_MENU_OWNER);
    } else
        return {};
    // The tool learns that a menu is open and drops what it was doing, then the listener lets go,
    // so that the entry chosen next doesn't meet a listener still holding the input.
    tool->OnContextMenu(1);
    tool->ClearAllOps();
    StopHoggingMessages();
    return {};
}
