/*
 * Supplies the MFC run-time class information of the dialogs' common base.
 */
#include "Control/MTextEditor/UiDialogProxy.h"

IMPLEMENT_DYNAMIC(PkPxCMvUiDialogProxy, QVxDialog)
