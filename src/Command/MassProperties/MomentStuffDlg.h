// A panel of moments of inertia on the page of mass properties. It looks like a part of the page.
#pragma once

#include "MFC/Dialog.h"

class QVxMomentStuffDlg : public CDialog
{
    DECLARE_MESSAGE_MAP()

protected:
    BOOL OnEraseBkgnd(CDC* dc);
    HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT type);
};
