// The progress bar.
#pragma once

#include "Windows/Controls/CommonControls.h"
#include "Windows/Controls/Control.h"

class ProgressControl : public Control
{
public:
    using Control::Control;
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    void Paint(HDC dc, const RECT& client, HBRUSH background) override;
    int SetPosition(int position); // the old one

    int m_lower = 0;
    // Never below m_lower: the range messages raise it if need be, and std::clamp in SetPosition
    // relies on that order.
    int m_upper = 100;
    int m_position = 0;
    int m_step = 10;
};
