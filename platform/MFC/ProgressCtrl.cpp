/*
 * Implements the runtime class through which progress bars can be created dynamically.
 */
#include "MFC/ProgressCtrl.h"

IMPLEMENT_DYNCREATE(CProgressCtrl, CWnd)
