/*
 * Makes the panel blend into its parent page by leaving its background unpainted and asking the
 * page for the brushes of its controls.
 */
#include "Command/MassProperties/MomentStuffDlg.h"

#include "MFC/DC.h"

BEGIN_MESSAGE_MAP(QVxMomentStuffDlg, CDialog)
ON_WM_ERASEBKGND()
ON_WM_CTLCOLOR()
END_MESSAGE_MAP()

// The page is seen behind the controls.
BOOL QVxMomentStuffDlg::OnEraseBkgnd(CDC*)
{
    return TRUE;
}

HBRUSH QVxMomentStuffDlg::OnCtlColor(CDC* dc, CWnd* control, UINT type)
{
    const CWnd* const page = GetParent();
    // The type is the offset of the message: for a static control it is 6, so 0x0132 + 6 gives
    // 0x0138, WM_CTLCOLORSTATIC.
    return page ? reinterpret_cast<HBRUSH>(page->SendMessage(WM_CTLCOLORMSGBOX + type, WPARAM(dc->m_hDC),
                                                             LPARAM(control ? control->m_hWnd : nullptr)))
                : nullptr;
}
