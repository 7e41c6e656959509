/*
 * Applies a visibility to a control: ReadOnly leaves it shown but disabled.
 */
#include "Ze/Value.h"

#include "MFC/Wnd.h"

void ZExValue::SetVisibility(CWnd* control, int visibility)
{
    if (!control)
        return;
    control->ShowWindow(visibility == Hidden ? SW_HIDE : SW_SHOW);
    control->EnableWindow(visibility == Editable);
}
