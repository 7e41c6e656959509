#include "MFC/ProgressCtrl.h"

#include "Windows/Controls/ControlClasses.h"

IMPLEMENT_DYNCREATE(CProgressCtrl, CWnd)

BOOL CProgressCtrl::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id)
{
    return CWnd::Create(PROGRESS_CLASS, {}, style, rect, parent, id);
}

void CProgressCtrl::GetRange(int& lower, int& upper) const
{
    lower = static_cast<int>(SendMessage(PBM_GETRANGE, TRUE));
    upper = static_cast<int>(SendMessage(PBM_GETRANGE, FALSE));
}
