// Calls registered callbacks whenever the application is idle.
#pragma once

#include "MFC/Idle.h"
#include "Pravik/IdleServiceProvider.h"

#include <list>

// Exists while at least one callback is registered.
class QVxIdleService : public JAxIdle
{
public:
    static void RegisterIdleServiceCallback(JEVxIdleCallback callback); // once, however often it is registered
    static void UnRegisterIdleServiceCallback(JEVxIdleCallback callback);

    bool OnIdle(int count) override;

private:
    QVxIdleService() = default;

    static QVxIdleService* _idleService;

    std::list<JEVxIdleCallback> m_callbacks;
};

class QVxIdleServiceProvider : public JEVxIdleServiceProvider
{
public:
    void RegisterIdleCallback(JEVxIdleCallback callback) override;
    void UnregisterIdleCallback(JEVxIdleCallback callback) override;
};
