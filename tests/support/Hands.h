// What a user does with mouse and keyboard, also in modal windows.
#pragma once

#include "MFC/Wnd.h"
#include "Windows/Input.h"
#include "Windows/Question.h"

// Clicks that are apart in time, so that two of them are no double click.
inline void Click(const CWnd& window, CPoint client, std::initializer_list<int> heldKeys = {})
{
    Clock::Advance(1000);
    window.ClientToScreen(&client);
    for (const int key : heldKeys)
        Input::KeyDown(key);
    Input::Move(client);
    Input::Press();
    Input::Release();
    for (const int key : heldKeys)
        Input::KeyUp(key);
    PumpMessages();
}

inline void DoubleClick(const CWnd& window, CPoint client)
{
    Click(window, client);
    Input::Press();
    Input::Release();
    PumpMessages();
}

inline void Press(std::initializer_list<int> keys)
{
    for (const int key : keys) {
        Input::KeyDown(key);
        Input::KeyUp(key);
    }
    PumpMessages();
}

inline void Type(std::wstring_view text)
{
    Input::Type(text);
    PumpMessages();
}

// Works in the modal windows that open while it exists: takes the next action whenever one waits. A window that still
// waits after the last is an error.
class ModalActions
{
public:
    using Action = std::function<void(CWnd& window)>;

    explicit ModalActions(std::vector<Action> actions)
        : m_before(SetModalTurn([actions = std::move(actions), next = size_t(0)](HWND window) mutable {
              if (next == actions.size())
                  return false;
              actions[next++](*CWnd::FromHandle(window));
              return true;
          }))
    {
    }
    // Presses the keys, one whenever a window waits.
    explicit ModalActions(std::initializer_list<int> keys) : ModalActions(PressEach(keys)) {}
    ModalActions(const ModalActions&) = delete;
    ModalActions& operator=(const ModalActions&) = delete;
    ~ModalActions() { SetModalTurn(m_before); }

private:
    static std::vector<Action> PressEach(std::initializer_list<int> keys)
    {
        std::vector<Action> actions;
        for (const int key : keys)
            actions.push_back([key](CWnd&) { Press({key}); });
        return actions;
    }

    ModalTurn m_before;
};
