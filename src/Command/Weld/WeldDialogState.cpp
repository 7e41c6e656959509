#include "Command/Weld/WeldDialogState.h"

#include "KU/SelectionSet.h"

IMPLEMENT_DYNAMIC(QVxWeldDialogState, ZOxComplexState)
