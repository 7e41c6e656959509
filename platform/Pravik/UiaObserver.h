// Hears when somebody lets the program repeat what the user did.
#pragma once

class JEVxUiaObserver
{
public:
    JEVxUiaObserver();
    JEVxUiaObserver(const JEVxUiaObserver&) = delete;
    JEVxUiaObserver& operator=(const JEVxUiaObserver&) = delete;
    virtual ~JEVxUiaObserver();

    virtual void OnReplayingStarted() {}
    virtual void OnReplayingStopped() {}

    static void Notify(bool started); // all of them
};
