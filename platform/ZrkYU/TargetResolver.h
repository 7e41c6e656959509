// Finds the event target that a command's events go to, and the one that follows when it ends.
#pragma once

#include "ZrkYU/EventTarget.h"

class YUxTargetResolver
{
public:
    YUxTargetResolver() = default;
    YUxTargetResolver(const YUxTargetResolver&) = delete;
    YUxTargetResolver& operator=(const YUxTargetResolver&) = delete;
    virtual ~YUxTargetResolver();

    YUxEventContext* GetContext() const { return m_context; }
    void TerminateActiveContext(int64_t reason); // ends the command that runs through this resolver

    virtual YUxEventTarget* GetActiveTarget() const = 0;

    // Commands go through the running target, and whatever surrounds it.
    virtual BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info);

protected:
    virtual bool Start() = 0; // false when there is nothing to run
    virtual void ProcessEvent(YUxEvent& event) = 0;
    virtual void Stop(int64_t reason) = 0;
    virtual void Suspend(); // another command runs until Resume
    virtual void Resume();
    virtual void Forget(YUxEventTarget* target) = 0; // it is being destroyed
    virtual void SetContext(YUxEventContext* context) { m_context = context; }

    uint64_t GetSerial() const { return m_serial.Get(); } // a handler may destroy the resolver with its command

private:
    friend class YUxEventContext;

    YUxEventContext* m_context = nullptr;
    SerialNumber m_serial;
};
