#include "MFC/ProgressCtrl.h"

#include "Windows/Controls/ControlClasses.h"

IMPLEMENT_DYNCREATE(CProgressCtrl, CWnd)
