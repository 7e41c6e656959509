// Hears of a picking step's life and of the selection set and flags that it works with.
#pragma once

#include <cstdint>

class QVxSelectorState;

class QVxSelectorStateObserver
{
public:
    virtual ~QVxSelectorStateObserver() = default;

    virtual void OnSelectorActivated(QVxSelectorState* state) = 0;
    virtual void OnSelectorTerminated(QVxSelectorState* state) = 0;
    virtual void OnSelectionSetChanged(QVxSelectorState* state) = 0;
    virtual void OnFlagsChanged(QVxSelectorState* state, uint32_t oldFlags, uint32_t newFlags) = 0;
    virtual void OnSelectorDestroyed(QVxSelectorState* state) = 0; // forget the pointer to it
};
