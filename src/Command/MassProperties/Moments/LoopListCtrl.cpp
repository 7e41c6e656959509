/*
 * Keeps the rows of the loops in order, with at most one empty row waiting after them. A loop that
 * arrives replaces the waiting row, and a flag tells the listener whether a deleted row stood for
 * a loop.
 */
#include "Command/MassProperties/Moments/LoopListCtrl.h"

#include "Command/MassProperties/Moments/Resources.h"
#include "JAx/Message.h"

QVxLoopListCtrl::QVxLoopListCtrl() : QVxListCtrlExtended(MSG_SECTION_ADD_LOOP) {}

void QVxLoopListCtrl::Initialize()
{
    InsertColumnsWithScalingWidth({{L"", 16}, {JAxUtil::LoadJAxMessage(MSG_SECTION_LOOPS), 121}});
    QVxListCtrlExtended::Initialize();
}

void QVxLoopListCtrl::InsertRow(int row, const std::wstring& name)
{
    if (std::exchange(m_isWaiting, false))
        DeleteItem(row);
    InsertItem(row, L"");
    SetItemText(row, 1, name);
}

void QVxLoopListCtrl::AddRow()
{
    // With two loops and a waiting row GetRowCount is 3, so row is 2: the waiting row becomes
    // active again and no second one is added.
    const int row = GetRowCount() - m_isWaiting;
    if (!std::exchange(m_isWaiting, true)) {
        InsertItem(row, L"");
        SetItemText(row, 1, JAxUtil::LoadJAxMessage(MSG_SECTION_NO_LOOP));
    }
    SetActiveRow(row);
}

void QVxLoopListCtrl::DeleteRow(int row)
{
    if (row < 0 || row >= GetRowCount())
        return;
    const bool isEmpty = m_isWaiting && row == GetRowCount() - 1;
    if (isEmpty)
        m_isWaiting = false;
    m_isDeletingLoop = !isEmpty;
    // The flag has to be set around this call, since the control sends LVN_DELETEITEM from within
    // it.
    DeleteItem(row);
    m_isDeletingLoop = false;
    SetActiveRow(std::min(row, GetRowCount() - 1));
}
