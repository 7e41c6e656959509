// Tells the application's observers that a command does all its work at once, before and after it. Before, they may
// refuse it. Of the commands here only the check for updates does so.
#pragma once

#include "ZOSrv/App.h"
#include "tqu/Notifier.h"

class ZOxCommandRunsEvent : public TQuEvent
{
public:
    static constexpr uint32_t kCode = 1570;

    explicit ZOxCommandRunsEvent(UINT command) : TQuEvent(KAxApp::Get(), kCode), m_command(command) {}

    // --- For other modules
    UINT GetCommandId() const { return m_command; }

private:
    UINT m_command;
};

class ZOxNotifyCmdStartStop
{
public:
    explicit ZOxNotifyCmdStartStop(UINT command)
        : m_event(command), m_isRefused(!TQuNotifier::NotifyOf(m_event, kBeforeChange))
    {
    }
    ZOxNotifyCmdStartStop(const ZOxNotifyCmdStartStop&) = delete;
    ZOxNotifyCmdStartStop& operator=(const ZOxNotifyCmdStartStop&) = delete;
    ~ZOxNotifyCmdStartStop()
    {
        if (!m_isRefused)
            TQuNotifier::NotifyOf(m_event, kAfterChange);
    }

    bool IsRefused() const { return m_isRefused; }

private:
    ZOxCommandRunsEvent m_event;
    bool m_isRefused;
};
