// How a list view looks: colours, images, rows and cells.
#include "Windows/Controls/ListViewControl.h"

#include <utility>

std::optional<LRESULT> ListViewControl::OnLookMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    const auto set = [&](COLORREF& color) {
        color = static_cast<COLORREF>(lParam);
        Redraw();
        return TRUE;
    };
    switch (message) {
    case LVM_GETIMAGELIST:
        return wParam < std::size(m_images) ? LRESULT(m_images[wParam]) : 0;
    case LVM_SETIMAGELIST: {
        if (wParam >= std::size(m_images))
            return 0;
        const HIMAGELIST old = std::exchange(m_images[wParam], HIMAGELIST(lParam));
        Arrange();
        return LRESULT(old);
    }
    case LVM_GETEXTENDEDLISTVIEWSTYLE:
        return m_exStyle;
    case LVM_SETEXTENDEDLISTVIEWSTYLE: {
        const DWORD mask = wParam ? static_cast<DWORD>(wParam) : ~0u;
        const DWORD old = std::exchange(m_exStyle, (m_exStyle & ~mask) | (static_cast<DWORD>(lParam) & mask));
        if (m_exStyle & ~old & LVS_EX_CHECKBOXES)
            for (Row& row : m_rows)
                if (!(row.state & LVIS_STATEIMAGEMASK))
                    row.state |= INDEXTOSTATEIMAGEMASK(1);
        Redraw();
        return old;
    }
    case LVM_GETBKCOLOR:
        return m_background == CLR_DEFAULT ? GetSysColor(COLOR_WINDOW) : m_background;
    case LVM_SETBKCOLOR:
        return set(m_background);
    case LVM_GETTEXTCOLOR:
        return m_textColor == CLR_DEFAULT ? GetSysColor(COLOR_WINDOWTEXT) : m_textColor;
    case LVM_SETTEXTCOLOR:
        return set(m_textColor);
    case LVM_GETTEXTBKCOLOR:
        return m_textBackground;
    case LVM_SETTEXTBKCOLOR:
        return set(m_textBackground);
    }
    return std::nullopt;
}

LRESULT ListViewControl::AskCustomDraw(NMLVCUSTOMDRAW& draw, DWORD stage)
{
    draw.nmcd.dwDrawStage = stage;
    return SendNotify(draw.nmcd.hdr, NM_CUSTOMDRAW);
}

void ListViewControl::Paint(HDC dc, const RECT& client, HBRUSH background)
{
    if (m_background == CLR_DEFAULT)
        FillRect(dc, client, background);
    else
        FillColor(dc, client, m_background);

    IntersectClipRect(dc, 0, HeaderHeight(), client.right, client.bottom);

    NMLVCUSTOMDRAW draw;
    draw.nmcd.hdc = dc;
    draw.nmcd.rc = client;
    const LRESULT answer = AskCustomDraw(draw, CDDS_PREPAINT);
    if (answer & CDRF_SKIPDEFAULT)
        return;
    for (int i = m_top * m_itemsPerLine; i < Count() && RowRect(i).top < client.bottom; ++i) {
        const int saved = SaveDC(dc);
        DrawRow(dc, i, answer & CDRF_NOTIFYITEMDRAW);
        RestoreDC(dc, saved);
    }
    if (m_exStyle & LVS_EX_GRIDLINES && IsReport()) {
        const HBRUSH line = GetSysColorBrush(COLOR_3DFACE);
        for (int i = 0; i < ColumnCount(); ++i) {
            const LONG x = m_header->ItemRect(i).right - m_left - 1;
            FillRect(dc, {x, 0, x + 1, client.bottom}, line);
        }
        for (int y = HeaderHeight() + m_rowHeight - 1; y < client.bottom; y += m_rowHeight)
            FillRect(dc, {0, y, client.right, y + 1}, line);
    }
    if (answer & CDRF_NOTIFYPOSTPAINT)
        AskCustomDraw(draw, CDDS_POSTPAINT);
}

void ListViewControl::DrawRow(HDC dc, int index, bool asksForColors)
{
    const RECT rect = RowRect(index);
    const UINT state = m_rows[index].state;
    const bool isSelected = state & LVIS_SELECTED && (HasFocus() || Has(LVS_SHOWSELALWAYS) || m_editor.Edit());
    const bool hasCaret = index == m_focused && HasFocus();
    if (Has(LVS_OWNERDRAWFIXED) && !ShowsIcons()) {
        const UINT itemState = FlagIf(state & LVIS_SELECTED, ODS_SELECTED) | FlagIf(hasCaret, ODS_FOCUS);
        DRAWITEMSTRUCT draw{ODT_LISTVIEW,
                            UINT(Id()),
                            UINT(index),
                            ODA_DRAWENTIRE,
                            itemState,
                            m_window,
                            dc,
                            rect,
                            uintptr_t(m_rows[index].data)};
        SendMessage(Listener(), WM_DRAWITEM, draw.CtlID, LPARAM(&draw));
        return;
    }

    NMLVCUSTOMDRAW draw;
    draw.nmcd.hdc = dc;
    draw.nmcd.rc = rect;
    draw.nmcd.dwItemSpec = index;
    draw.nmcd.lItemlParam = m_rows[index].data;
    draw.nmcd.uItemState = FlagIf(isSelected, CDIS_SELECTED) | FlagIf(hasCaret, CDIS_FOCUS);
    draw.clrText = m_textColor == CLR_DEFAULT ? GetTextColor(dc) : m_textColor;
    draw.clrTextBk = m_textBackground;
    const LRESULT answer = asksForColors ? AskCustomDraw(draw, CDDS_ITEMPREPAINT) : CDRF_DODEFAULT;
    if (answer & CDRF_SKIPDEFAULT)
        return;

    const RECT selectable = m_exStyle & LVS_EX_FULLROWSELECT && !ShowsIcons() ? rect : PartRect(index, 0, LVIR_LABEL);
    if (isSelected) {
        const bool isActive = HasFocus();
        FillRect(dc, selectable, GetSysColorBrush(isActive ? COLOR_HIGHLIGHT : COLOR_3DLIGHT));
        if (isActive)
            draw.clrText = GetSysColor(COLOR_HIGHLIGHTTEXT);
    } else if (draw.clrTextBk != CLR_NONE && draw.clrTextBk != CLR_DEFAULT) {
        FillColor(dc, rect, draw.clrTextBk);
    }
    const COLORREF plain = m_textColor == CLR_DEFAULT ? GetTextColor(dc) : m_textColor;
    for (int column = 0; column < (IsReport() ? ColumnCount() : 1); ++column) {
        const int saved = SaveDC(dc);
        const bool isOnSelection = isSelected && (column == 0 || m_exStyle & LVS_EX_FULLROWSELECT);
        NMLVCUSTOMDRAW cell = draw;
        cell.iSubItem = column;
        if (isSelected && !isOnSelection)
            cell.clrText = plain;
        const bool asksForCell = answer & CDRF_NOTIFYSUBITEMDRAW && IsReport();
        if (!asksForCell || !(AskCustomDraw(cell, CDDS_ITEMPREPAINT | CDDS_SUBITEM) & CDRF_SKIPDEFAULT))
            DrawCell(dc, index, column, cell.clrText);
        RestoreDC(dc, saved);
    }
    if (hasCaret)
        DrawFocusRect(dc, selectable);
    if (answer & CDRF_NOTIFYPOSTPAINT)
        AskCustomDraw(draw, CDDS_ITEMPOSTPAINT);
}

void ListViewControl::DrawCell(HDC dc, int row, int column, COLORREF color)
{
    const RECT cell = CellRect(row, column);
    IntersectClipRect(dc, cell.left, cell.top, cell.right, cell.bottom);
    const int subItem = IsColumn(column) ? m_subItems[column] : 0;
    if (ShowsIcons()) {
        const RECT icon = PartRect(row, 0, LVIR_ICON);
        if (const int image = m_images[LVSIL_NORMAL] ? ImageOf(row, 0) : -1; image >= 0)
            ImageList_Draw(m_images[LVSIL_NORMAL], image, dc, icon.left, icon.top, ILD_TRANSPARENT);
        SetBkMode(dc, TRANSPARENT);
        SetTextColor(dc, IsEnabled() ? color : GetSysColor(COLOR_GRAYTEXT));
        RECT label = PartRect(row, 0, LVIR_LABEL);
        DrawTextW(dc, Text(row, 0), label, DT_SINGLELINE | DT_VCENTER | DT_CENTER | DT_END_ELLIPSIS | DT_NOPREFIX);
        return;
    }
    if (column == 0 && m_exStyle & LVS_EX_CHECKBOXES) {
        const bool isChecked = (m_rows[row].state & LVIS_STATEIMAGEMASK) == INDEXTOSTATEIMAGEMASK(2);
        DrawFrameControl(dc, CheckRect(row), DFC_BUTTON, DFCS_BUTTONCHECK | FlagIf(isChecked, DFCS_CHECKED));
    }
    const HIMAGELIST images = m_images[LVSIL_SMALL];
    if (const int image = images && (column == 0 || m_exStyle & LVS_EX_SUBITEMIMAGES) ? ImageOf(row, subItem) : -1;
        image >= 0) {
        const RECT icon = PartRect(row, column, LVIR_ICON);
        int width = 0, height = 0;
        ImageList_GetIconSize(images, &width, &height);
        ImageList_Draw(images, image, dc, icon.left, icon.top + (m_rowHeight - height) / 2, ILD_TRANSPARENT);
    }

    RECT label = PartRect(row, column, LVIR_LABEL);
    label.left += column == 0 ? kMargin / 2 : kMargin;
    label.right -= kMargin / 2;
    const int align = IsReport() && IsColumn(column) ? m_header->Items()[column].format : HDF_LEFT;
    const UINT format = DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS | DT_NOPREFIX | HeaderItem::TextAlign(align);
    SetBkMode(dc, TRANSPARENT);
    SetTextColor(dc, IsEnabled() ? color : GetSysColor(COLOR_GRAYTEXT));
    DrawTextW(dc, Text(row, subItem), label, format);
}
