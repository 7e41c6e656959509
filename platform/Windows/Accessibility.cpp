/*
 * Asks a window by message for its client area's accessibility object.
 */
#include "Windows/Accessibility.h"

#include "Windows/Message.h"

SmartPtr<IAccessible> AccessibleObjectFromWindow(HWND window)
{
    return reinterpret_cast<IAccessible*>(SendMessage(window, WM_GETOBJECT, 0, OBJID_CLIENT));
}
