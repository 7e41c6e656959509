// Hears of values that are typed while the user drags.
#pragma once

class QVxTriadManipulatorNotifier
{
public:
    virtual ~QVxTriadManipulatorNotifier() = default;
    virtual void OnPendingXformChanged() = 0;
};
