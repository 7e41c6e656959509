// A window for the controls of a test.
#pragma once

#include "Hands.h"
#include "Windows/Notify.h"

// Remembers what its controls tell it, unless they have handled it themselves.
class Stage : public CWnd
{
public:
    Stage()
    {
        // Nothing that was pressed before, and no real time, reaches the window, not even while it
        // is created.
        Input::Reset();
        Clock::Set(0);
        CreateEx(0, AfxRegisterWndClass(0), L"Stage", WS_POPUP | WS_VISIBLE, CRect(0, 0, 400, 300), nullptr, 0);
        PumpMessages();
    }
    ~Stage() override
    {
        // Done here, since in the destructor of the base the overrides below would no longer be
        // called.
        DestroyWindow();
        Clock::UseRealTime();
    }

    // Empties the list, so each call gives only the codes since the last one.
    std::vector<int> TakeCodes() { return std::exchange(m_codes, {}); }

    std::vector<int> ignored; // codes that aren't remembered
    // Asked only for notifications that nobody has handled; without it the result is 0.
    std::function<LRESULT(NMHDR*)> answer;

protected:
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
    {
        if (!CWnd::OnCommand(wParam, lParam))
            Remember(HIWORD(wParam));
        return TRUE;
    }
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override
    {
        if (CWnd::OnNotify(wParam, lParam, result))
            return TRUE;
        auto* header = reinterpret_cast<NMHDR*>(lParam);
        // Remembered before the answer, so codes that the answer itself sets off come later.
        Remember(header->code);
        *result = answer ? answer(header) : 0;
        return TRUE;
    }

private:
    void Remember(int code)
    {
        if (std::ranges::find(ignored, code) == ignored.end())
            m_codes.push_back(code);
    }

    std::vector<int> m_codes;
};
