// Changes the debug numbers from the keyboard: Ctrl and a digit raises that one, with Shift it sinks. Add one to the
// common listeners of each document.
#pragma once

#include "Command/View/ViewTarget.h"

class QVxDebugHotkeyListener : public QVxViewTarget
{
    DECLARE_MESSAGE_MAP()

public:
    YUxTargetStatus OnActivate() override { return {}; }
    // The keys go on to the others.
    YUxTargetStatus OnKeyDown(YUxEvent* event);
    YUxTargetStatus OnKeyUp(YUxEvent* event);
};
