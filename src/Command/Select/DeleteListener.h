// Lets the Delete key run the Delete command.
#pragma once

#include "ZOUI/Command/EventTarget.h"

class QVxDeleteListener : public ZOxEventTarget
{
    DECLARE_MESSAGE_MAP()

public:
    void OnTerminate(int64_t reason) override { m_view = nullptr; }

    YUxTargetStatus OnKeyDown(YUxEvent* event);
    YUxTargetStatus OnKeyUp(YUxEvent* event);

private:
    const CWnd* m_view = nullptr; // in which the key went down; only compared
};
