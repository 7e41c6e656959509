/*
 * Gives the document window its runtime class, for creation by class.
 */
#include "ZOUI/Frame/FrameState.h"

IMPLEMENT_DYNCREATE(ZOxSceneFrm, CFrameWnd)
