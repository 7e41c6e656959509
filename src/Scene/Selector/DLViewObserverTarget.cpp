/*
 * Adds run-time type information and a message map without entries.
 */
#include "Scene/Selector/DLViewObserverTarget.h"

IMPLEMENT_DYNAMIC(VOxDLViewObserverTarget, QVxViewObserverTarget)

BEGIN_MESSAGE_MAP(VOxDLViewObserverTarget, QVxViewObserverTarget)
END_MESSAGE_MAP()
