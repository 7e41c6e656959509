// Records what the user does to accessible elements, and repeats it. While that goes on, controls tell of more than
// assistive programs need.
#pragma once

#include "QojUia/Client.h"

#include <memory>

class ZOxUia
{
public:
    // An element was invoked, or got a value.
    struct Action
    {
        std::wstring automationId;
        bool isInvocation = false;
        std::wstring value{};

        bool operator==(const Action&) const = default;
    };

    static ZOxUia* Get();

    void StartRecording();
    std::vector<Action> StopRecording(); // what was recorded since
    bool IsRecording() const { return m_listener != nullptr; }
    // False: an element isn't there, or can't do that. What comes behind it isn't done.
    bool Replay(const std::vector<Action>& actions);
    bool IsReplaying() const { return m_isReplaying; }

    void NotifyRvecValueChanged(HWND field, const std::wstring& value); // the text of a value field is another one

private:
    std::unique_ptr<UiaListener> m_listener;
    std::vector<Action> m_actions;
    bool m_isReplaying = false;
};

// Plain notices to the client that records, beside the events of elements.
class ZOxUiaAccessibleCmd
{
public:
    static void NotifyClient(std::wstring notice);
    static std::vector<std::wstring> TakeNotices(); // those since the last call
};
