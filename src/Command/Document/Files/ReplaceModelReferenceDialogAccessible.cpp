/*
 * Turns clicks on list cells into texts while a recording runs, and such texts back into clicks.
 */
#include "Command/Document/Files/ReplaceModelReferenceDialogAccessible.h"

#include "Windows/Input.h"
#include "ZOUI/Uia.h"

QVxReplaceModelReferenceDialogAccessible::QVxReplaceModelReferenceDialogAccessible(
    const QVxReplaceModelReferenceDialog& dialog)
    : UiaControlAccessible(dialog, L"QVxReplaceModelReferenceDialogAccessible", Value)
{
    SetStaticText(GetWindowText(dialog.m_hWnd));
}

void QVxReplaceModelReferenceDialogAccessible::SetValue(const std::wstring& action)
{
    int row = -1, column = -1, length = 0;
    QVxReplaceModelReferenceDialog* dialog = GetControl();
    // The length from %n must match the whole text: "CellLeft|2|3" reads 12 of 12 characters,
    // while a further character at the end makes it invalid.
    if (!dialog || std::swscanf(action.c_str(), L"CellLeft|%d|%d%n", &row, &column, &length) != 2 ||
        size_t(length) != action.size())
        return;
    QVxRMRListCtrl& list = dialog->GetList();
    const CPoint center = list.GetCellRect(row, column).CenterPoint();
    // Sent to the list as a real click in the middle of the cell, so it takes the same way through
    // OnLButtonDown as the mouse.
    list.SendMessage(WM_LBUTTONDOWN, MK_LBUTTON, MAKELPARAM(center.x, center.y));
}

void QVxReplaceModelReferenceDialogAccessible::PostCellLeft(int row, int column)
{
    if (ZOxUia::Get()->IsRecording())
        UiaAccessible::PostPropertyChangedEvent(*this, UiaEvent::ValueProperty, {},
                                                L"CellLeft|" + std::to_wstring(row) + L'|' + std::to_wstring(column));
}
