// The spin button: two arrows that step the number of its buddy, the control beside it.
#pragma once

#include "Windows/Controls/CommonControls.h"
#include "Windows/Controls/Control.h"

class SpinControl : public Control
{
public:
    using Control::Control;
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    void Paint(HDC dc, const RECT& client, HBRUSH background) override;

    bool Has(DWORD style) const { return (Style() & style) != 0; }
    HWND SetBuddy(HWND buddy);
    void SetPosition(int position); // also in the buddy
    int ReadPosition(BOOL* isError);
    void Step(int direction);
    int DirectionAt(POINT client) const; // 1: up or right, -1: down or left, 0: outside
    static LRESULT BuddyProcedure(HWND buddy, UINT message, WPARAM wParam, LPARAM lParam);

    HWND m_buddy = nullptr;
    WNDPROC m_buddyProcedure = nullptr; // while the arrow keys are taken from the buddy
    int m_lower = 100;                  // until someone tells a range, the upper arrow counts down
    int m_upper = 0;
    int m_position = 0;
    int m_base = 10;
    int m_pressed = 0; // the direction of the pressed arrow
};
