#include "ZOUI/Controls/ListCellEditor.h"

IMPLEMENT_DYNAMIC(ZOxCellEditor, CEdit)

BEGIN_MESSAGE_MAP(ZOxCellEditor, CEdit)
ON_CONTROL_REFLECT(EN_CHANGE, OnChange)
END_MESSAGE_MAP()

void ZOxCellEditor::OnChange()
{
    const uintptr_t id = GetDlgCtrlID();
    NMLISTCELLCHANGED changed{{m_hWnd, id, LCN_CELLCHANGED}};
    GetParent()->SendMessage(WM_NOTIFY, id, LPARAM(&changed));
}
