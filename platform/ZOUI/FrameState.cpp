/*
 * Supplies the runtime class through which MFC can create ZOxSceneFrm dynamically.
 */
#include "ZOUI/FrameState.h"

IMPLEMENT_DYNCREATE(ZOxSceneFrm, CFrameWnd)
