/*
 * Binds CWnd objects to window handles and turns the messages of those windows into handler calls.
 * The HandleObjects record of a window holds its attached object; creation and subclassing fill it
 * and install CWnd::Procedure, keeping the former procedure for default handling. From there a
 * message goes through WindowProc to OnWndMsg, which sends commands and notifications to OnCmdMsg
 * and looks up the rest in the message map; what stays unhandled goes to DefWindowProc. Questions
 * about a control are first offered to the control's own object. A static pointer to the current
 * message lets Default repeat it.
 */
#include "MFC/Wnd.h"

#include "MFC/App.h"
#include "MFC/CmdUI.h"
#include "MFC/ControlObjects.h"
#include "MFC/DC.h"
#include "MFC/Dialog.h"
#include "MFC/FrameWnd.h"
#include "MFC/Menu.h"
#include "Windows/Notify.h"
#include "Windows/Text/TypedNumber.h"

IMPLEMENT_DYNCREATE(CWnd, CCmdTarget)

BEGIN_MESSAGE_MAP(CWnd, CCmdTarget)
ON_WM_NCDESTROY()
ON_WM_CTLCOLOR()
ON_WM_DRAWITEM()
ON_WM_MEASUREITEM()
ON_WM_DELETEITEM()
ON_WM_COMPAREITEM()
ON_WM_HSCROLL()
ON_WM_VSCROLL()
END_MESSAGE_MAP()

const CWnd CWnd::wndTop(HWND_TOP);
// These objects wrap the z-order values that SetWindowPos accepts in place of a window; no real
// window stands behind them.
const CWnd CWnd::wndBottom(HWND_BOTTOM);
const CWnd CWnd::wndTopMost(HWND_TOPMOST);
const CWnd CWnd::wndNoTopMost(HWND_NOTOPMOST);

// Uses FromHandle rather than FromHandlePermanent, so a handler can also be given a window that
// the program attached no object to.
CWnd* afx::WindowOf(HWND window)
{
    return CWnd::FromHandle(window);
}
CDC* afx::DeviceContextOf(WPARAM wParam)
{
    return CDC::FromHandle(reinterpret_cast<HDC>(wParam));
}
CMenu* afx::MenuOf(WPARAM wParam)
{
    return CMenu::FromHandle(reinterpret_cast<HMENU>(wParam));
}

// --- Window and object ---------------------------------------------------------------------------------------------

CWnd::~CWnd()
{
    // Only the attached object owns its window; another object holding the same handle leaves it
    // alone. In this destructor the derived part is already gone, so virtual calls made while the
    // window is destroyed end in CWnd's versions. A derived class that must see those messages has
    // to destroy the window earlier.
    if (!m_hWnd || FromHandlePermanent(m_hWnd) != this)
        return;
    ::DestroyWindow(m_hWnd);
    Detach(); // the window may be on its way out already, and still gets its last message
}

// MakeObjectFor is handed along for windows without an attached object. Code that needs the
// program's own object must use FromHandlePermanent instead.
CWnd* CWnd::FromHandle(HWND window)
{
    HandleObjects* objects = GetWindowObjects(window);
    return objects ? afx::ObjectOf<CWnd>(window, *objects, &MakeObjectFor) : nullptr;
}

// Never makes an object: null means that the window has no record or that nothing is attached to
// it. Procedure and ReflectMessage depend on this difference.
CWnd* CWnd::FromHandlePermanent(HWND window)
{
    const HandleObjects* objects = GetWindowObjects(window);
    return objects ? static_cast<CWnd*>(objects->attached) : nullptr;
}

// Keeps the pairing one to one: it fails when the window has no record, already has an object, or
// this object already has a window. It leaves the window procedure as it was, so messages are not
// diverted until HandleFromNowOn.
BOOL CWnd::Attach(HWND window)
{
    HandleObjects* objects = GetWindowObjects(window);
    if (!objects || objects->attached || m_hWnd)
        return FALSE;
    objects->attached = this;
    m_hWnd = window;
    return TRUE;
}

// Parts object and window without destroying the window or restoring its procedure;
// UnsubclassWindow does the latter. The record is looked up first because that needs m_hWnd.
HWND CWnd::Detach()
{
    if (HandleObjects* objects = GetWindowObjects(m_hWnd); objects && objects->attached == this)
        objects->attached = nullptr;
    return std::exchange(m_hWnd, nullptr);
}

// Expects Attach to have succeeded, so that PreSubclassWindow can already use m_hWnd. That hook
// runs while the old procedure is still in place.
void CWnd::HandleFromNowOn(HWND window)
{
    PreSubclassWindow();
    // SetWindowLongPtr returns the procedure it replaces, which DefWindowProc later calls and
    // UnsubclassWindow puts back.
    m_superProcedure = reinterpret_cast<WNDPROC>(
        ::SetWindowLongPtr(window, GWLP_WNDPROC, reinterpret_cast<intptr_t>(&CWnd::Procedure)));
}

BOOL CWnd::SubclassWindow(HWND window)
{
    // Attaching comes first, so a refused window keeps its own procedure.
    if (!Attach(window))
        return FALSE;
    HandleFromNowOn(window);
    return TRUE;
}

HWND CWnd::UnsubclassWindow()
{
    // The procedure must be restored before Detach clears m_hWnd. The exchange leaves null behind,
    // so a second call, or one for a window that was merely attached, skips this step.
    if (const WNDPROC procedure = std::exchange(m_superProcedure, nullptr))
        ::SetWindowLongPtr(m_hWnd, GWLP_WNDPROC, reinterpret_cast<intptr_t>(procedure));
    return Detach();
}

// Overrides may edit the structure before the window exists, or return FALSE to cancel the
// creation. An empty class name gets a registered class with an arrow cursor and double clicks.
BOOL CWnd::PreCreateWindow(CREATESTRUCT& creation)
{
    if (creation.lpszClass.empty())
        creation.lpszClass = AfxRegisterWndClass(CS_DBLCLKS, LoadCursorW(nullptr, IDC_ARROW));
    return TRUE;
}

BOOL CWnd::CreateEx(DWORD exStyle, std::wstring_view className, std::wstring_view text, DWORD style, int x, int y,
                    int width, int height, HWND parent, UINT id, void* parameter)
{
    CREATESTRUCT creation{
        parameter, parent, width, height, x, y, style, exStyle, id, std::wstring(text), std::wstring(className)};
    // Without a window there will be no WM_NCDESTROY, so PostNcDestroy is called here to give the
    // object its usual last call. An override may delete the object there, hence the immediate
    // return.
    if (!PreCreateWindow(creation)) {
        PostNcDestroy();
        return FALSE;
    }
    // Passed into CreateWindowEx instead of being run on its result, so that the object can be
    // bound while the window is still being created.
    const auto attach = [this](HWND window) {
        if (Attach(window))
            HandleFromNowOn(window);
    };
    return ::CreateWindowEx(creation.dwExStyle, creation.lpszClass, creation.lpszName, creation.style, creation.x,
                            creation.y, creation.cx, creation.cy, creation.hwndParent, creation.id,
                            creation.lpCreateParams, attach) != nullptr;
}

BOOL CWnd::CreateEx(DWORD exStyle, std::wstring_view className, std::wstring_view text, DWORD style, const RECT& rect,
                    CWnd* parent, UINT id, void* parameter)
{
    // Turns corners into a size: a rectangle from (10, 20) to (110, 70) gives position 10, 20,
    // width 100 and height 50.
    return CreateEx(exStyle, className, text, style, rect.left, rect.top, rect.right - rect.left,
                    rect.bottom - rect.top, HandleOf(parent), id, parameter);
}

BOOL CWnd::Create(std::wstring_view className, std::wstring_view text, DWORD style, const RECT& rect, CWnd* parent,
                  UINT id, void* parameter)
{
    return CreateEx(0, className, text, style | WS_CHILD, rect, parent, id, parameter);
}

// Destroying the window leads to OnNcDestroy and PostNcDestroy, where an override may delete this
// object, so a caller should not count on it afterwards.
BOOL CWnd::DestroyWindow()
{
    return m_hWnd && ::DestroyWindow(m_hWnd);
}

CString AfxRegisterWndClass(UINT style, HCURSOR cursor, HBRUSH background, HICON icon)
{
    WNDCLASS windowClass;
    windowClass.style = style;
    // The class itself does nothing special; HandleFromNowOn later puts CWnd::Procedure in front
    // and keeps this default as the procedure to fall back on.
    windowClass.lpfnWndProc = &::DefWindowProc;
    windowClass.hCursor = cursor;
    windowClass.hbrBackground = background;
    windowClass.hIcon = icon;
    CString name;
    // The name is made from the style and the three handles, so classes differing in any of them
    // stay apart. A style of 8 gives a name starting with "Afx:8:".
    name.Format(L"Afx:%x:%p:%p:%p", style, static_cast<const void*>(cursor), static_cast<const void*>(background),
                static_cast<const void*>(icon));
    windowClass.lpszClassName = name;
    RegisterClass(windowClass); // the same parts give the same name
    return name;
}

// --- Messages ------------------------------------------------------------------------------------------------------

namespace {

// The innermost message being handled, or null outside of any. Default, GetCurrentMessage and the
// scroll handlers read it.
const MSG* s_currentMessage = nullptr;

// Makes a message current for one scope. A handler may send further messages, which nest; each
// scope puts back the one before it, also when an exception leaves the handler.
class CurrentMessage
{
public:
    explicit CurrentMessage(MSG message) : m_message(std::move(message)), m_before(s_currentMessage)
    {
        s_currentMessage = &m_message;
    }
    CurrentMessage(const CurrentMessage&) = delete;
    ~CurrentMessage() { s_currentMessage = m_before; }

private:
    MSG m_message;
    const MSG* m_before;
};

// Packs a notification into the low word and its message into the high word, so it cannot be
// confused with a plain WM_COMMAND code. NM_CLICK, -2, under WM_NOTIFY, 0x4E, becomes 0x004EFFFE.
int RoutedCode(int notification, UINT message)
{
    return int(MAKEWPARAM(notification, int(message)));
}

// The seven messages from 0x132 to 0x138 share one map key, WM_CTLCOLOR.
bool IsControlColor(UINT message)
{
    return message >= WM_CTLCOLORMSGBOX && message <= WM_CTLCOLORSTATIC;
}

} // namespace

const MSG* CWnd::GetCurrentMessage()
{
    // The pointer refers to a local of Procedure, so it must not be kept beyond the handler.
    return s_currentMessage;
}

LRESULT CWnd::Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    // Looked up anew for each message: once the object is detached, the window falls back on
    // default handling.
    CWnd* self = FromHandlePermanent(window);
    if (!self)
        return ::DefWindowProc(window, message, wParam, lParam);
    // Lives on the stack and not in the object, so the former message can be restored even when
    // the handler deletes the object.
    const CurrentMessage current({window, message, wParam, lParam, GetMessageTime(), PointOf(GetMessagePos()), {}});
    return self->WindowProc(message, wParam, lParam);
}

// The handler may delete the object, so nothing touches it behind these calls.
LRESULT CWnd::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    LRESULT result = 0;
    return OnWndMsg(message, wParam, lParam, &result) ? result : DefWindowProc(message, wParam, lParam);
}

BOOL CWnd::OnWndMsg(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    if (message == WM_COMMAND)
        return BOOL(*result = OnCommand(wParam, lParam)); // answers whether somebody took it
    // OnNotify reads the header without a check, so a null one is left to default handling.
    if (message == WM_NOTIFY)
        return lParam && OnNotify(wParam, lParam, result);
    // The colour messages are folded into one key for the search, while the call below keeps the
    // original number, from which ON_WM_CTLCOLOR derives the type.
    const AFX_MSGMAP_ENTRY* entry = FindMessageEntry(IsControlColor(message) ? UINT(WM_CTLCOLOR) : message);
    if (!entry)
        return FALSE;
    AfxCall call{message, 0, 0, wParam, lParam, nullptr, 0};
    // The object may be gone after this, so what follows uses locals and the caller's result.
    const BOOL isHandled = entry->invoke(*this, call);
    *result = call.result;
    return isHandled;
}

LRESULT CWnd::DefWindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // A subclassed control gets its original procedure, which holds its built-in behaviour;
    // without one the general default applies.
    return m_superProcedure ? CallWindowProc(m_superProcedure, m_hWnd, message, wParam, lParam)
                            : ::DefWindowProc(m_hWnd, message, wParam, lParam);
}

// Repeats the current message with the parameters it arrived with, whatever the handler did to its
// own arguments. It uses this object's window and not the one in the message, so it belongs in
// handlers of this object. Outside a message it gives 0.
LRESULT CWnd::Default()
{
    const MSG* message = s_currentMessage;
    return message ? DefWindowProc(message->message, message->wParam, message->lParam) : 0;
}

void CWnd::OnNcDestroy()
{
    // The order matters: Default needs the window and its former procedure, UnsubclassWindow then
    // clears both, and PostNcDestroy comes last because an override may delete the object.
    Default();
    UnsubclassWindow();
    PostNcDestroy();
}

BOOL CWnd::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const UINT id = LOWORD(wParam);
    if (!lParam) { // from a menu or another window: only when it is enabled
        // Asks the update handlers first, with a state object that stands for no visible item. A
        // disabled command is reported as handled without being run, so shortcut keys cannot get
        // past a greyed item.
        CTestCmdUI state;
        state.m_nID = id;
        OnCmdMsg(id, CN_UPDATE_COMMAND_UI, &state, nullptr);
        return !state.m_isEnabled || OnCmdMsg(id, CN_COMMAND, nullptr, nullptr);
    }
    LRESULT result = 0;
    // The control's own object goes first; when it takes the notification, the parent's handlers
    // do not see it.
    if (ReflectMessage(reinterpret_cast<HWND>(lParam), WM_COMMAND, wParam, lParam, &result))
        return TRUE;
    // The code stays unpacked, to match ON_CONTROL: wParam 0x03000064 is id 100 with code 0x300,
    // an ON_EN_CHANGE(100, ...) entry. Controls with id 0 are not routed.
    return id && OnCmdMsg(id, HIWORD(wParam), nullptr, nullptr);
}

BOOL CWnd::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    auto* header = reinterpret_cast<NMHDR*>(lParam);
    if (ReflectMessage(header->hwndFrom, WM_NOTIFY, wParam, lParam, result))
        return TRUE;
    // Carries the result pointer along, so that a handler can set the value the sender receives.
    AFX_NOTIFY notify{header, result};
    return OnCmdMsg(UINT(header->idFrom), RoutedCode(header->code, WM_NOTIFY), &notify, nullptr);
}

BOOL CWnd::ReflectMessage(HWND control, UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    // Asks for an attached object, because a control without one has no handlers of its own; its
    // messages then go on to the parent.
    CWnd* child = FromHandlePermanent(control);
    return child && child->OnChildNotify(message, wParam, lParam, result);
}

// Runs on the control, for a message sent to its parent. Commands and notifications are routed
// with id 0, since the control handles its own, and with WM_REFLECT_BASE in the code, which keeps
// them apart from those of its children.
BOOL CWnd::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    if (message == WM_COMMAND)
        return OnCmdMsg(0, RoutedCode(HIWORD(wParam), WM_REFLECT_BASE + WM_COMMAND), nullptr, nullptr);
    if (message == WM_NOTIFY) {
        auto* header = reinterpret_cast<NMHDR*>(lParam);
        AFX_NOTIFY notify{header, result};
        return OnCmdMsg(0, RoutedCode(header->code, WM_REFLECT_BASE + WM_NOTIFY), &notify, nullptr);
    }
    const bool isColor = IsControlColor(message);
    const AFX_MSGMAP_ENTRY* entry = FindMessageEntry(WM_REFLECT_BASE + (isColor ? UINT(WM_CTLCOLOR) : message));
    if (!entry)
        return FALSE;
    // The colour type travels in the id field, where ON_WM_CTLCOLOR_REFLECT picks it up; for other
    // messages it is 0.
    AfxCall call{message, 0, isColor ? message - WM_CTLCOLORMSGBOX : 0, wParam, lParam, nullptr, 0};
    entry->invoke(*this, call);
    *result = call.result;
    // A null brush counts as no answer, so the parent goes on to decide. For other messages having
    // an entry is enough, whatever its result.
    return !isColor || call.result;
}

// What a parent is asked about its controls: first the control's own object answers, then the window as it was.

HBRUSH CWnd::OnCtlColor(CDC* dc, CWnd* control, UINT type)
{
    LRESULT brush = 0;
    // Adding the type rebuilds the message that was sent: 0x132 + 6 is WM_CTLCOLORSTATIC again.
    if (control && ReflectMessage(control->m_hWnd, WM_CTLCOLORMSGBOX + type, reinterpret_cast<WPARAM>(dc->m_hDC),
                                  reinterpret_cast<LPARAM>(control->m_hWnd), &brush))
        return reinterpret_cast<HBRUSH>(brush);
    return reinterpret_cast<HBRUSH>(Default());
}

void CWnd::OnDrawItem(int id, DRAWITEMSTRUCT* item)
{
    LRESULT result = 0;
    // For a menu item hwndItem is a menu and not a window, so no control can be asked; the menu
    // being tracked draws it.
    CMenu* menu = item->CtlType == ODT_MENU ? CMenu::GetTrackedMenu() : nullptr;
    if (menu)
        menu->DrawItem(item);
    else if (!ReflectMessage(item->hwndItem, WM_DRAWITEM, id, LPARAM(item), &result))
        Default();
}

void CWnd::OnMeasureItem(int id, MEASUREITEMSTRUCT* item)
{
    LRESULT result = 0;
    CMenu* menu = item->CtlType == ODT_MENU ? CMenu::GetTrackedMenu() : nullptr;
    // This structure has no window handle, unlike the drawing one, so the control is found by its
    // id.
    if (menu)
        menu->MeasureItem(item);
    else if (!ReflectMessage(::GetDlgItem(m_hWnd, id), WM_MEASUREITEM, id, LPARAM(item), &result))
        Default();
}

void CWnd::OnDeleteItem(int id, DELETEITEMSTRUCT* item)
{
    LRESULT result = 0;
    if (!ReflectMessage(item->hwndItem, WM_DELETEITEM, id, LPARAM(item), &result))
        Default();
}

int CWnd::OnCompareItem(int id, COMPAREITEMSTRUCT* items)
{
    LRESULT result = 0;
    // The comparison result must reach the sender, so here the default's answer is kept too.
    if (!ReflectMessage(items->hwndItem, WM_COMPAREITEM, id, LPARAM(items), &result))
        result = Default();
    return int(result);
}

void CWnd::OnHScroll(UINT, UINT, CWnd* bar)
{
    LRESULT result = 0;
    // The split arguments are ignored and the raw parameters forwarded, as the control's entry
    // splits them itself. This needs a current message, so with a bar the handler cannot be called
    // outside message handling. Without a bar it is the window's own scroll bar.
    const MSG* message = s_currentMessage;
    if (!bar || !ReflectMessage(bar->m_hWnd, WM_HSCROLL, message->wParam, message->lParam, &result))
        Default();
}

void CWnd::OnVScroll(UINT, UINT, CWnd* bar)
{
    LRESULT result = 0;
    const MSG* message = s_currentMessage;
    if (!bar || !ReflectMessage(bar->m_hWnd, WM_VSCROLL, message->wParam, message->lParam, &result))
        Default();
}

BOOL CWnd::PostMessage(UINT message, WPARAM wParam, LPARAM lParam, MessageObjects objects) const
{
    // The objects are taken by value and moved on, so the caller has given them up even when the
    // result is FALSE.
    return m_hWnd && ::PostMessage(m_hWnd, message, wParam, lParam, std::move(objects));
}

BOOL CWnd::PreTranslateMessage(MSG*)
{
    return FALSE;
}

// TRUE means that the dialog keys, such as Tab, have been dealt with and the message must not be
// dispatched again. Other messages are not offered to IsDialogMessage.
BOOL CWnd::PreTranslateInput(MSG* message)
{
    const bool isInput = (message->message >= WM_KEYFIRST && message->message <= WM_KEYLAST) ||
                         (message->message >= WM_MOUSEFIRST && message->message <= WM_MOUSELAST);
    return isInput && IsDialogMessage(m_hWnd, *message);
}

void CWnd::UpdateDialogControls(CCmdTarget* target, BOOL disableWithoutHandler)
{
    for (const HWND child : GetChildWindows(m_hWnd)) {
        CCmdUI state;
        state.m_nID = UINT(::GetDlgCtrlID(child));
        state.m_pOther = FromHandle(child);
        // Labels and fields have no command; only buttons that push do.
        const bool isButton = ::SendMessage(child, WM_GETDLGCODE, 0, 0) & (DLGC_DEFPUSHBUTTON | DLGC_UNDEFPUSHBUTTON);
        // Ids 0 and 0xFFFF name no command. Other children are updated whatever their kind, but
        // only push buttons are disabled for lacking a handler.
        if (state.m_nID && state.m_nID != 0xFFFF)
            state.DoUpdate(target, disableWithoutHandler && isButton);
    }
}

// --- Style and text ------------------------------------------------------------------------------------------------

static BOOL ModifyStyleOf(HWND window, int which, DWORD remove, DWORD add, UINT flags)
{
    const DWORD old = DWORD(::GetWindowLongPtr(window, which));
    // A bit in both masks ends up set, as adding comes last: 5 with 1 removed and 2 added gives 6.
    const DWORD style = (old & ~remove) | add;
    // FALSE means that nothing changed, which also skips the repositioning below.
    if (style == old)
        return FALSE;
    ::SetWindowLongPtr(window, which, style);
    // Moves and resizes nothing; it exists to apply extra flags such as SWP_FRAMECHANGED, which
    // makes a new style show in the frame.
    if (flags)
        ::SetWindowPos(window, nullptr, 0, 0, 0, 0, SWP_NOSIZE | SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE | flags);
    return TRUE;
}

BOOL CWnd::ModifyStyle(DWORD remove, DWORD add, UINT flags)
{
    return ModifyStyleOf(m_hWnd, GWL_STYLE, remove, add, flags);
}

BOOL CWnd::ModifyStyleEx(DWORD remove, DWORD add, UINT flags)
{
    return ModifyStyleOf(m_hWnd, GWL_EXSTYLE, remove, add, flags);
}

void CWnd::SetFont(CFont* font, BOOL redraw)
{
    SendMessage(WM_SETFONT, reinterpret_cast<WPARAM>(font ? HFONT(*font) : nullptr), redraw);
}

CFont* CWnd::GetFont() const
{
    return CFont::FromHandle(reinterpret_cast<HFONT>(SendMessage(WM_GETFONT)));
}

// --- Family --------------------------------------------------------------------------------------------------------

CWnd* CWnd::GetParentOwner() const
{
    HWND window = m_hWnd;
    // Stops at the first window that is not a child, which may be this one.
    while (window && ::GetWindowLongPtr(window, GWL_STYLE) & WS_CHILD)
        window = ::GetParent(window);
    return FromHandle(window);
}

CFrameWnd* CWnd::GetParentFrame() const
{
    // Starts above this window, so a frame never finds itself. GetParent gives the owner of a
    // popup, so the climb also leads from a dialog to its owner.
    for (HWND window = ::GetParent(m_hWnd); window; window = ::GetParent(window))
        if (auto* frame = dynamic_cast<CFrameWnd*>(FromHandlePermanent(window)))
            return frame;
    return nullptr;
}

CFrameWnd* CWnd::GetTopLevelFrame() const
{
    CFrameWnd* frame = dynamic_cast<CFrameWnd*>(FromHandlePermanent(m_hWnd));
    if (!frame)
        frame = GetParentFrame();
    // Climbs until a frame has none above it; with no frame to start from, the loop ends at once
    // and the result is null.
    while (CFrameWnd* above = frame ? frame->GetParentFrame() : nullptr)
        frame = above;
    return frame;
}

CWnd* CWnd::GetDescendantWindow(int id, BOOL onlyAttached) const
{
    // Direct children win over deeper ones with the same id.
    const HWND direct = ::GetDlgItem(m_hWnd, id);
    if (CWnd* found = onlyAttached ? FromHandlePermanent(direct) : FromHandle(direct))
        return found;
    // Goes depth first through children with or without attached objects, since a wanted control
    // may sit inside a plain window.
    for (const HWND child : GetChildWindows(m_hWnd))
        if (CWnd* found = FromHandle(child)->GetDescendantWindow(id, onlyAttached))
            return found;
    return nullptr;
}

// --- Place ---------------------------------------------------------------------------------------------------------

// Over the parent of a child, or over the owner as far as the screen allows.
void CWnd::CenterWindow(CWnd* over)
{
    const bool isChild = GetStyle() & WS_CHILD;
    const HWND center = over ? over->m_hWnd : ::GetParent(m_hWnd);
    CRect own, frame, area;
    GetWindowRect(&own);
    ::GetWindowRect(::GetDesktopWindow(), &area);
    // A child is kept inside its parent's client area, converted to screen coordinates so that it
    // compares with the other rectangles.
    if (isChild) {
        ::GetClientRect(::GetParent(m_hWnd), &area);
        ::MapWindowPoints(::GetParent(m_hWnd), nullptr, &area);
    }
    // The area serves as the frame when there is no visible window to centre over, or when that
    // window is minimized.
    frame = area;
    if (::IsWindowVisible(center) && !::IsIconic(center))
        ::GetWindowRect(center, &frame);
    // Centres first, then pulls back from the far edge: on a screen 1920 wide, a window of 400
    // over a centre at 1800 would start at 1600 and is moved to 1520.
    const int left = std::min(frame.CenterPoint().x - own.Width() / 2, area.right - own.Width());
    const int top = std::min(frame.CenterPoint().y - own.Height() / 2, area.bottom - own.Height());
    // The near edge is applied last, so a window larger than the area keeps its top left corner,
    // and with it the caption, in view.
    CPoint corner(std::max<int>(left, area.left), std::max<int>(top, area.top));
    // Children are positioned relative to their parent's client area, not the screen.
    if (isChild)
        ::ScreenToClient(::GetParent(m_hWnd), &corner);
    SetWindowPos(nullptr, corner.x, corner.y, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}

int CWnd::SetWindowRgn(HRGN region, BOOL redraw)
{
    return ::SetWindowRgn(m_hWnd, region, redraw);
}

// --- State ---------------------------------------------------------------------------------------------------------

// --- Painting and scrolling ----------------------------------------------------------------------------------------

void CWnd::InvalidateRect(const RECT* rect, BOOL erase)
{
    if (m_hWnd)
        ::InvalidateRect(m_hWnd, rect, erase);
}

BOOL CWnd::RedrawWindow(const RECT* rect, HRGN region, UINT flags)
{
    return m_hWnd && ::RedrawWindow(m_hWnd, rect, region ? &region->region : nullptr, flags);
}

CDC* CWnd::GetDC()
{
    // The context is borrowed from the window and must be given back with ReleaseDC on this
    // object.
    return CDC::FromHandle(::GetDC(m_hWnd));
}

CDC* CWnd::GetWindowDC()
{
    return CDC::FromHandle(::GetWindowDC(m_hWnd));
}

int CWnd::ReleaseDC(CDC* dc)
{
    return ::ReleaseDC(m_hWnd, dc->m_hDC);
}

BOOL CWnd::SetScrollInfo(int bar, const SCROLLINFO* info, BOOL redraw)
{
    ::SetScrollInfo(m_hWnd, bar, *info, redraw);
    return TRUE;
}

BOOL CWnd::GetScrollInfo(int bar, SCROLLINFO* info, UINT mask) const
{
    // The mask argument replaces whatever the caller left in the structure.
    info->fMask = mask;
    return ::GetScrollInfo(m_hWnd, bar, info);
}

// --- Controls by id ------------------------------------------------------------------------------------------------

int CWnd::GetDlgItemText(int id, CString& text) const
{
    text = ::GetWindowText(::GetDlgItem(m_hWnd, id));
    return text.GetLength();
}

UINT CWnd::GetDlgItemInt(int id, BOOL* isValid, BOOL isSigned) const
{
    CString text;
    GetDlgItemText(id, text);
    // Trimmed so that spaces after the number do not fail the test for the end of the text.
    text = CString(WithTypedSigns(text)).Trim();
    wchar_t* end = nullptr;
    const long long value = std::wcstoll(text.c_str(), &end, 10);
    // The whole text must be one number within range: "12a" and an empty text fail, 3000000000
    // passes only as unsigned and -1 only as signed. Longer numbers are clamped by wcstoll to a
    // 64-bit limit, which fails both range tests.
    const bool isNumber =
        end != text.c_str() && *end == 0 && (isSigned ? value == int(value) : value >= 0 && value == UINT(value));
    if (isValid)
        *isValid = isNumber;
    // A negative number comes back as its unsigned pattern, to be cast to int by the caller. A
    // result of 0 needs isValid to tell a typed zero from a bad text.
    return isNumber ? UINT(value) : 0;
}

void CWnd::CheckRadioButton(int first, int last, int checked)
{
    // The ids of a group must be consecutive; a checked id outside the range clears the whole
    // group.
    for (int id = first; id <= last; ++id)
        CheckDlgButton(id, id == checked);
}

int CWnd::GetCheckedRadioButton(int first, int last) const
{
    for (int id = first; id <= last; ++id)
        if (IsDlgButtonChecked(id))
            return id;
    // No button is checked; an id of 0 in the group could not be told from this.
    return 0;
}

// --- Data exchange, questions, help --------------------------------------------------------------------------------

BOOL CWnd::UpdateData(BOOL fromControls)
{
    CDataExchange exchange(this, fromControls);
    // A CUserException is how an exchange or check gives up on bad input, and becomes FALSE here.
    // Other exceptions pass through to the caller.
    try {
        DoDataExchange(&exchange);
        return TRUE;
    } catch (const CUserException&) {
        return FALSE;
    }
}

int CWnd::MessageBox(std::wstring_view text, std::wstring_view caption, UINT type)
{
    if (const CWinApp* app = AfxGetApp(); app && caption.empty())
        caption = app->m_pszAppName;
    return ::MessageBox(m_hWnd, text, caption, type);
}

CMenu* CWnd::GetSystemMenu() const
{
    return CMenu::FromHandle(::GetSystemMenu(m_hWnd));
}

void CWnd::WinHelp(uintptr_t data, UINT command)
{
    if (CWinApp* app = AfxGetApp())
        app->WinHelp(data, command);
}

intptr_t CWnd::OnToolHitTest(CPoint, TOOLINFOW*) const
{
    // No tool at this point; overrides return the tool's id instead.
    return -1;
}

// --- Modal loop ----------------------------------------------------------------------------------------------------

int CWnd::RunModalLoop(DWORD)
{
    m_isModal = true;
    // Copied because OnNcDestroy clears m_hWnd while the loop is still running. The object itself
    // must outlive the loop, as its members are used afterwards.
    const HWND window = m_hWnd;
    ::RunModalLoop(window, [&] { return !IsWindow(window) || !m_isModal; });
    m_isModal = false;
    return m_modalResult;
}

void CWnd::EndModalLoop(int result)
{
    // Stores the answer that RunModalLoop returns and lets the loop end at its next test. The
    // window itself is neither hidden nor destroyed here.
    m_modalResult = result;
    m_isModal = false;
}
