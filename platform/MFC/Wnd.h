// Windows as objects: a CWnd is attached to a window and handles its messages through its message map.
//
// Handlers of window messages have fixed names (OnPaint for ON_WM_PAINT); those of CWnd do what the window would have
// done without a handler, so an override ends by calling them.
#pragma once

#include "MFC/CmdTarget.h"
#include "MFC/Rect.h"
#include "MFC/String.h"
#include "MFC/WindowMessages.h"
#include "Windows/Controls/Button.h"
#include "Windows/Question.h"
#include "Windows/Window.h"

class CDataExchange;
class CDC;
class CFont;
class CFrameWnd;
class CMenu;
struct COMPAREITEMSTRUCT;
struct DELETEITEMSTRUCT;
struct DRAWITEMSTRUCT;
struct MEASUREITEMSTRUCT;
struct TOOLINFOW;

// The inline members hand m_hWnd to the global function of the same name. The leading :: matters:
// inside the class the plain name finds the member, so without it a call would fail to compile or
// call itself.
class CWnd : public CCmdTarget
{
    DECLARE_DYNCREATE(CWnd)

public:
    HWND m_hWnd = nullptr;

    CWnd() = default;
    // Copying is off because two objects would then hold one handle, and the end of either would
    // destroy the window under the other.
    CWnd(const CWnd&) = delete;
    CWnd& operator=(const CWnd&) = delete;
    ~CWnd() override; // destroys the window if it still has one

    // --- Window and object
    // A window that none is attached to gets an object for as long as it lives.
    static CWnd* FromHandle(HWND window);
    static CWnd* FromHandlePermanent(HWND window); // only an attached one
    HWND GetSafeHwnd() const { return m_hWnd; }
    void SetHandle(HWND window) { m_hWnd = window; } // without any claim on it

    BOOL Attach(HWND window);
    HWND Detach();
    BOOL SubclassWindow(HWND window); // attaches, and handles the window's messages before the window does
    // parent is dereferenced, so it must be an object with a window. For a control that doesn't
    // exist, GetDlgItem yields a null handle, and that is what SubclassWindow receives.
    BOOL SubclassDlgItem(UINT id, CWnd* parent) { return SubclassWindow(::GetDlgItem(parent->m_hWnd, int(id))); }
    HWND UnsubclassWindow();

    virtual BOOL Create(std::wstring_view className, std::wstring_view text, DWORD style, const RECT& rect,
                        CWnd* parent, UINT id, void* parameter = nullptr);
    BOOL CreateEx(DWORD exStyle, std::wstring_view className, std::wstring_view text, DWORD style, int x, int y,
                  int width, int height, HWND parent, UINT id, void* parameter = nullptr);
    BOOL CreateEx(DWORD exStyle, std::wstring_view className, std::wstring_view text, DWORD style, const RECT& rect,
                  CWnd* parent, UINT id, void* parameter = nullptr);
    virtual BOOL DestroyWindow();

    // --- Messages
    LRESULT SendMessage(UINT message, WPARAM wParam = 0, LPARAM lParam = 0) const
    {
        return ::SendMessage(m_hWnd, message, wParam, lParam);
    }
    // Returns before the message is handled. Whatever wParam or lParam point to must still be
    // alive then, so the address of a local variable won't do.
    BOOL PostMessage(UINT message, WPARAM wParam = 0, LPARAM lParam = 0, MessageObjects objects = {}) const;
    static const MSG* GetCurrentMessage();
    void UpdateDialogControls(CCmdTarget* target, BOOL disableWithoutHandler);

    // --- Style and text
    DWORD GetStyle() const { return DWORD(::GetWindowLongPtr(m_hWnd, GWL_STYLE)); }
    DWORD GetExStyle() const { return DWORD(::GetWindowLongPtr(m_hWnd, GWL_EXSTYLE)); }
    BOOL ModifyStyle(DWORD remove, DWORD add, UINT setWindowPosFlags = 0); // false when nothing changed
    BOOL ModifyStyleEx(DWORD remove, DWORD add, UINT setWindowPosFlags = 0);
    void SetWindowText(std::wstring_view text) { ::SetWindowText(m_hWnd, text); }
    void GetWindowText(CString& text) const { text = ::GetWindowText(m_hWnd); }
    int GetWindowTextLength() const { return int(SendMessage(WM_GETTEXTLENGTH)); }
    void SetFont(CFont* font, BOOL redraw = TRUE);
    CFont* GetFont() const;
    void SetRedraw(BOOL redraw = TRUE) { SendMessage(WM_SETREDRAW, redraw); }

    // --- Family
    CWnd* GetParent() const { return FromHandle(::GetParent(m_hWnd)); }
    // Returns the former parent. A null parent becomes a null handle, which makes the desktop the
    // parent; the WS_CHILD and WS_POPUP styles aren't adapted by the call.
    CWnd* SetParent(CWnd* parent) { return FromHandle(::SetParent(m_hWnd, HandleOf(parent))); }
    // Who hears the window's notifications: the parent, unless set.
    CWnd* GetOwner() const { return m_owner ? FromHandle(m_owner) : GetParent(); }
    // Keeps the handle and not the object, so a temporary CWnd from FromHandle may be passed.
    // Null, or an owner without a window, brings back the parent.
    void SetOwner(CWnd* owner) { m_owner = owner ? owner->m_hWnd : nullptr; }
    CWnd* GetParentOwner() const; // the nearest that isn't a child window
    CFrameWnd* GetParentFrame() const;
    CFrameWnd* GetTopLevelFrame() const;
    CWnd* GetWindow(UINT which) const { return FromHandle(::GetWindow(m_hWnd, which)); }
    CWnd* GetTopWindow() const { return GetWindow(GW_CHILD); }
    CWnd* GetNextWindow(UINT which = GW_HWNDNEXT) const { return GetWindow(which); }
    BOOL IsChild(const CWnd* window) const { return ::IsChild(m_hWnd, HandleOf(window)); }
    int GetDlgCtrlID() const { return ::GetDlgCtrlID(m_hWnd); }
    CWnd* GetDlgItem(int id) const { return FromHandle(::GetDlgItem(m_hWnd, id)); }
    CWnd* GetDescendantWindow(int id, BOOL onlyAttached = FALSE) const;
    CWnd* GetNextDlgTabItem(CWnd* control, BOOL previous = FALSE) const
    {
        return FromHandle(::GetNextDlgTabItem(m_hWnd, HandleOf(control), previous));
    }
    static CWnd* GetDesktopWindow() { return FromHandle(::GetDesktopWindow()); }
    static CWnd* WindowFromPoint(POINT screen) { return FromHandle(::WindowFromPoint(screen)); }

    // --- Place
    void GetWindowRect(RECT* rect) const { ::GetWindowRect(m_hWnd, rect); }
    // left and top come out as 0, so right and bottom are the width and height. GetWindowRect
    // instead gives screen coordinates and includes the frame.
    void GetClientRect(RECT* rect) const { ::GetClientRect(m_hWnd, rect); }
    void ClientToScreen(POINT* point) const { ::ClientToScreen(m_hWnd, point); }
    // Null stands for the screen. With the client area's corner at (100, 50) on the screen, {10,
    // 10, 30, 20} becomes {110, 60, 130, 70}.
    void ClientToScreen(RECT* rect) const { ::MapWindowPoints(m_hWnd, nullptr, rect); }
    void ScreenToClient(POINT* point) const { ::ScreenToClient(m_hWnd, point); }
    void ScreenToClient(RECT* rect) const { ::MapWindowPoints(nullptr, m_hWnd, rect); }
    void MapWindowPoints(CWnd* to, POINT* points, UINT count) const
    {
        ::MapWindowPoints(m_hWnd, HandleOf(to), points, count);
    }
    void MapWindowPoints(CWnd* to, RECT* rect) const { ::MapWindowPoints(m_hWnd, HandleOf(to), rect); }
    void MoveWindow(int x, int y, int width, int height, BOOL repaint = TRUE)
    {
        ::MoveWindow(m_hWnd, x, y, width, height, repaint);
    }
    void MoveWindow(const RECT& rect, BOOL repaint = TRUE)
    {
        MoveWindow(rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top, repaint);
    }
    // A null insertAfter becomes a null handle, which is HWND_TOP. To leave the order of the
    // windows alone, flags need SWP_NOZORDER.
    BOOL SetWindowPos(const CWnd* insertAfter, int x, int y, int width, int height, UINT flags)
    {
        return ::SetWindowPos(m_hWnd, HandleOf(insertAfter), x, y, width, height, flags);
    }
    void BringWindowToTop() { ::BringWindowToTop(m_hWnd); }
    void CenterWindow(CWnd* over = nullptr);
    int SetWindowRgn(struct RegionHandle* region, BOOL redraw);

    // These aren't windows: they carry special handle values in m_hWnd, so SetWindowPos can take
    // them like a sibling. Other calls on them have no meaning.
    static const CWnd wndTop, wndBottom, wndTopMost, wndNoTopMost; // for SetWindowPos

    // --- State
    CMenu* GetSystemMenu() const; // null without one
    BOOL ShowWindow(int command) { return ::ShowWindow(m_hWnd, command); }
    // Also false when a window further up is hidden; the WS_VISIBLE bit of GetStyle tells the
    // window's own state.
    BOOL IsWindowVisible() const { return ::IsWindowVisible(m_hWnd); }
    BOOL EnableWindow(BOOL enable = TRUE) { return ::EnableWindow(m_hWnd, enable); }
    BOOL IsWindowEnabled() const { return ::IsWindowEnabled(m_hWnd); }
    BOOL IsIconic() const { return ::IsIconic(m_hWnd); }
    CWnd* SetFocus() { return FromHandle(::SetFocus(m_hWnd)); }
    static CWnd* GetFocus() { return FromHandle(::GetFocus()); }
    CWnd* SetActiveWindow() { return FromHandle(::SetActiveWindow(m_hWnd)); }
    static CWnd* GetActiveWindow() { return FromHandle(::GetActiveWindow()); }
    CWnd* SetCapture() { return FromHandle(::SetCapture(m_hWnd)); }
    static CWnd* GetCapture() { return FromHandle(::GetCapture()); }
    uintptr_t SetTimer(uintptr_t id, UINT milliseconds, TIMERPROC procedure = nullptr)
    {
        return ::SetTimer(m_hWnd, id, milliseconds, procedure);
    }
    BOOL KillTimer(uintptr_t id) { return ::KillTimer(m_hWnd, id); }

    // --- Painting
    void Invalidate(BOOL erase = TRUE) { InvalidateRect(nullptr, erase); }
    void InvalidateRect(const RECT* rect, BOOL erase = TRUE);
    void UpdateWindow() { ::UpdateWindow(m_hWnd); }
    BOOL RedrawWindow(const RECT* rect = nullptr, struct RegionHandle* region = nullptr,
                      UINT flags = RDW_INVALIDATE | RDW_UPDATENOW | RDW_ERASE);
    CDC* GetDC();
    CDC* GetWindowDC();
    int ReleaseDC(CDC* dc);

    // --- Scrolling
    BOOL SetScrollInfo(int bar, const SCROLLINFO* info, BOOL redraw = TRUE);
    BOOL GetScrollInfo(int bar, SCROLLINFO* info, UINT mask = SIF_ALL) const;
    void ShowScrollBar(int bar, BOOL show = TRUE) { ::ShowScrollBar(m_hWnd, bar, show); }

    // --- Controls by id
    void SetDlgItemText(int id, std::wstring_view text) { ::SetWindowText(::GetDlgItem(m_hWnd, id), text); }
    int GetDlgItemText(int id, CString& text) const;
    void SetDlgItemInt(int id, UINT value, BOOL isSigned = TRUE)
    {
        // Signed by default, so the same bits read differently: 0xFFFFFFFF is written as -1, or as
        // 4294967295 with isSigned off.
        SetDlgItemText(id, isSigned ? std::to_wstring(int(value)) : std::to_wstring(value));
    }
    // 0 may be a number or a failure, which isValid tells apart. A negative number comes back in
    // unsigned form and needs a cast to int.
    UINT GetDlgItemInt(int id, BOOL* isValid = nullptr, BOOL isSigned = TRUE) const;
    LRESULT SendDlgItemMessage(int id, UINT message, WPARAM wParam = 0, LPARAM lParam = 0) const
    {
        return ::SendMessage(::GetDlgItem(m_hWnd, id), message, wParam, lParam);
    }
    void CheckDlgButton(int id, UINT check) { SendDlgItemMessage(id, BM_SETCHECK, check); }
    UINT IsDlgButtonChecked(int id) const { return UINT(SendDlgItemMessage(id, BM_GETCHECK)); }
    void CheckRadioButton(int first, int last, int checked);
    int GetCheckedRadioButton(int first, int last) const; // 0: none

    // --- Data exchange, questions, help
    BOOL UpdateData(BOOL fromControls = TRUE); // false when a value was refused
    // Empty, as a plain CWnd has no members to fill. An override names each control with its
    // member once, and the same lines serve both directions, as in CategoryNameDialog.
    virtual void DoDataExchange(CDataExchange* exchange) {}
    int MessageBox(std::wstring_view text, std::wstring_view caption = {}, UINT type = MB_OK);
    virtual void WinHelp(uintptr_t data, UINT command = 1);

    // --- Tool tips
    virtual intptr_t OnToolHitTest(CPoint point, TOOLINFOW* info) const; // the hit tool's number, -1: none

    // --- Modal loop
    int RunModalLoop(DWORD flags = 0); // the result that ended it
    // Usually called from a handler, with RunModalLoop still on the stack: the rest of the handler
    // runs before that can return the result.
    virtual void EndModalLoop(int result);
    BOOL ContinueModal() const { return m_isModal; }

    // --- For derived classes to replace
    virtual BOOL PreCreateWindow(CREATESTRUCT& creation);
    // A window taken over by SubclassWindow had its WM_CREATE before, so OnCreate doesn't run for
    // it; setup for such windows belongs here.
    virtual void PreSubclassWindow() {} // the object has its window now
    virtual BOOL PreTranslateMessage(MSG* message);
    BOOL PreTranslateInput(MSG* message); // lets a dialog's keys work
    virtual LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam);

protected:
    // Whether a handler took the message is the return value; what the handler answered goes to
    // result. The two are apart because 0 is a proper answer.
    virtual BOOL OnWndMsg(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result);
    virtual LRESULT DefWindowProc(UINT message, WPARAM wParam, LPARAM lParam);
    // Takes no arguments: it goes by the message itself. A handler that passes other values to
    // CWnd's version doesn't change what the default handling sees.
    LRESULT Default();              // the current message, as if there were no handler
    virtual void PostNcDestroy() {} // the last call: the object may delete itself
    virtual BOOL OnCommand(WPARAM wParam, LPARAM lParam);
    virtual BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result);
    virtual BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result); // what the parent was sent

public:
    // --- Handlers of window messages
    int OnCreate(CREATESTRUCT* creation) { return int(Default()); }
    void OnDestroy() { Default(); }
    // The default destroys the window, so an override that doesn't call it keeps the window open.
    void OnClose() { Default(); }
    BOOL OnNcCreate(CREATESTRUCT* creation) { return BOOL(Default()); }
    // Not a plain Default, since this is the window's last message and the object has to let go of
    // it. An override calls this last, as PostNcDestroy may have deleted the object.
    void OnNcDestroy();
    void OnSize(UINT type, int width, int height) { Default(); }
    void OnMove(int x, int y) { Default(); }
    void OnSizing(UINT edge, RECT* rect) { Default(); }
    void OnMoving(UINT edge, RECT* rect) { Default(); }
    void OnEnterSizeMove() { Default(); }
    void OnExitSizeMove() { Default(); }
    void OnGetMinMaxInfo(MINMAXINFO* info) { Default(); }
    void OnWindowPosChanging(WINDOWPOS* position) { Default(); }
    // The default sends WM_SIZE and WM_MOVE; an override that leaves it out loses OnSize and
    // OnMove.
    void OnWindowPosChanged(WINDOWPOS* position) { Default(); }
    void OnShowWindow(BOOL show, UINT status) { Default(); }
    void OnEnable(BOOL enable) { Default(); }
    void OnActivate(UINT state, CWnd* other, BOOL isMinimized) { Default(); }
    int OnMouseActivate(CWnd* desktop, UINT hitTest, UINT message) { return int(Default()); }
    void OnSetFocus(CWnd* old) { Default(); }
    void OnKillFocus(CWnd* next) { Default(); }
    void OnCaptureChanged(CWnd* next) { Default(); }
    void OnCancelMode() { Default(); }

    // An override that draws by itself must validate the area, as BeginPaint does, or WM_PAINT
    // keeps coming.
    void OnPaint() { Default(); }
    BOOL OnEraseBkgnd(CDC* dc) { return BOOL(Default()); }
    // WM_CTLCOLORSTATIC is 0x138 and WM_CTLCOLORMSGBOX 0x132, so a static text has type 6. The
    // brush isn't freed by the receiver: keep one rather than making one at each call.
    HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT type); // type: a WM_CTLCOLORxxx less WM_CTLCOLORMSGBOX
    void OnDrawItem(int id, DRAWITEMSTRUCT* item);
    void OnMeasureItem(int id, MEASUREITEMSTRUCT* item);
    void OnDeleteItem(int id, DELETEITEMSTRUCT* item);
    int OnCompareItem(int id, COMPAREITEMSTRUCT* items);
    void OnSysColorChange() { Default(); }
    LRESULT OnThemeChanged() { return Default(); }

    void OnNcPaint() { Default(); }
    BOOL OnNcActivate(BOOL active) { return BOOL(Default()); }
    void OnNcCalcSize(BOOL calculateValidRects, NCCALCSIZE_PARAMS* parameters) { Default(); }
    // The answer steers the mouse messages that follow: HTCLIENT leads to OnLButtonDown, HTCAPTION
    // to OnNcLButtonDown with that value as hitTest.
    LRESULT OnNcHitTest(CPoint screen) { return Default(); }
    void OnNcMouseMove(UINT hitTest, CPoint screen) { Default(); }
    void OnNcMouseLeave() { Default(); }
    void OnNcLButtonDown(UINT hitTest, CPoint screen) { Default(); }
    void OnNcLButtonUp(UINT hitTest, CPoint screen) { Default(); }
    void OnNcLButtonDblClk(UINT hitTest, CPoint screen) { Default(); }
    void OnNcRButtonDown(UINT hitTest, CPoint screen) { Default(); }
    void OnNcMButtonDown(UINT hitTest, CPoint screen) { Default(); }

    void OnMouseMove(UINT keys, CPoint point) { Default(); }
    void OnLButtonDown(UINT keys, CPoint point) { Default(); }
    void OnLButtonUp(UINT keys, CPoint point) { Default(); }
    void OnLButtonDblClk(UINT keys, CPoint point) { Default(); }
    void OnRButtonDown(UINT keys, CPoint point) { Default(); }
    void OnRButtonUp(UINT keys, CPoint point) { Default(); }
    void OnRButtonDblClk(UINT keys, CPoint point) { Default(); }
    void OnMButtonDown(UINT keys, CPoint point) { Default(); }
    void OnMButtonUp(UINT keys, CPoint point) { Default(); }
    // Unlike its neighbours it gets screen coordinates. A notch is 120, and fine wheels send less,
    // so small deltas have to be added up.
    BOOL OnMouseWheel(UINT keys, short delta, CPoint screen) { return BOOL(Default()); }
    void OnMouseHover(UINT keys, CPoint point) { Default(); }
    void OnMouseLeave() { Default(); }
    BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message) { return BOOL(Default()); }
    void OnContextMenu(CWnd* window, CPoint screen) { Default(); }

    void OnKeyDown(UINT key, UINT repeats, UINT flags) { Default(); }
    void OnKeyUp(UINT key, UINT repeats, UINT flags) { Default(); }
    void OnChar(UINT character, UINT repeats, UINT flags) { Default(); }
    void OnSysKeyDown(UINT key, UINT repeats, UINT flags) { Default(); }
    void OnSysKeyUp(UINT key, UINT repeats, UINT flags) { Default(); }
    UINT OnGetDlgCode() { return UINT(Default()); }
    BOOL OnHelpInfo(HELPINFO* info) { return BOOL(Default()); }
    // The low four bits of command belong to the system: compare command & 0xFFF0, as 0xF012 is
    // SC_MOVE too.
    void OnSysCommand(UINT command, LPARAM position) { Default(); }
    void OnTimer(uintptr_t id) { Default(); }
    void OnHScroll(UINT code, UINT position, CWnd* bar);
    // bar is null for the window's own scroll bar. position has 16 bits and goes with the thumb
    // codes; beyond 65535 ask GetScrollInfo with SIF_TRACKPOS.
    void OnVScroll(UINT code, UINT position, CWnd* bar);
    void OnInitMenuPopup(CMenu* menu, UINT index, BOOL isSystemMenu) { Default(); }
    void OnMenuSelect(UINT item, UINT flags, HMENU menu) { Default(); }

    DECLARE_MESSAGE_MAP()

private:
    explicit CWnd(HWND special) : m_hWnd(special) {}
    // Lets the callers above accept a null object where Windows accepts a null handle.
    static HWND HandleOf(const CWnd* window) { return window ? window->m_hWnd : nullptr; }
    void HandleFromNowOn(HWND window);
    // Static, since Windows calls it with a handle and no object; the object has to be found from
    // the handle.
    static LRESULT Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
    BOOL ReflectMessage(HWND control, UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result);

    WNDPROC m_superProcedure = nullptr; // what the window did with its messages before
    HWND m_owner = nullptr;
    bool m_isModal = false;
    int m_modalResult = 0;
};

// The name of a window class for windows that a CWnd handles, made from its parts on the first call.
CString AfxRegisterWndClass(UINT style, HCURSOR cursor = nullptr, HBRUSH background = nullptr, HICON icon = nullptr);
