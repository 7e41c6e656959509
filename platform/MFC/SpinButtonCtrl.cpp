/*
 * Creates the up-down control and links it with its buddy, the window whose number it steps.
 */
#include "MFC/SpinButtonCtrl.h"

#include "Windows/Controls/ControlClasses.h"

IMPLEMENT_DYNCREATE(CSpinButtonCtrl, CWnd)

BOOL CSpinButtonCtrl::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id)
{
    return CWnd::Create(UPDOWN_CLASS, {}, style, rect, parent, id);
}

CWnd* CSpinButtonCtrl::SetBuddy(CWnd* buddy)
{
    // The answer is the former buddy.
    return FromHandle(HWND(SendMessage(UDM_SETBUDDY, WPARAM(buddy->GetSafeHwnd()))));
}

CWnd* CSpinButtonCtrl::GetBuddy() const
{
    return FromHandle(HWND(SendMessage(UDM_GETBUDDY)));
}
