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
    const int row = GetRowCount() - m_isWaiting;
    if (!std::exchange(m_isWaiting, true)) {
        InsertItem(row, L"");
        SetItemText(row, 1, JAxUtil::LoadJAxMessage(MSG_SECTION_NO_LOOP));
    }
    BeginEditCell(row, 1);
}

void QVxLoopListCtrl::DeleteRow(int row)
{
    if (row < 0 || row >= GetRowCount())
        return;
    if (row == GetRowCount() - 1)
        m_isWaiting = false;
    DeleteItem(row);
    const int next = std::min(row, GetRowCount() - 1);
    if (next < 0 || !BeginEditCell(next, 1))
        SetActiveRow(next);
}
