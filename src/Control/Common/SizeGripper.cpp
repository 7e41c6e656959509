#include "Control/Common/SizeGripper.h"

#include "MFC/DC.h"
#include "Windows/Drawing/SystemColors.h"

BEGIN_MESSAGE_MAP(QVxSizeGripper, CWnd)
ON_WM_PAINT()
END_MESSAGE_MAP()

BOOL QVxSizeGripper::Create(DWORD style, CWnd* parent, UINT id)
{
    if (!parent || !parent->GetSafeHwnd())
        return FALSE;
    constexpr wchar_t kClass[] = L"MFCQVxSizeGripper";
    if (!GetClassInfo(kClass)) {
        WNDCLASS windowClass;
        windowClass.style = CS_HREDRAW | CS_VREDRAW | CS_DBLCLKS;
        windowClass.lpfnWndProc = &::DefWindowProc;
        windowClass.hCursor = LoadCursorW(nullptr, IDC_ARROW);
        windowClass.lpszClassName = kClass;
        RegisterClass(windowClass);
    }
    return CWnd::Create(kClass, {}, style, CRect(), parent, id);
}

void QVxSizeGripper::OnPaint()
{
    CPaintDC dc(this);
    CRect client;
    GetClientRect(client);
    dc.FillSolidRect(client, GetSysColor(COLOR_3DFACE));
    dc.DrawFrameControl(client, DFC_SCROLL, DFCS_SCROLLSIZEGRIP);
}
