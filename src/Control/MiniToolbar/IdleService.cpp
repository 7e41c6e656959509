/*
 * Runs registered callbacks in idle time, in the order of their registration, through one service
 * that is created for the first and deleted with the last. The provider passes registrations from
 * dialogs on to it, and a setup object installs and removes that provider.
 */
#include "Control/MiniToolbar/IdleService.h"

#include "Main/LibrarySetup.h"
#include "Pravik/Dialog.h"

QVxIdleService* QVxIdleService::_idleService = nullptr;

void QVxIdleService::RegisterIdleServiceCallback(JEVxIdleCallback callback)
{
    if (!_idleService)
        _idleService = new QVxIdleService;
    auto& callbacks = _idleService->m_callbacks;
    if (std::find(callbacks.begin(), callbacks.end(), callback) == callbacks.end())
        callbacks.push_back(std::move(callback));
}

void QVxIdleService::UnRegisterIdleServiceCallback(JEVxIdleCallback callback)
{
    if (!_idleService)
        return;
    _idleService->m_callbacks.remove(callback);
    // The static pointer is null before the destructor runs. This may happen inside OnIdle, which
    // relies on that to notice it.
    if (_idleService->m_callbacks.empty())
        delete std::exchange(_idleService, nullptr);
}

bool QVxIdleService::OnIdle(int count)
{
    // A callback may register and unregister others, or end the service: the turn walks over a copy and skips what has
    // gone meanwhile.
    const std::list<JEVxIdleCallback> turn = m_callbacks;
    for (const JEVxIdleCallback& callback : turn) {
        // Once a callback has ended the service, this object is gone. From here on only the local
        // copy and the static pointer are used, which may by then lead to a new service.
        if (!_idleService)
            break;
        const auto& current = _idleService->m_callbacks;
        if (std::find(current.begin(), current.end(), callback) != current.end())
            callback();
    }
    return false;
}

void QVxIdleServiceProvider::RegisterIdleCallback(JEVxIdleCallback callback)
{
    QVxIdleService::RegisterIdleServiceCallback(std::move(callback));
}

void QVxIdleServiceProvider::UnregisterIdleCallback(JEVxIdleCallback callback)
{
    QVxIdleService::UnRegisterIdleServiceCallback(std::move(callback));
}

namespace {
std::unique_ptr<QVxIdleServiceProvider> s_installed;

void InstallIdleServiceProvider()
{
    if (!s_installed)
        s_installed = std::make_unique<QVxIdleServiceProvider>();
    JEVxDialog::SetIdleServiceProvider(s_installed.get());
}

void UninstallIdleServiceProvider()
{
    // Another module may have installed its own meanwhile.
    if (s_installed && JEVxDialog::GetIdleServiceProvider() == s_installed.get())
        JEVxDialog::SetIdleServiceProvider(nullptr);
    // Comes last, since the dialogs are given a bare pointer to what is deleted here.
    s_installed.reset();
}

const QVxLibrarySetup setup(InstallIdleServiceProvider, UninstallIdleServiceProvider);
} // namespace
