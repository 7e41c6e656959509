/*
 * Shows a small child window with a grid of icons, at most one of them current, and reports to its
 * parent by WM_NOTIFY. It takes the focus and the mouse when it is created, and closes when it
 * loses them or the pointer moves away. Hovering, clicks and arrow keys all change the current
 * item through Select, which asks the parent for consent. The parent may delete the tip while it
 * handles a notice, so code that goes on afterwards takes the serial number first and checks that
 * it is still alive.
 */
#include "Control/Common/ActiveTip.h"

#include "Control/Common/Resources.h"
#include "JAx/Message.h"
#include "JAxShared/Util.h"
#include "MFC/DC.h"
#include "MFC/Exception.h"
#include "MFC/Menu.h"
#include "Windows/Controls/CommonControls.h"
#include "Windows/Drawing/SystemColors.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Util.h"

BEGIN_MESSAGE_MAP(QVxActiveTip, CWnd)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_KEYDOWN()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_KILLFOCUS()
ON_WM_CAPTURECHANGED()
ON_WM_CONTEXTMENU()
ON_COMMAND(ID_ERASE_TIP_ITEM, OnEraseItem)
END_MESSAGE_MAP()

namespace {
constexpr int kMostColumns = 8;
constexpr int kSide = 8;   // beside the items
constexpr int kReach = 10; // of the pointer, beyond the tip
constexpr int kStripHeight = 10;

int Margin()
{
    return GetSystemMetrics(SM_CYFRAME) + GetSystemMetrics(SM_CYBORDER) + kStripHeight / 2;
}
int Spacing()
{
    return 2 * GetSystemMetrics(SM_CYBORDER);
}
} // namespace

BOOL QVxActiveTip::Create(CPoint anchor, EAlignment alignment, CWnd* parent, UINT id)
{
    // Both have to be set before CWnd::Create, because OnCreate runs inside that call and its
    // RecalcLayout reads the alignment. The window starts with no size, at the anchor.
    m_anchor = anchor;
    m_alignment = alignment;
    return CWnd::Create({}, JAx::LoadJAxMessage(MSG_ACTIVE_TIP), WS_CHILD | WS_VISIBLE, CRect(anchor, CSize()), parent,
                        id);
}

int QVxActiveTip::OnCreate(CREATESTRUCT* creation)
{
    if (CWnd::OnCreate(creation) == -1)
        return -1;
    m_toolTip.Create(this);
    m_toolTip.AddTool(this, CString());
    // The tooltip stays off until an item is current; Select turns it on.
    m_toolTip.Activate(FALSE);
    RecalcLayout();
    BringWindowToTop();
    SetFocus();
    // The capture brings mouse moves from outside the window, too. Without it OnMouseMove would
    // not learn that the pointer has left.
    SetCapture();
    return 0;
}

void QVxActiveTip::OnDestroy()
{
    m_toolTip.DestroyWindow();
    // Reset directly and not through Select, so no question about a selection goes to the parent
    // during destruction.
    m_current = -1;
    m_dragStart.reset();
    CWnd::OnDestroy();
    Tell(Closed, -1); // last: the owner may delete the tip now
}

void QVxActiveTip::Close()
{
    // A popup menu takes the mouse away, which would otherwise close the tip beneath its own menu.
    if (m_hWnd && !m_hasMenu)
        DestroyWindow();
}

// The parent may remove items meanwhile, or delete the tip.
LRESULT QVxActiveTip::Tell(ENotification code, int index) const
{
    // An index of -1 stands for no item and sends an empty one.
    return Tell(code, index, index >= 0 ? m_items.at(index) : Item());
}

LRESULT QVxActiveTip::Tell(ENotification code, int index, const Item& item) const
{
    Notice notice{{m_hWnd, uintptr_t(m_notificationId), code}, index, item.image, item.text, item.data};
    // SendMessage comes back only when the parent is done, and its answer is the result. Select
    // and OnContextMenu take zero as a refusal.
    return GetParent()->SendMessage(WM_NOTIFY, m_notificationId, reinterpret_cast<LPARAM>(&notice));
}

// --- Items -----------------------------------------------------------------------------------------------------------

int QVxActiveTip::InsertItem(const CString& text, int image, int position)
{
    // A position out of range is moved to the nearest end: -1 inserts in front. The result is the
    // position that was really used.
    position = std::clamp(position, 0, GetItemCount());
    m_items.insert(m_items.begin() + position, Item{text, image});
    // Keeps the same item current. If item 2 is current and one is inserted at 1, the current
    // index becomes 3. With no current item, -1 is below every position and stays.
    if (m_current >= position)
        ++m_current;
    RecalcLayout();
    return position;
}

int QVxActiveTip::InsertItem(UINT textId, int image, int position)
{
    CString text;
    text.LoadString(textId);
    const size_t end = text.find(L'\n');
    // Only the text after the first line break is used, so "Erase the item\nErase" gives "Erase".
    // A string without a break inserts nothing and gives -1.
    return end == std::wstring::npos ? -1 : InsertItem(CString(text.substr(end + 1)), image, position);
}

bool QVxActiveTip::RemoveItem(int index)
{
    if (index < 0 || index >= GetItemCount())
        return false;
    // Taken out before the erase, so that the notice can still describe the item.
    const Item removed = std::move(m_items[index]);
    m_items.erase(m_items.begin() + index);
    // If item 3 is current, removing item 1 makes it 2, and removing item 3 leaves none current.
    if (m_current == index)
        m_current = -1;
    else if (m_current > index)
        --m_current;
    if (m_hWnd) {
        m_toolTip.Activate(m_current != -1);
        RecalcLayout();
        // Comes last, because the parent may delete the tip in reply; after it no member is used.
        Tell(Removed, index, removed);
    }
    return true;
}

void QVxActiveTip::RemoveAllItems()
{
    Select(-1);
    m_items.clear();
    m_current = -1;
    RecalcLayout();
}

DWORD QVxActiveTip::GetItemData(int index) const
{
    // A bad index throws here and in SetItemData, while RemoveItem and Select answer it with
    // false.
    if (index < 0 || index >= GetItemCount())
        throw CInvalidArgException();
    return m_items[index].data;
}

void QVxActiveTip::SetItemData(int index, DWORD data)
{
    if (index < 0 || index >= GetItemCount())
        throw CInvalidArgException();
    m_items[index].data = data;
}

// Makes an item current, or none with -1. The result is false if the index is out of range, if the
// parent refuses, or if the tip is deleted while the parent is asked. Without a window only the
// index changes, and no notice is sent.
bool QVxActiveTip::Select(int index)
{
    if (index < -1 || index >= GetItemCount())
        return false;
    // The new index is in place before the parent is asked, and is put back if the parent refuses.
    const int before = std::exchange(m_current, index);
    if (before == index || !m_hWnd)
        return true;
    const uint64_t serial = GetSerial();
    const bool isAgreed = Tell(Selecting, index) != 0;
    if (!SerialNumber::IsAlive(serial))
        return false;
    if (!isAgreed) {
        // The parent may have removed items before it refused, so the old index has to be checked
        // against the present count.
        m_current = before < GetItemCount() ? before : -1;
        return false;
    }
    // Sends m_current and not index, since items inserted or removed during the question may have
    // shifted it.
    Tell(Selected, m_current);
    if (!SerialNumber::IsAlive(serial) || !m_hWnd)
        return true;
    m_toolTip.Activate(m_current != -1);
    m_toolTip.UpdateTipText(m_current == -1 ? CString() : m_items[m_current].text, this);
    Invalidate();
    return true;
}

void QVxActiveTip::OnEraseItem()
{
    // Kept, because RemoveItem sets m_current to -1.
    const int index = m_current;
    const uint64_t serial = GetSerial();
    if (!RemoveItem(index) || !SerialNumber::IsAlive(serial))
        return;
    // The next item has moved up to the erased index: after item 1 of four is erased, the former
    // item 2 is selected. After the last item there is none to move up. Select(-1) would then find
    // -1 already set and send nothing, so the notice is sent directly.
    if (index < GetItemCount())
        Select(index);
    else if (m_hWnd)
        Tell(Selected, -1);
}

// --- Places ----------------------------------------------------------------------------------------------------------

int QVxActiveTip::GetColumns() const
{
    // At least one, because GetItemRect divides by it even when there are no items.
    return std::clamp(GetItemCount(), 1, kMostColumns);
}

CRect QVxActiveTip::GetItemRect(int index) const
{
    IMAGEINFO info;
    CSize icon(16, 16);
    if (m_images && m_images->GetImageInfo(0, &info))
        icon = CRect(info.rcImage).Size();
    // Items fill the rows from the left. Ten items give eight columns, so index 9 lies in column 1
    // of row 1, both counted from 0.
    const CPoint corner(Margin() + kSide + (icon.cx + Spacing()) * (index % GetColumns()),
                        Margin() + (icon.cy + Spacing()) * (index / GetColumns()));
    return {corner, icon};
}

CRect QVxActiveTip::GetDragStrip() const
{
    CRect strip;
    GetClientRect(&strip);
    strip.bottom = strip.top + kStripHeight;
    strip.DeflateRect(2, 2);
    return strip;
}

// Tells whether the point is in the window at all. Between the items the result is true and the
// index -1.
bool QVxActiveTip::HitTest(CPoint point, int& index) const
{
    index = -1;
    CRect client;
    GetClientRect(&client);
    if (!client.PtInRect(point))
        return false;
    for (int i = 0; i < GetItemCount() && index < 0; ++i)
        if (GetItemRect(i).PtInRect(point))
            index = i;
    return true;
}

void QVxActiveTip::RecalcLayout()
{
    if (!m_hWnd)
        return;
    // UnionRect ignores empty rectangles, so this empty start does not draw the corner (0, 0) into
    // the area.
    CRect items;
    for (int i = 0; i < GetItemCount(); ++i)
        items.UnionRect(items, GetItemRect(i));
    CRect place;
    GetWindowRect(&place);
    GetParent()->ScreenToClient(&place);
    const CSize size(items.Width() + kSide + 2 * Margin(), items.Height() + 2 * Margin());
    // The corner named by the alignment stays where it is while the size changes. With the right
    // edge at 200, growing from 40 to 60 wide moves the left edge from 160 to 140. At the first
    // layout that corner is the anchor.
    const bool isRight = m_alignment == TopRight || m_alignment == BottomRight;
    const bool isBottom = m_alignment == BottomLeft || m_alignment == BottomRight;
    SetWindowPos(nullptr, isRight ? place.right - size.cx : place.left, isBottom ? place.bottom - size.cy : place.top,
                 size.cx, size.cy, SWP_NOZORDER);
    Invalidate();
}

// --- The mouse -------------------------------------------------------------------------------------------------------

void QVxActiveTip::OnLButtonDown(UINT keys, CPoint point)
{
    int index;
    HitTest(point, index);
    const uint64_t serial = GetSerial();
    Select(index);
    if (!SerialNumber::IsAlive(serial))
        return;
    // A drag starts only in the strip. The point is kept in client coordinates, as the place in
    // the window that was grabbed.
    if (m_hWnd && index == -1 && GetDragStrip().PtInRect(point))
        m_dragStart = point;
    CWnd::OnLButtonDown(keys, point);
}

void QVxActiveTip::OnLButtonUp(UINT keys, CPoint point)
{
    m_dragStart.reset();
    CWnd::OnLButtonUp(keys, point);
}

void QVxActiveTip::OnMouseMove(UINT, CPoint point)
{
    CPoint inParent = point;
    ClientToScreen(&inParent);
    GetParent()->ScreenToClient(&inParent);
    if (m_dragStart) {
        // Keeps the grabbed place under the pointer: grabbed at (12, 4), with the pointer at (112,
        // 54) in the parent, the window goes to (100, 50). The return below keeps a drag from
        // closing the tip or changing the selection.
        SetWindowPos(nullptr, inParent.x - m_dragStart->x, inParent.y - m_dragStart->y, 0, 0,
                     SWP_NOSIZE | SWP_NOZORDER);
        return;
    }
    CRect near;
    GetClientRect(&near);
    near.InflateRect(kReach, kReach);
    // The pointer may also rest near the anchor, even when the tip itself has been dragged
    // elsewhere.
    const bool isAtAnchor = std::abs(inParent.x - m_anchor.x) <= kReach && std::abs(inParent.y - m_anchor.y) <= kReach;
    if (!near.PtInRect(point) && !isAtAnchor) {
        Close();
        return;
    }
    // Windows sends no WM_SETCURSOR while the mouse is captured, so the cursor is set by hand.
    SetCursor(LoadCursorW(nullptr, GetDragStrip().PtInRect(point) ? IDC_SIZEALL : IDC_ARROW));
    int index;
    HitTest(point, index);
    Select(index);
}

void QVxActiveTip::OnKillFocus(CWnd* next)
{
    // The base class goes first, since closing may delete the tip.
    CWnd::OnKillFocus(next);
    Close();
}

void QVxActiveTip::OnCaptureChanged(CWnd* next)
{
    if (next && next != this)
        Close();
}

// One right click comes here once, as the menu message that follows it. The menu takes the mouse, and gives it back.
void QVxActiveTip::OnContextMenu(CWnd*, CPoint screen)
{
    CPoint client = screen;
    ScreenToClient(&client);
    int index = m_current;
    // Windows gives (-1, -1) when the menu is called by a key. The current item is then meant, and
    // the menu opens near the tip's own corner.
    const bool isByKey = screen == CPoint(-1, -1);
    if (m_current == -1 || m_hasMenu || (!isByKey && !HitTest(client, index)))
        return;
    const uint64_t serial = GetSerial();
    if (!Tell(Selecting, index, m_items[m_current]) || !SerialNumber::IsAlive(serial))
        return;
    if (isByKey) {
        screen = CPoint(5, 5);
        ClientToScreen(&screen);
    }
    CMenu menu;
    menu.LoadMenu(IDM_ACTIVE_TIP);
    // Has to be set before the menu opens, because TrackPopupMenu runs a message loop of its own
    // and Close must do nothing meanwhile. With TPM_RETURNCMD the chosen id comes back as the
    // result, so erasing is called from here.
    m_hasMenu = true;
    const int command = menu.GetSubMenu(0)->TrackPopupMenu(TPM_RIGHTBUTTON | TPM_RETURNCMD, screen.x, screen.y, this);
    if (!SerialNumber::IsAlive(serial))
        return;
    m_hasMenu = false;
    if (command == ID_ERASE_TIP_ITEM)
        OnEraseItem();
    // Without the capture the tip would no longer notice that the pointer leaves it.
    if (SerialNumber::IsAlive(serial) && m_hWnd)
        SetCapture();
}

// --- Keys ------------------------------------------------------------------------------------------------------------

void QVxActiveTip::OnKeyDown(UINT key, UINT repeats, UINT flags)
{
    const uint64_t serial = GetSerial();
    // Select refuses what is out of range, so the keys stop at the last item. Going back from item
    // 0 leads to -1, none, and forward from there to item 0 again.
    if (key == VK_LEFT || key == VK_UP)
        Select(m_current - 1);
    else if (key == VK_RIGHT || key == VK_DOWN)
        Select(m_current + 1);
    else if (key == VK_DELETE)
        OnEraseItem();
    if (SerialNumber::IsAlive(serial))
        CWnd::OnKeyDown(key, repeats, flags);
}

BOOL QVxActiveTip::PreTranslateMessage(MSG* message)
{
    m_toolTip.RelayEvent(message);
    if (message->message == WM_KEYDOWN && message->wParam == VK_DELETE) {
        DispatchMessage(*message); // before any accelerator
        return TRUE;
    }
    // Escape acts when the key is released and ends the document's active context, not just the
    // tip. The message goes no further, even if there is no active view.
    if (message->message == WM_KEYUP && message->wParam == VK_ESCAPE) {
        constexpr int64_t kCancelled = 4;
        if (ZOxView* view = ZOxUtil::GetActiveView())
            view->GetDocument()->UI()->TerminateActiveContext(kCancelled);
        return TRUE;
    }
    return CWnd::PreTranslateMessage(message);
}

// --- Drawing ---------------------------------------------------------------------------------------------------------

void QVxActiveTip::OnPaint()
{
    CPaintDC dc(this);
    CRect client, strip = GetDragStrip();
    GetClientRect(&client);
    dc.FillSolidRect(client, GetSysColor(COLOR_INFOBK));
    dc.DrawEdge(&client, BDR_RAISEDOUTER, BF_RECT);
    // The key is read while painting. With Control down the strip is just two raised bars, 2
    // pixels wide, at its ends; otherwise it is filled.
    if (JAxSharedUtil::IsKeyPressed(VK_CONTROL)) {
        CRect left(strip.left, strip.top, strip.left + 2, strip.bottom), right = left;
        right.OffsetRect(strip.Width() - 2, 0);
        dc.DrawEdge(&left, BDR_RAISEDOUTER, BF_RECT);
        dc.DrawEdge(&right, BDR_RAISEDOUTER, BF_RECT);
    } else
        dc.FillSolidRect(strip, GetSysColor(COLOR_HIGHLIGHT));

    for (int i = 0; i < GetItemCount(); ++i) {
        const CRect place = GetItemRect(i);
        // The background has to be painted before the icon, which is drawn over it.
        if (i == m_current) {
            dc.FillSolidRect(place, RGB(255, 255, 255));
            dc.DrawFocusRect(place);
        }
        if (m_images)
            m_images->Draw(dc.m_hDC, m_items[i].image, place.TopLeft(), i == m_current ? ILD_BLEND50 : ILD_TRANSPARENT);
    }
}
