// Tells about commands of the whole application, whichever document has them. Who observes the application can keep one
// from starting.
#pragma once

#include "Windows/Types.h"
#include "ZOSrv/App.h"
#include "tqu/Notifier.h"

class ZOxCommand;

class ZOxCommandEvent : public TQuEvent
{
public:
    enum ECode : uint32_t
    {
        Starts = 0,
        Ended = 1,
    };

    ZOxCommandEvent(KAxApp* app, ECode code, UINT id, ZOxCommand* command = nullptr)
        : TQuEvent(app, code), m_id(id), m_command(command)
    {
    }

    UINT GetCommandId() const { return m_id; }
    ZOxCommand* GetCommand() const { return m_command; } // null when its sender didn't say

private:
    UINT m_id;
    ZOxCommand* m_command;
};
