// For what is drawn in a colour of its own amid a highlight.
#pragma once

#include "Jo/DrawTargetSurrogate.h"

// The last target on the way of the drawing that doesn't recolour it.
inline JOxDrawTarget& JOxBelowHighlight(JOxDrawTarget& target)
{
    JOxDrawTarget* lowest = &target;
    while (auto* surrogate = dynamic_cast<JOxDrawTargetSurrogate*>(lowest)) {
        if (!dynamic_cast<JOxDrawTargetSurrogate*>(surrogate->GetTarget()))
            break;
        lowest = surrogate->GetTarget();
    }
    return *lowest;
}
