// The base of tools' windows that stay open while the user works. Return and Esc close them, and so does the library
// before it goes.
#pragma once

#include "MFC/Dialog.h"

class QVxDebugWindow : public CDialog
{
public:
    QVxDebugWindow();
    ~QVxDebugWindow() override;

protected:
    BOOL OnInitDialog() override;
    void OnOK() override { DestroyWindow(); }
    void OnCancel() override { DestroyWindow(); }
    void PostNcDestroy() override { delete this; }
};
