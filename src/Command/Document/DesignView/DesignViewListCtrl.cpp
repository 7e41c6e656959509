/*
 * Passes what the user does in the list on to the window manager, which changes the model and
 * fills the rows again. A double click or Return goes through Open, and an edited cell through
 * CanEdit, OnEditBegin and OnEditComplete, while the menu calls the manager or starts an edit.
 * These paths share m_activeRow: it decides what is bold, which cells can be edited and which row
 * Open ignores.
 */
#include "Command/Document/DesignView/DesignViewListCtrl.h"

#include "Command/Document/DesignView/DesignViewWindowMgr.h"
#include "Command/Document/DesignView/Resources.h"
#include "MFC/DC.h"
#include "MFC/Menu.h"
#include "MFC/String.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "Windows/Input.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Frame/DockableWindowManager.h"

IMPLEMENT_DYNAMIC(QVxDesignViewListCtrl, CGridListCtrlEx)

BEGIN_MESSAGE_MAP(QVxDesignViewListCtrl, CGridListCtrlEx)
ON_WM_LBUTTONDBLCLK()
ON_WM_WINDOWPOSCHANGING()
ON_WM_PAINT()
ON_NOTIFY_REFLECT(NM_CUSTOMDRAW, OnCustomDraw)
END_MESSAGE_MAP()

static bool IsOnlySelecting()
{
    // False while another command runs and when there is no document. Editing, deleting and
    // copying are held back then, so they do not change the model in the middle of a command.
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    return document && document->UI()->GetActiveCommand() == document->UI()->GetStaticCommand();
}

// --- The active design view ------------------------------------------------------------------------------------------

void QVxDesignViewListCtrl::SetActiveViewRow(int row)
{
    m_activeRow = row;
    // With −1 the grid keeps its own active row. The repaint below is still needed to take the
    // bold type off the old row.
    if (row >= 0)
        SetActiveRow(row);
    Invalidate();
}

CFont& QVxDesignViewListCtrl::GetActiveFont()
{
    // Made on first use and then kept, so a later change of the control's font does not reach it.
    if (!m_activeFont.GetSafeHandle()) {
        const CFont* own = GetFont() ? GetFont() : CFont::FromHandle(HFONT(GetStockObject(DEFAULT_GUI_FONT)));
        LOGFONTW font;
        own->GetLogFont(&font);
        font.lfWeight = FW_BOLD;
        m_activeFont.CreateFontIndirect(&font);
    }
    return m_activeFont;
}

void QVxDesignViewListCtrl::DrawCell(CDC* dc, const RECT& rect, int row, int column, int state)
{
    // Saving and restoring puts the former font back, so that bold type does not spill over into
    // the next cell.
    const int saved = dc->SaveDC();
    if (row == m_activeRow)
        dc->SelectObject(&GetActiveFont());
    CGridListCtrlEx::DrawCell(dc, rect, row, column, state);
    dc->RestoreDC(saved);
}

void QVxDesignViewListCtrl::OnCustomDraw(NMHDR* header, LRESULT* result)
{
    const auto& draw = reinterpret_cast<const NMLVCUSTOMDRAW*>(header)->nmcd;
    *result = draw.dwDrawStage == CDDS_PREPAINT ? CDRF_NOTIFYITEMDRAW : CDRF_DODEFAULT;
    if (draw.dwDrawStage == CDDS_ITEMPREPAINT && static_cast<int>(draw.dwItemSpec) == m_activeRow)
        CDC::FromHandle(draw.hdc)->SelectObject(&GetActiveFont());
}

void QVxDesignViewListCtrl::OnActivateAnnoView(int row)
{
    if (!m_manager->OnActivateAnnoView(row))
        return;
    m_manager->Update();
    SetActiveViewRow(row);
}

void QVxDesignViewListCtrl::OnNewAnnoView()
{
    ZOxDocUtil::CancelDynamicCommands(KAxDocUtil::GetActiveDocument());
    // With three design views the rows are 0 to 3 and last is 3. After Update the new view has row
    // 3 and the row for the next one has moved to 4, so last then names the new view.
    const int last = GetItemCount() - 1;
    SetItemState(last, 0, LVIS_SELECTED);
    if (!m_manager->OnNewAnnoView())
        return;
    m_manager->Update(); // it stands where the last row was
    SetActiveViewRow(last);
}

// --- Editing ---------------------------------------------------------------------------------------------------------

bool QVxDesignViewListCtrl::CanEdit(int row, int column) const
{
    // Scale and orientation can be edited in the active row only, because OnScaleChange and
    // OnCameraChange take no row and change the active design view.
    return IsValidRow(row) && (column == Name || row == m_activeRow);
}

BOOL QVxDesignViewListCtrl::OnClickEditStart(int row, int column, CPoint point, bool isDoubleClick)
{
    return CanEdit(row, column) && CGridListCtrlEx::OnClickEditStart(row, column, point, isDoubleClick);
}

CWnd* QVxDesignViewListCtrl::OnEditBegin(int row, int column, CPoint)
{
    return OnEditBegin(row, column);
}

CWnd* QVxDesignViewListCtrl::OnEditBegin(int row, int column)
{
    return CanEdit(row, column) && IsOnlySelecting() ? CGridListCtrlEx::OnEditBegin(row, column) : nullptr;
}

BOOL QVxDesignViewListCtrl::OnEditComplete(int row, int column, CWnd* editor, NMLVDISPINFO* info)
{
    if (!CGridListCtrlEx::OnEditComplete(row, column, editor, info) || !info)
        return FALSE;
    // Kept in a member because info goes back with a pointer into this text, which must outlive
    // the call. OnScaleChange may rewrite it, and the cell then shows what it wrote.
    m_editedText = CString(info->item.pszText).Trim();
    const bool isChanged = column == Name          ? m_manager->OnNameChange(row, m_editedText)
                           : column == Scale       ? m_manager->OnScaleChange(m_editedText)
                           : column == Orientation ? m_manager->OnCameraChange(m_editedText)
                                                   : false;
    if (isChanged) {
        info->item.pszText = m_editedText.data();
        info->item.cchTextMax = static_cast<int>(m_editedText.size());
    }
    return isChanged;
}

void QVxDesignViewListCtrl::OnPaint()
{
    // Update does not fill a hidden list, so the next paint is the chance to catch up.
    CGridListCtrlEx::OnPaint();
    m_manager->OnListPainted();
}

void QVxDesignViewListCtrl::OnEditEnded()
{
    // Changes that came while the editor was open have waited for this.
    m_manager->Update();
}

// --- Keys, mouse and menu --------------------------------------------------------------------------------------------

BOOL QVxDesignViewListCtrl::PreTranslateMessage(MSG* message)
{
    const int row = GetActiveRow();
    // Other messages, and keys pressed while a cell is edited, become 0, which matches no case and
    // goes on to the base class. So Delete and Return still reach an open editor.
    switch (message->message == WM_KEYDOWN && !IsEditing() ? message->wParam : 0) {
    case VK_DELETE: // what is selected in the model stays
        if (IsValidRow(row) && IsOnlySelecting())
            m_manager->OnDeleteAnnoView(row);
        return TRUE;
    case VK_RETURN: // the double click of the keyboard
        Open(row);
        return TRUE;
    case VK_ESCAPE: // means the command that runs in the view
        if (VOxSceneView* view = VOxSceneUtil::GetViewOf(KAxDocUtil::GetActiveDocument())) {
            view->SetFocus();
            view->SendMessage(WM_KEYDOWN, message->wParam, message->lParam);
        }
        return TRUE;
    }
    return CGridListCtrlEx::PreTranslateMessage(message);
}

void QVxDesignViewListCtrl::Open(int row)
{
    // With four rows, 0 to 2 are design views and 3 makes a new one. For −1 and the active row
    // there is nothing to open.
    if (row < 0 || row == m_activeRow)
        return;
    if (IsValidRow(row))
        OnActivateAnnoView(row);
    else
        OnNewAnnoView();
}

void QVxDesignViewListCtrl::OnLButtonDblClk(UINT keys, CPoint point)
{
    const int row = CellFromPoint(point).row;
    if (row >= 0 && row == m_activeRow) {
        CGridListCtrlEx::OnLButtonDblClk(keys, point);
    } else if (row >= 0) {
        Open(row);
    } else {
        SetView(IsIconView() ? LVS_REPORT : LVS_ICON);
        SetActiveViewRow(m_activeRow); // the click beside all rows has left none selected
    }
}

void QVxDesignViewListCtrl::OnContextMenuCell(CWnd*, CPoint screen, int row, int)
{
    CMenu menu;
    if (!IsValidRow(row) || !menu.LoadMenu(IDM_DESIGN_VIEW))
        return;
    if (row == m_activeRow)
        menu.EnableMenuItem(ID_ACTIVATE_DESIGN_VIEW, MF_BYCOMMAND | MF_GRAYED);
    if (!IsOnlySelecting())
        for (const UINT id : {ID_DELETE_DESIGN_VIEW, ID_RENAME_DESIGN_VIEW, ID_COPY_DESIGN_VIEW})
            menu.EnableMenuItem(id, MF_BYCOMMAND | MF_GRAYED);
    // TPM_RETURNCMD gives back the chosen identifier, or 0 when the menu is dismissed, which
    // matches no case.
    switch (menu.GetSubMenu(0)->TrackPopupMenu(TPM_RETURNCMD | TPM_NONOTIFY, screen.x, screen.y, this)) {
    case ID_ACTIVATE_DESIGN_VIEW:
        OnActivateAnnoView(row);
        break;
    case ID_DELETE_DESIGN_VIEW:
        m_manager->OnDeleteAnnoView(row);
        break;
    case ID_RENAME_DESIGN_VIEW:
        EditCell(row, Name);
        break;
    case ID_COPY_DESIGN_VIEW:
        m_manager->OnCopyAnnoView(row);
        break;
    }
}

// The user may have chosen the other view; only another place of the pane changes that.
void QVxDesignViewListCtrl::OnWindowPosChanging(WINDOWPOS* position)
{
    CGridListCtrlEx::OnWindowPosChanging(position);
    const auto* pane = dynamic_cast<QojDockablePane*>(GetParent());
    // An empty m_wasVertical equals neither true nor false, so the first call with a pane gets
    // past this test. Later calls do so only when the docking has turned.
    if (!pane || m_wasVertical == pane->IsDockedVertically())
        return;
    m_wasVertical = pane->IsDockedVertically();
    SetView(*m_wasVertical ? LVS_ICON : LVS_REPORT);
    m_manager->SetMinWindowSize(*m_wasVertical);
}
