// Hears what happens to the triad while the user drags it.
#pragma once

class QVxTriadManipulatorNotifier
{
public:
    virtual ~QVxTriadManipulatorNotifier() = default;
    virtual void OnPendingXformChanged() = 0; // a value was typed
    virtual void OnTriadGone() = 0;
};
