/*
 * Makes the grip a child window of a window class of its own, which the first grip to be created
 * registers, and gives up when the parent has no window.
 */
#include "Control/Common/SizeGripper.h"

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
