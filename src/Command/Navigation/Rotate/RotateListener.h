// Turns the view while F4 is held, whatever command runs. Add one to the common listeners of each document.
#pragma once

#include "Command/Navigation/Rotate/RotateTarget.h"

class QVxRotateListener : public QVxRotateTarget
{
    DECLARE_MESSAGE_MAP()

public:
    int GetContextMenuId() override { return -1; }

    YUxTargetStatus OnKeyDown(YUxEvent* event);
    YUxTargetStatus OnKeyUp(YUxEvent* event);

protected:
    YUxTargetStatus OnInterrupted() override;
};
