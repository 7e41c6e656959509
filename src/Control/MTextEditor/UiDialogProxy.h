// The base of the text editor's small dialogs.
#pragma once

#include "WJ/Dialog.h"

class PkPxCMvUiDialogProxy : public QVxDialog
{
    DECLARE_DYNAMIC(PkPxCMvUiDialogProxy)

public:
    explicit PkPxCMvUiDialogProxy(UINT templateId, CWnd* parent = nullptr, CCmdTarget* notifyTarget = nullptr)
        : QVxDialog(templateId, notifyTarget, parent)
    {
    }
};
