// The classes of the objects for controls that nobody has attached one to, so that GetDlgItem(id) can be cast.
#pragma once

#include "MFC/Wnd.h"

// A CComboBox for a combo box, a CEdit for an edit, ...; a plain CWnd for other windows. The caller owns it.
CWnd* MakeObjectFor(HWND window);
