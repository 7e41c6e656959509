// Entries of message maps for window messages: each calls the handler of its fixed name with the message's parameters.
#pragma once

#include "MFC/CmdTarget.h"
#include "MFC/Rect.h"

class CDC;
class CMenu;
class CWnd;

namespace afx {
// Class library objects for the handles in a message; null for null.
CWnd* WindowOf(HWND window);
// The handle is a WPARAM because that is how WM_ERASEBKGND, the colour messages and
// WM_INITMENUPOPUP carry it, so the cast to a handle type stays in one place.
CDC* DeviceContextOf(WPARAM wParam);
CMenu* MenuOf(WPARAM wParam);

// Reads a message parameter as the address of a structure. The structure stays the sender's: a
// handler may fill it in to answer, but must not keep the pointer after it returns. A zero
// parameter gives a null pointer.
template <class T> T* PointerOf(LPARAM lParam)
{
    return reinterpret_cast<T*>(lParam);
}
} // namespace afx

// Builds one table entry. The outer lambda captures nothing, so it can be stored as a plain
// function pointer; the inner one holds the handler call, whose arguments are evaluated when it
// runs. The cast to ThisClass is unchecked, so a map may only be run on objects of its own class.
// The trailing comma lets entries follow each other without separators, and an entry without
// arguments calls handler().
#define AFX_WINDOW_MESSAGE(message, handler, ...)                                                                      \
    {message, 0, 0, 0, [](CCmdTarget& target, AfxCall& call) {                                                         \
         return afx::Answer(call, [&] { return static_cast<ThisClass&>(target).handler(__VA_ARGS__); });               \
     }},
// The low and high words of lParam become the point. What wParam means depends on the message: key
// and button flags for client messages, a hit-test code for the non-client ones.
#define AFX_MOUSE_MESSAGE(message, handler)                                                                            \
    AFX_WINDOW_MESSAGE(message, handler, UINT(call.wParam), CPoint(PointOf(call.lParam)))
// Splits lParam into repeat count and flags. With 0x40010001 the handler gets count 1 and flags
// 0x4001, so the previous-state bit, bit 30 of lParam, must be tested as 0x4000.
#define AFX_KEY_MESSAGE(message, handler)                                                                              \
    AFX_WINDOW_MESSAGE(message, handler, UINT(call.wParam), LOWORD(call.lParam), HIWORD(call.lParam))
// Passes the control id and a typed pointer to the item structure; Item must be the structure that
// belongs to the message, because the cast does not check it.
#define AFX_ITEM_MESSAGE(message, handler, Item)                                                                       \
    AFX_WINDOW_MESSAGE(message, handler, int(call.wParam), afx::PointerOf<Item>(call.lParam))

#define ON_WM_CREATE() AFX_WINDOW_MESSAGE(WM_CREATE, OnCreate, afx::PointerOf<CREATESTRUCT>(call.lParam))
#define ON_WM_DESTROY() AFX_WINDOW_MESSAGE(WM_DESTROY, OnDestroy)
#define ON_WM_CLOSE() AFX_WINDOW_MESSAGE(WM_CLOSE, OnClose)
#define ON_WM_NCCREATE() AFX_WINDOW_MESSAGE(WM_NCCREATE, OnNcCreate, afx::PointerOf<CREATESTRUCT>(call.lParam))
#define ON_WM_NCDESTROY() AFX_WINDOW_MESSAGE(WM_NCDESTROY, OnNcDestroy)
// The client size comes from the two words of lParam and the kind of sizing from wParam, so the
// handler's order is kind, width, height.
#define ON_WM_SIZE()                                                                                                   \
    AFX_WINDOW_MESSAGE(WM_SIZE, OnSize, UINT(call.wParam), GET_X_LPARAM(call.lParam), GET_Y_LPARAM(call.lParam))
// The words must be read as signed, since a window can lie left of or above the origin: a low word
// of 0xFFF6 is -10, not 65526.
#define ON_WM_MOVE() AFX_WINDOW_MESSAGE(WM_MOVE, OnMove, GET_X_LPARAM(call.lParam), GET_Y_LPARAM(call.lParam))
// The rectangle is in screen coordinates and is also the answer: what the handler writes into it
// becomes the drag rectangle. The same goes for WM_MOVING.
#define ON_WM_SIZING() AFX_WINDOW_MESSAGE(WM_SIZING, OnSizing, UINT(call.wParam), afx::PointerOf<RECT>(call.lParam))
#define ON_WM_MOVING() AFX_WINDOW_MESSAGE(WM_MOVING, OnMoving, UINT(call.wParam), afx::PointerOf<RECT>(call.lParam))
#define ON_WM_ENTERSIZEMOVE() AFX_WINDOW_MESSAGE(WM_ENTERSIZEMOVE, OnEnterSizeMove)
#define ON_WM_EXITSIZEMOVE() AFX_WINDOW_MESSAGE(WM_EXITSIZEMOVE, OnExitSizeMove)
// The structure arrives with default limits, and the handler changes the ones it wants to differ.
#define ON_WM_GETMINMAXINFO()                                                                                          \
    AFX_WINDOW_MESSAGE(WM_GETMINMAXINFO, OnGetMinMaxInfo, afx::PointerOf<MINMAXINFO>(call.lParam))
// Sent before the change, so edits to the structure still alter the new place, size or order; at
// WM_WINDOWPOSCHANGED they come too late.
#define ON_WM_WINDOWPOSCHANGING()                                                                                      \
    AFX_WINDOW_MESSAGE(WM_WINDOWPOSCHANGING, OnWindowPosChanging, afx::PointerOf<WINDOWPOS>(call.lParam))
#define ON_WM_WINDOWPOSCHANGED()                                                                                       \
    AFX_WINDOW_MESSAGE(WM_WINDOWPOSCHANGED, OnWindowPosChanged, afx::PointerOf<WINDOWPOS>(call.lParam))
// The status is zero when the message comes from a direct ShowWindow call, and tells the reason
// otherwise.
#define ON_WM_SHOWWINDOW() AFX_WINDOW_MESSAGE(WM_SHOWWINDOW, OnShowWindow, BOOL(call.wParam), UINT(call.lParam))
#define ON_WM_ENABLE() AFX_WINDOW_MESSAGE(WM_ENABLE, OnEnable, BOOL(call.wParam))
// The arguments are not in parameter order: state from the low word of wParam, then the other
// window from lParam, then the minimized flag from the high word. The other window may be null.
#define ON_WM_ACTIVATE()                                                                                               \
    AFX_WINDOW_MESSAGE(WM_ACTIVATE, OnActivate, LOWORD(call.wParam),                                                   \
                       afx::WindowOf(afx::PointerOf<WindowHandle>(call.lParam)), HIWORD(call.wParam))
// The window is the top-level parent of the one clicked; lParam holds the hit-test code low and
// the mouse message high.
#define ON_WM_MOUSEACTIVATE()                                                                                          \
    AFX_WINDOW_MESSAGE(WM_MOUSEACTIVATE, OnMouseActivate, afx::WindowOf(HWND(call.wParam)), LOWORD(call.lParam),       \
                       HIWORD(call.lParam))
// Here the window is the one losing the focus, while for WM_KILLFOCUS it is the one receiving it.
// Either may be null.
#define ON_WM_SETFOCUS() AFX_WINDOW_MESSAGE(WM_SETFOCUS, OnSetFocus, afx::WindowOf(HWND(call.wParam)))
#define ON_WM_KILLFOCUS() AFX_WINDOW_MESSAGE(WM_KILLFOCUS, OnKillFocus, afx::WindowOf(HWND(call.wParam)))
// The window gaining the capture is in lParam, unlike the focus messages, which use wParam.
#define ON_WM_CAPTURECHANGED() AFX_WINDOW_MESSAGE(WM_CAPTURECHANGED, OnCaptureChanged, afx::WindowOf(HWND(call.lParam)))
#define ON_WM_CANCELMODE() AFX_WINDOW_MESSAGE(WM_CANCELMODE, OnCancelMode)

#define ON_WM_PAINT() AFX_WINDOW_MESSAGE(WM_PAINT, OnPaint)
#define ON_WM_ERASEBKGND() AFX_WINDOW_MESSAGE(WM_ERASEBKGND, OnEraseBkgnd, afx::DeviceContextOf(call.wParam))
// One entry serves the whole range of colour messages. call.message still holds the one that was
// sent, so the subtraction gives the control type: WM_CTLCOLORSTATIC, 0x138, less 0x132 is 6.
#define ON_WM_CTLCOLOR()                                                                                               \
    AFX_WINDOW_MESSAGE(WM_CTLCOLOR, OnCtlColor, afx::DeviceContextOf(call.wParam), afx::WindowOf(HWND(call.lParam)),   \
                       call.message - WM_CTLCOLORMSGBOX)
#define ON_WM_DRAWITEM() AFX_ITEM_MESSAGE(WM_DRAWITEM, OnDrawItem, DRAWITEMSTRUCT)
// The handler answers by writing the item's size into the structure.
#define ON_WM_MEASUREITEM() AFX_ITEM_MESSAGE(WM_MEASUREITEM, OnMeasureItem, MEASUREITEMSTRUCT)
#define ON_WM_DELETEITEM() AFX_ITEM_MESSAGE(WM_DELETEITEM, OnDeleteItem, DELETEITEMSTRUCT)
#define ON_WM_COMPAREITEM() AFX_ITEM_MESSAGE(WM_COMPAREITEM, OnCompareItem, COMPAREITEMSTRUCT)
#define ON_WM_SYSCOLORCHANGE() AFX_WINDOW_MESSAGE(WM_SYSCOLORCHANGE, OnSysColorChange)
#define ON_WM_THEMECHANGED() AFX_WINDOW_MESSAGE(WM_THEMECHANGED, OnThemeChanged)

// The update region in wParam is not passed on; a handler that needs it can read it from
// CWnd::GetCurrentMessage.
#define ON_WM_NCPAINT() AFX_WINDOW_MESSAGE(WM_NCPAINT, OnNcPaint)
#define ON_WM_NCACTIVATE() AFX_WINDOW_MESSAGE(WM_NCACTIVATE, OnNcActivate, BOOL(call.wParam))
// When the flag is FALSE, lParam really points to a single RECT. It coincides with the first
// rectangle of the structure, so a handler may then touch rgrc[0] and nothing else.
#define ON_WM_NCCALCSIZE()                                                                                             \
    AFX_WINDOW_MESSAGE(WM_NCCALCSIZE, OnNcCalcSize, BOOL(call.wParam), afx::PointerOf<NCCALCSIZE_PARAMS>(call.lParam))
// The point is in screen coordinates, as it is for the non-client mouse messages below, and must
// be converted before comparing it with client positions.
#define ON_WM_NCHITTEST() AFX_WINDOW_MESSAGE(WM_NCHITTEST, OnNcHitTest, CPoint(PointOf(call.lParam)))
#define ON_WM_NCMOUSEMOVE() AFX_MOUSE_MESSAGE(WM_NCMOUSEMOVE, OnNcMouseMove)
#define ON_WM_NCMOUSELEAVE() AFX_WINDOW_MESSAGE(WM_NCMOUSELEAVE, OnNcMouseLeave)
#define ON_WM_NCLBUTTONDOWN() AFX_MOUSE_MESSAGE(WM_NCLBUTTONDOWN, OnNcLButtonDown)
#define ON_WM_NCLBUTTONUP() AFX_MOUSE_MESSAGE(WM_NCLBUTTONUP, OnNcLButtonUp)
#define ON_WM_NCLBUTTONDBLCLK() AFX_MOUSE_MESSAGE(WM_NCLBUTTONDBLCLK, OnNcLButtonDblClk)
#define ON_WM_NCRBUTTONDOWN() AFX_MOUSE_MESSAGE(WM_NCRBUTTONDOWN, OnNcRButtonDown)
#define ON_WM_NCMBUTTONDOWN() AFX_MOUSE_MESSAGE(WM_NCMBUTTONDOWN, OnNcMButtonDown)

#define ON_WM_MOUSEMOVE() AFX_MOUSE_MESSAGE(WM_MOUSEMOVE, OnMouseMove)
#define ON_WM_LBUTTONDOWN() AFX_MOUSE_MESSAGE(WM_LBUTTONDOWN, OnLButtonDown)
#define ON_WM_LBUTTONUP() AFX_MOUSE_MESSAGE(WM_LBUTTONUP, OnLButtonUp)
#define ON_WM_LBUTTONDBLCLK() AFX_MOUSE_MESSAGE(WM_LBUTTONDBLCLK, OnLButtonDblClk)
#define ON_WM_RBUTTONDOWN() AFX_MOUSE_MESSAGE(WM_RBUTTONDOWN, OnRButtonDown)
#define ON_WM_RBUTTONUP() AFX_MOUSE_MESSAGE(WM_RBUTTONUP, OnRButtonUp)
#define ON_WM_RBUTTONDBLCLK() AFX_MOUSE_MESSAGE(WM_RBUTTONDBLCLK, OnRButtonDblClk)
#define ON_WM_MBUTTONDOWN() AFX_MOUSE_MESSAGE(WM_MBUTTONDOWN, OnMButtonDown)
#define ON_WM_MBUTTONUP() AFX_MOUSE_MESSAGE(WM_MBUTTONUP, OnMButtonUp)
// The cast to short keeps the direction: a high word of 0xFF88 is -120, one notch towards the
// user. Unlike other client mouse messages, the point is in screen coordinates.
#define ON_WM_MOUSEWHEEL()                                                                                             \
    AFX_WINDOW_MESSAGE(WM_MOUSEWHEEL, OnMouseWheel, LOWORD(call.wParam), short(HIWORD(call.wParam)),                   \
                       CPoint(PointOf(call.lParam)))
#define ON_WM_MOUSEHOVER() AFX_MOUSE_MESSAGE(WM_MOUSEHOVER, OnMouseHover)
#define ON_WM_MOUSELEAVE() AFX_WINDOW_MESSAGE(WM_MOUSELEAVE, OnMouseLeave)
// The low word of lParam is the hit-test code and the high word the mouse message that caused the
// request.
#define ON_WM_SETCURSOR()                                                                                              \
    AFX_WINDOW_MESSAGE(WM_SETCURSOR, OnSetCursor, afx::WindowOf(HWND(call.wParam)), LOWORD(call.lParam),               \
                       HIWORD(call.lParam))
// A menu asked for by keyboard comes with lParam -1 in place of a mouse position, so handlers must
// choose a place themselves in that case.
#define ON_WM_CONTEXTMENU()                                                                                            \
    AFX_WINDOW_MESSAGE(WM_CONTEXTMENU, OnContextMenu, afx::WindowOf(HWND(call.wParam)), CPoint(PointOf(call.lParam)))

#define ON_WM_KEYDOWN() AFX_KEY_MESSAGE(WM_KEYDOWN, OnKeyDown)
#define ON_WM_KEYUP() AFX_KEY_MESSAGE(WM_KEYUP, OnKeyUp)
// Shares the key layout, but the first argument is a character code here and a virtual key code in
// the key down and up entries.
#define ON_WM_CHAR() AFX_KEY_MESSAGE(WM_CHAR, OnChar)
#define ON_WM_SYSKEYDOWN() AFX_KEY_MESSAGE(WM_SYSKEYDOWN, OnSysKeyDown)
#define ON_WM_SYSKEYUP() AFX_KEY_MESSAGE(WM_SYSKEYUP, OnSysKeyUp)
#define ON_WM_GETDLGCODE() AFX_WINDOW_MESSAGE(WM_GETDLGCODE, OnGetDlgCode)
#define ON_WM_HELPINFO() AFX_WINDOW_MESSAGE(WM_HELP, OnHelpInfo, afx::PointerOf<HELPINFO>(call.lParam))
// The command is passed whole. The system uses its low four bits, so handlers must mask before
// comparing: 0xF012 & 0xFFF0 is 0xF010, SC_MOVE.
#define ON_WM_SYSCOMMAND() AFX_WINDOW_MESSAGE(WM_SYSCOMMAND, OnSysCommand, UINT(call.wParam), call.lParam)
#define ON_WM_TIMER() AFX_WINDOW_MESSAGE(WM_TIMER, OnTimer, call.wParam)
// The position has 16 bits here, so long ranges need GetScrollInfo. The bar is null for the
// window's own scroll bar, a case that CWnd::OnHScroll relies on.
#define ON_WM_HSCROLL()                                                                                                \
    AFX_WINDOW_MESSAGE(WM_HSCROLL, OnHScroll, LOWORD(call.wParam), HIWORD(call.wParam),                                \
                       afx::WindowOf(HWND(call.lParam)))
#define ON_WM_VSCROLL()                                                                                                \
    AFX_WINDOW_MESSAGE(WM_VSCROLL, OnVScroll, LOWORD(call.wParam), HIWORD(call.wParam),                                \
                       afx::WindowOf(HWND(call.lParam)))
#define ON_WM_INITMENUPOPUP()                                                                                          \
    AFX_WINDOW_MESSAGE(WM_INITMENUPOPUP, OnInitMenuPopup, afx::MenuOf(call.wParam), LOWORD(call.lParam),               \
                       HIWORD(call.lParam))
// The menu stays a raw handle. Flags of 0xFFFF together with a null menu mean that the menu was
// closed.
#define ON_WM_MENUSELECT()                                                                                             \
    AFX_WINDOW_MESSAGE(WM_MENUSELECT, OnMenuSelect, LOWORD(call.wParam), HIWORD(call.wParam), HMENU(call.lParam))

// A control's own handlers for what its parent is sent about it. CtlColor answers null to let the parent decide.
#define ON_WM_CTLCOLOR_REFLECT()                                                                                       \
    AFX_WINDOW_MESSAGE(WM_REFLECT_BASE + WM_CTLCOLOR, CtlColor, afx::DeviceContextOf(call.wParam), UINT(call.id))
// The key is the one CWnd::OnChildNotify looks up. No bar is passed, because the object handling
// the message is the bar.
#define ON_WM_HSCROLL_REFLECT()                                                                                        \
    AFX_WINDOW_MESSAGE(WM_REFLECT_BASE + WM_HSCROLL, HScroll, LOWORD(call.wParam), HIWORD(call.wParam))
#define ON_WM_VSCROLL_REFLECT()                                                                                        \
    AFX_WINDOW_MESSAGE(WM_REFLECT_BASE + WM_VSCROLL, VScroll, LOWORD(call.wParam), HIWORD(call.wParam))

// Notifications of buttons, edits, lists and combo boxes.
#define ON_BN_CLICKED(id, handler) ON_CONTROL(0, id, handler)
// The code is compared with the high word of a WM_COMMAND and the id with the low word, as
// CWnd::OnCommand splits them.
#define ON_BN_DOUBLECLICKED(id, handler) ON_CONTROL(5, id, handler)
// Has the same code as a button click, so the id alone tells the two apart.
#define ON_STN_CLICKED(id, handler) ON_CONTROL(0, id, handler)
#define ON_EN_SETFOCUS(id, handler) ON_CONTROL(0x100, id, handler)
#define ON_EN_KILLFOCUS(id, handler) ON_CONTROL(0x200, id, handler)
#define ON_EN_CHANGE(id, handler) ON_CONTROL(0x300, id, handler)
// An edit sends this before it shows the altered text and EN_CHANGE afterwards.
#define ON_EN_UPDATE(id, handler) ON_CONTROL(0x400, id, handler)
#define ON_LBN_SELCHANGE(id, handler) ON_CONTROL(1, id, handler)
#define ON_LBN_DBLCLK(id, handler) ON_CONTROL(2, id, handler)
#define ON_LBN_SETFOCUS(id, handler) ON_CONTROL(4, id, handler)
#define ON_LBN_KILLFOCUS(id, handler) ON_CONTROL(5, id, handler)
// List box and combo box codes overlap: 4 means gaining the focus for a list but losing it for a
// combo box. The macro must match the kind of control, since the map cannot tell.
#define ON_CBN_SELCHANGE(id, handler) ON_CONTROL(1, id, handler)
#define ON_CBN_DBLCLK(id, handler) ON_CONTROL(2, id, handler)
#define ON_CBN_SETFOCUS(id, handler) ON_CONTROL(3, id, handler)
#define ON_CBN_KILLFOCUS(id, handler) ON_CONTROL(4, id, handler)
#define ON_CBN_EDITCHANGE(id, handler) ON_CONTROL(5, id, handler)
#define ON_CBN_EDITUPDATE(id, handler) ON_CONTROL(6, id, handler)
#define ON_CBN_DROPDOWN(id, handler) ON_CONTROL(7, id, handler)
#define ON_CBN_CLOSEUP(id, handler) ON_CONTROL(8, id, handler)
// Means that the choice is accepted, while the next entry means it was dropped; the closing of the
// list is reported separately.
#define ON_CBN_SELENDOK(id, handler) ON_CONTROL(9, id, handler)
#define ON_CBN_SELENDCANCEL(id, handler) ON_CONTROL(10, id, handler)
