// Lets a value that is being typed wait until the user pauses, before it reaches the model.
#pragma once

#include "MFC/CmdTarget.h"

#include <optional>
#include <string>

class QVxEditUiEventSink : public CCmdTarget
{
public:
    static constexpr UINT kDelay = 500; // milliseconds without typing

    ~QVxEditUiEventSink() override;

    // The last call counts. The source is a ZOxRvecControllerMgr::EUiSource; a text goes into the controls first.
    void ScheduleUpdate(int source, std::wstring text = {}, UINT delay = kDelay);
    bool IsUpdatePending() const { return m_pending.has_value(); }
    void FlushPendingUpdate(); // now, if there is one
    void CancelPendingUpdate();

protected:
    virtual void OnUpdateTimer(const std::wstring& text) { FlushPendingUpdate(); }
    virtual void CommitFromSource(int source) = 0;

private:
    struct Pending
    {
        uintptr_t timer;
        int source;
        std::wstring text;
    };
    std::optional<Pending> m_pending;
};
