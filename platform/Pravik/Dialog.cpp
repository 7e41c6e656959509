#include "Pravik/Dialog.h"

namespace {
JEVxIdleServiceProvider* idleServiceProvider = nullptr;
}

void JEVxDialog::SetIdleServiceProvider(JEVxIdleServiceProvider* provider)
{
    idleServiceProvider = provider;
}

JEVxIdleServiceProvider* JEVxDialog::GetIdleServiceProvider()
{
    return idleServiceProvider;
}

JEVxDialog::~JEVxDialog()
{
    if (idleServiceProvider)
        for (const JEVxIdleCallback& callback : m_idleCallbacks)
            idleServiceProvider->UnregisterIdleCallback(callback);
}

void JEVxDialog::CallWhenIdle(std::function<void()> function)
{
    if (!idleServiceProvider)
        return;
    m_idleCallbacks.emplace_back(std::move(function));
    idleServiceProvider->RegisterIdleCallback(m_idleCallbacks.back());
}
