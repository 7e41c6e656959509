/*
 * Gives the weld dialog's command step its MFC run-time class information.
 */
#include "Command/Weld/WeldDialogState.h"

IMPLEMENT_DYNAMIC(QVxWeldDialogState, ZOxComplexState)
