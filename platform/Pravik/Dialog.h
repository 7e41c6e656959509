// The base of the common dialogs.
#pragma once

#include "MFC/Dialog.h"
#include "Pravik/IdleServiceProvider.h"

#include <vector>

class JEVxDialog : public CDialog
{
public:
    using CDialog::CDialog;
    ~JEVxDialog() override;

    // The hosting module gives the dialogs their idle turns. The provider is not owned.
    static void SetIdleServiceProvider(JEVxIdleServiceProvider* provider);
    static JEVxIdleServiceProvider* GetIdleServiceProvider();

protected:
    // Calls the function in every idle turn while the dialog exists.
    void CallWhenIdle(std::function<void()> function);

private:
    std::vector<JEVxIdleCallback> m_idleCallbacks;
};
