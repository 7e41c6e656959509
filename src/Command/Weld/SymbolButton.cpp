/*
 * A push button that shows one of several symbols, and a popup grid for picking another. A click
 * opens the grid as a modal dialog; its toolbar keeps the mark and the mouse capture, the dialog
 * turns a command into an index, and the button stores that and sends its parent a click message
 * of its own. Symbol, image and grid cell share one index, so they have to be added in the same
 * order. The image list must exist before the first symbol is added.
 */
#include "Command/Weld/SymbolButton.h"

#include "MFC/DC.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Drawing/ImageList.h"
#include "Windows/Drawing/SystemColors.h"
#include "ZOUI/UIUtil.h"

#include <algorithm>
#include <cmath>

// --- The button ------------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxSymbolButton, CButton)

BEGIN_MESSAGE_MAP(QVxSymbolButton, CButton)
ON_CONTROL_REFLECT(BN_CLICKED, OnClicked)
ON_WM_RBUTTONDOWN()
END_MESSAGE_MAP()

void QVxSymbolButton::CreateImageList(int width, int height, COLORREF background)
{
    m_plainSize = CSize(width, height);
    m_background = background;
    m_images = std::make_unique<ScalingImageListHelper>();
    constexpr int kGrowth = 16;
    m_images->Create(width, height, ILC_MASK, 0, kGrowth);
    m_images->GetImageList()->SetBkColor(background);
}

// CreateImageList must have run before, as size and background come from there. With fewer bitmaps
// or names than ids, at() throws; surplus ones are ignored.
void QVxSymbolButton::SetSymbols(const std::vector<int>& ids, const std::vector<UINT>& bitmaps,
                                 const std::vector<CString>& names, int current)
{
    const CSize size = m_plainSize;
    ResetSymbols();
    CreateImageList(size.cx, size.cy, m_background);
    for (size_t i = 0; i < ids.size(); ++i)
        AddSymbol(ids[i], bitmaps.at(i), names.at(i));
    SelectSymbol(current);
}

// Leaves no image list, so CreateImageList has to run again before AddSymbol.
void QVxSymbolButton::ResetSymbols()
{
    m_images.reset();
    m_symbols.clear();
    m_current = 0;
}

void QVxSymbolButton::AddSymbol(int id, UINT bitmap, const CString& name)
{
    m_symbols.push_back({id, name});
    m_images->AddBitmap(bitmap, m_background);
}

void QVxSymbolButton::SelectSymbol(int id)
{
    const auto found = std::ranges::find(m_symbols, id, &Symbol::id);
    SetCurrentIndex(found == m_symbols.end() ? 0 : int(found - m_symbols.begin()));
}

void QVxSymbolButton::SetCurrentIndex(int index)
{
    // With 5 symbols, 7 becomes 4. Without symbols the upper bound is -1, and taking max last
    // still gives 0.
    m_current = std::max(0, std::min(index, NumberOfSelections() - 1));
    if (m_hWnd)
        Invalidate();
}

int QVxSymbolButton::GetSymbolId(int index) const
{
    return m_symbols.at(size_t(std::clamp(index, 0, NumberOfSelections() - 1))).id;
}

// Empty for an index out of range, where GetSymbolId takes the nearest symbol.
CString QVxSymbolButton::GetUniqueIdOfSelected(int index) const
{
    return index >= 0 && index < NumberOfSelections() ? std::to_wstring(m_symbols[size_t(index)].id) : std::wstring();
}

// The index is set first, so the parent finds the new symbol while it handles the message. The
// flag keeps OnClicked from opening the grid again if that message is reflected to it.
void QVxSymbolButton::Choose(int index)
{
    SetCurrentIndex(index);
    // Kept in a local, because the button may be destroyed along with its parent; its members must
    // not be touched then.
    const HWND button = m_hWnd;
    m_isChoosing = true;
    GetParent()->SendMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), BN_CLICKED), reinterpret_cast<LPARAM>(button));
    if (IsWindow(button)) // the parent may have closed
        m_isChoosing = false;
}

// Unlike SetCurrentIndex, this tells the parent, as a choice in the grid does.
bool QVxSymbolButton::SetSelected(int index)
{
    Choose(index);
    return true;
}

BOOL QVxSymbolButton::OnClicked()
{
    if (m_isChoosing)
        return FALSE; // this is for the parent
    if (m_symbols.size() > 1) {
        QVxSymbolDialog grid(*this);
        if (grid.DoModal() == IDOK)
            Choose(grid.GetChosen());
    }
    return TRUE;
}

// The parent gets the click too, in its own client coordinates; being posted, it comes after the
// button is done.
void QVxSymbolButton::OnRButtonDown(UINT keys, CPoint point)
{
    CPoint inParent = point;
    MapWindowPoints(GetParent(), &inParent, 1);
    GetParent()->PostMessage(WM_RBUTTONDOWN, keys, MAKELPARAM(inParent.x, inParent.y));
    CButton::OnRButtonDown(keys, point);
}

void QVxSymbolButton::DrawSymbol(CDC& dc, int index, POINT corner) const
{
    if (m_images && index < NumberOfSelections())
        m_images->GetImageList()->Draw(dc, index, corner, ILD_TRANSPARENT);
}

void QVxSymbolButton::DrawItem(DRAWITEMSTRUCT* draw)
{
    CDC* const dc = CDC::FromHandle(draw->hDC);
    const bool isDown = draw->itemState & ODS_SELECTED, isDisabled = draw->itemState & ODS_DISABLED;
    CRect face(draw->rcItem);
    dc->FillSolidRect(face, GetSysColor(COLOR_3DFACE));
    dc->DrawFrameControl(face, DFC_BUTTON, DFCS_BUTTONPUSH | (isDown ? UINT(DFCS_PUSHED) : 0u));
    const CSize size = GetImageSize();
    // A disabled button shows a bare face. Pressing shifts the symbol by one pixel: 32 wide in a
    // face of 40, it starts at 4, or at 5 when down.
    if (!isDisabled)
        DrawSymbol(*dc, m_current,
                   CPoint(face.left + (face.Width() - size.cx) / 2 + isDown,
                          face.top + (face.Height() - size.cy) / 2 + isDown));
    if (draw->itemState & ODS_FOCUS) {
        face.DeflateRect(3, 3);
        dc->DrawFocusRect(face);
    }
}

// --- The grid --------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxSymbolToolBar, CToolBarCtrl)
ON_WM_GETDLGCODE()
ON_WM_KEYDOWN()
ON_WM_LBUTTONDOWN()
ON_WM_RBUTTONDOWN()
END_MESSAGE_MAP()

void QVxSymbolToolBar::Mark(int index)
{
    // OnKeyDown relies on this at the edges: a step out of the grid leaves the mark where it is.
    if (index < 0 || index >= GetButtonCount())
        return;
    for (const int each : {m_marked, index})
        if (TBBUTTON button; GetButton(each, &button))
            SetState(button.idCommand,
                     each == index ? button.fsState | TBSTATE_PRESSED : button.fsState & ~TBSTATE_PRESSED);
    m_marked = index;
}

void QVxSymbolToolBar::OnKeyDown(UINT key, UINT, UINT)
{
    int columns = 0;
    // Counts the items level with the first. With three per row, item 3 lies lower and ends the
    // loop; in a single row the failing GetItemRect does.
    for (CRect first, each; GetItemRect(0, first) && GetItemRect(columns, each) && each.top == first.top;)
        ++columns;
    const int way = key == VK_LEFT ? -1 : key == VK_RIGHT ? 1 : key == VK_UP ? -columns : key == VK_DOWN ? columns : 0;
    if (way)
        Mark(m_marked + way);
}

// Owing to the capture, clicks beside the grid arrive here too. One on a cell is left to the
// toolbar; any other closes the grid and goes on to the window beneath.
void QVxSymbolToolBar::OnLButtonDown(UINT keys, CPoint point)
{
    CToolBarCtrl::OnLButtonDown(keys, point);
    for (int i = 0; i < GetButtonCount(); ++i)
        if (CRect button; GetItemRect(i, button) && button.PtInRect(point))
            return;
    CPoint screen = point;
    ClientToScreen(&screen);
    // The grid has to go before the search, or WindowFromPoint could find the grid itself.
    ReleaseCapture();
    GetParent()->SendMessage(WM_COMMAND, IDCANCEL);
    if (CWnd* const under = WindowFromPoint(screen)) {
        under->ScreenToClient(&screen);
        under->PostMessage(WM_LBUTTONDOWN, keys, MAKELPARAM(screen.x, screen.y));
    }
}

void QVxSymbolToolBar::OnRButtonDown(UINT keys, CPoint point)
{
    CToolBarCtrl::OnRButtonDown(keys, point);
    GetParent()->SendMessage(WM_COMMAND, IDCANCEL);
}

BEGIN_MESSAGE_MAP(QVxSymbolDialog, CDialog)
ON_WM_ACTIVATE()
ON_WM_TIMER()
END_MESSAGE_MAP()

intptr_t QVxSymbolDialog::DoModal()
{
    constexpr int kSize = 100; // until it knows its symbols
    DialogTemplate grid;
    grid.style = WS_POPUP | WS_DLGFRAME | DS_MODALFRAME;
    grid.cx = grid.cy = kSize;
    InitModalIndirect(grid);
    return CDialog::DoModal();
}

BOOL QVxSymbolDialog::OnInitDialog()
{
    CDialog::OnInitDialog();
    // 8 symbols give 2 columns and (8 + 1) / 2 = 4 rows, 9 give 3 by 3. The lower bound of 1
    // avoids a division by zero.
    const int count = m_button.NumberOfSelections(), columns = std::max(1, int(std::sqrt(double(count)))),
              rows = (count + columns - 1) / columns;
    CRect button;
    m_button.GetWindowRect(button);
    constexpr CSize kAround(8, 7); // each symbol
    const CSize image = m_button.GetImageSize();
    // Never smaller than the button, so that a cell can cover it: a button of 40 by 30 with an
    // image of 32 by 32 gives 40 by 39.
    const CSize cell(std::max<int>(button.Width(), image.cx + kAround.cx),
                     std::max<int>(button.Height(), image.cy + kAround.cy));

    constexpr UINT kGridId = 1235;
    m_grid.Create(TOOLBAR_CLASS, {}, WS_CHILD | WS_VISIBLE | TBSTYLE_WRAPABLE | CCS_NORESIZE,
                  CRect(0, 0, columns * cell.cx, rows * cell.cy), this, kGridId);
    const CSize picture = cell - kAround;
    // Both sizes must be set before bitmaps and buttons are added.
    m_grid.SetBitmapSize(picture);
    m_grid.SetButtonSize(cell);

    CBitmap strip;
    {
        CClientDC window(this);
        CDC memory;
        memory.CreateCompatibleDC(&window);
        strip.CreateCompatibleBitmap(&window, count * picture.cx, picture.cy);
        CBitmap* const previous = memory.SelectObject(&strip);
        memory.FillSolidRect(CRect(0, 0, count * picture.cx, picture.cy), GetSysColor(COLOR_BTNFACE));
        for (int i = 0; i < count; ++i)
            m_button.DrawSymbol(memory, i,
                                CPoint(i * picture.cx + (picture.cx - image.cx) / 2, (picture.cy - image.cy) / 2));
        memory.SelectObject(previous);
    }
    m_grid.AddBitmap(count, &strip);
    for (int i = 0; i < count; ++i) {
        // The wrap bit ends a row: with 3 columns it falls on 2, 5 and 8. OnCommand gets the index
        // back by subtracting kFirstCommand.
        const TBBUTTON each{.iBitmap = i,
                            .idCommand = kFirstCommand + i,
                            .fsState = uint8_t(TBSTATE_ENABLED | ((i + 1) % columns == 0 ? TBSTATE_WRAP : 0))};
        m_grid.AddButtons(1, &each);
    }
    m_grid.Mark(m_button.GetSelected());
    m_tip.Create(this);
    for (int i = 0; i < count; ++i)
        if (CRect place; m_grid.GetItemRect(i, place))
            m_tip.AddTool(&m_grid, m_button.GetSymbolName(i), place, uintptr_t(kFirstCommand + i));
    Place(CSize(columns, rows), cell);
    m_grid.SetFocus();
    m_grid.SetCapture();
    return FALSE;
}

BOOL QVxSymbolDialog::PreTranslateMessage(MSG* message)
{
    // Messages can arrive before the tip is created.
    if (m_tip.m_hWnd)
        m_tip.RelayEvent(message);
    return CDialog::PreTranslateMessage(message);
}

// Over the button, or the other way where the owner ends.
void QVxSymbolDialog::Place(CSize cells, CSize cell)
{
    CRect button, owner;
    m_button.GetWindowRect(button);
    m_button.GetParent()->GetWindowRect(owner);
    const int frame = GetSystemMetrics(SM_CXDLGFRAME);
    const CSize size(cells.cx * cell.cx + 2 * frame, cells.cy * cell.cy + 2 * frame);
    CPoint corner(button.left - frame, button.top - frame);
    // Too low, the grid puts its last row on the button, or centres on it without room above.
    // Button at 300, frame 3, three rows of 40: the size is 126, the corner 297. If the owner ends
    // at 400, the corner becomes 297 + 6 - 126 + 40 = 217, and the third row starts at 300.
    if (corner.y + size.cy > owner.bottom)
        corner.y = corner.y + cell.cy - size.cy <= owner.top ? corner.y - (size.cy - cell.cy) / 2
                                                             : corner.y + 2 * frame - size.cy + cell.cy;
    if (corner.x + size.cx > owner.right)
        corner.x = corner.x + cell.cx - size.cx > owner.left ? corner.x + 2 * frame - size.cx + cell.cx
                                                             : corner.x - (size.cx - cell.cx) / 2;
    SetWindowPos(nullptr, corner.x, corner.y, size.cx, size.cy, SWP_NOZORDER | SWP_SHOWWINDOW);
}

BOOL QVxSymbolDialog::OnCommand(WPARAM wParam, LPARAM lParam)
{
    // IDOK takes the marked symbol, a cell its own index. Whatever is out of range goes to the
    // base class.
    const int chosen = LOWORD(wParam) == IDOK ? m_grid.GetMarked() : int(LOWORD(wParam)) - kFirstCommand;
    if (chosen < 0 || chosen >= m_button.NumberOfSelections())
        return CDialog::OnCommand(wParam, lParam);
    m_chosen = chosen;
    EndDialog(IDOK);
    return TRUE;
}

// Whoever goes elsewhere chooses nothing.
void QVxSymbolDialog::OnActivate(UINT state, CWnd* other, BOOL minimized)
{
    constexpr uintptr_t kTimer = 123;
    constexpr UINT kDelay = 100;
    CDialog::OnActivate(state, other, minimized);
    // The cancel waits for OnTimer; if the window is destroyed sooner, its timer goes with it.
    if (state == WA_INACTIVE)
        SetTimer(kTimer, kDelay);
}

void QVxSymbolDialog::OnTimer(uintptr_t)
{
    OnCancel();
}
