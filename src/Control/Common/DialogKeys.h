// Enter and Esc in the view, while a dialog beside it asks.
#pragma once

#include "MFC/Dialog.h"

// They press the dialog's OK and Cancel, after the current message.
void QVxPressDialogButton(CDialog& dialog, WPARAM key);
