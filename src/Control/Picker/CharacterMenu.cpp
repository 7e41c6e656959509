/*
 * Fills an owner-drawn popup menu from the character table, runs it and hands the choice back to
 * the table. SelectCharacter rebuilds the menu before each showing. While it is open, MeasureItem
 * and DrawItem tell characters from separators by the command id, where 0 marks a separator.
 * Separators are added to every column at the same places, so the groups line up across the menu.
 */
#include "Control/Picker/CharacterMenu.h"

#include "MFC/DC.h"
#include "Pravik/CommonUIUtil.h"
#include "Pravik/UIMagnifier.h"

// The command of a character is its index and 1; separators have none.

void QVxCharacterMenu::AddCharacter(int index, bool startsColumn)
{
    const QVxCharDesc* character = m_table.GetCharacter(index);
    AppendMenu(MF_OWNERDRAW | (startsColumn ? UINT(MF_MENUBREAK) : 0u), index + 1,
               character ? character->tooltip() : std::wstring());
}

void QVxCharacterMenu::AddSeparator(bool isVisible)
{
    AppendMenu(MF_OWNERDRAW | MF_SEPARATOR);
    // The new item is the last one. Its data reaches DrawItem as itemData and decides whether the
    // line is drawn.
    FindMenuItem(m_hMenu, GetMenuItemCount() - 1, MF_BYPOSITION)->data = isVisible;
}

void QVxCharacterMenu::Fill()
{
    DestroyMenu();
    CreatePopupMenu();
    const int cells = m_table.CountCells(), columns = m_table.CountColumns();
    // Without cells the columns hold just one common character each.
    const int rows = cells ? QVxCharacterTable::kRows : QVxCharacterTable::CommonCount - 1;
    for (int row = 0; row < rows; ++row) {
        const bool isFirst = row == 0;
        AddCharacter(cells + QVxCharacterTable::Diameter + row, !isFirst);
        // Only the separator in the first column is visible; those in the other columns merely
        // take up the same height.
        if (cells)
            AddSeparator(isFirst);
        for (int column = 0; column < columns; ++column) {
            AddCharacter(row * columns + column, false);
            if (m_table.EndsGroup(column))
                AddSeparator(isFirst);
        }
        if (isFirst && m_table.HasCharacterMap()) {
            AddSeparator(true);
            AddCharacter(cells + QVxCharacterTable::CharacterMap, false);
        }
    }
}

bool QVxCharacterMenu::SelectCharacter(CWnd* owner, CPoint screen)
{
    Fill();
    // A cancelled menu returns 0, so the index becomes -1, and the check below relies on the table
    // having no character there.
    const int index = TrackPopupMenu(TPM_RETURNCMD | TPM_NONOTIFY | TPM_RIGHTBUTTON, screen.x, screen.y, owner) - 1;
    if (index == m_table.CountCells() + QVxCharacterTable::CharacterMap) {
        QVxCharacterTable::StartCharacterMap();
        return true;
    }
    if (!m_table.GetCharacter(index))
        return false;
    // The target may destroy the owner during this call, so no member is used after it.
    m_table.Select(index, true);
    return true;
}

// --- Drawing -------------------------------------------------------------------------------------------------------

void QVxCharacterMenu::MeasureItem(MEASUREITEMSTRUCT* item)
{
    const auto* magnifier = QOxQojUIMagnifier::Get();
    // A separator has no width of its own, so it can't widen a column. Its height is half a check
    // mark: 15 gives 7 before scaling.
    const CSize size = item->itemID ? CSize(32, 16) : CSize(0, GetSystemMetrics(SM_CYMENUCHECK) / 2);
    item->itemWidth = magnifier->Scale(size.cx, QOxQojUIMagnifier::Horizontal);
    item->itemHeight = magnifier->Scale(size.cy, QOxQojUIMagnifier::Vertical);
}

void QVxCharacterMenu::DrawItem(DRAWITEMSTRUCT* item)
{
    CDC* const dc = CDC::FromHandle(item->hDC);
    CRect place(item->rcItem);
    if (!item->itemID) {
        // Drawing nothing here keeps the line from the first column uncovered.
        if (!item->itemData)
            return;
        // The line of the first column runs through the others.
        CRect all;
        // The item's rectangle ends with its own column, so the right end of the line comes from
        // the clip box.
        dc->GetClipBox(all);
        place.right = all.right;
        dc->FillSolidRect(place, GetSysColor(COLOR_BTNFACE));
        CRect line(place.left, place.CenterPoint().y, place.right, place.bottom);
        dc->DrawEdge(line, EDGE_ETCHED, BF_TOP);
        return;
    }
    const QVxCharDesc* character = m_table.GetCharacter(static_cast<int>(item->itemID) - 1);
    if (!character) {
        dc->FillSolidRect(place, GetSysColor(COLOR_BTNFACE));
        return;
    }
    // Goes by the character and not by its index, so a cell that holds one of these three signs is
    // shaded as well.
    const bool isUsual = std::wstring_view(L"\u00D8\u00B0\u00B1").find(character->character()) != std::wstring::npos;
    dc->FillSolidRect(place, GetSysColor(isUsual ? COLOR_BTNSHADOW : COLOR_BTNFACE));
    CommonUIUtil::DrawTransparentBitmap(dc, place, *CBitmap::FromHandle(character->bitmap()), RGB(255, 255, 255),
                                        CommonUIUtil::Center);
    if (item->itemState & ODS_SELECTED)
        dc->DrawEdge(place, BDR_SUNKENOUTER, BF_RECT);
}
