// The tool tip: a small window that shows the text of the tool under the resting mouse.
#pragma once

#include "Windows/Controls/CommonControls.h"
#include "Windows/Controls/Control.h"

#include <optional>

class ToolTipControl : public Control
{
public:
    explicit ToolTipControl(HWND window) : Control(window) {}
    ~ToolTipControl() override;
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    struct Tool
    {
        TOOLINFOW info;
        std::wstring text;
        bool asksForText = false;
    };

    void Paint(HDC dc, const RECT& client, HBRUSH background) override;
    std::optional<LRESULT> OnToolMessage(UINT message, WPARAM wParam, LPARAM lParam);

    void Write(const TOOLINFOW& from, Tool& tool);
    void Read(const Tool& tool, TOOLINFOW& into);
    Tool* Find(const TOOLINFOW& key);
    Tool* ToolAt(HWND window, POINT client);
    std::wstring TextOf(const Tool& tool);

    void OnMouse(HWND window, UINT message, POINT screen);
    void Show(const Tool& tool, POINT place);
    void Hide();
    void WatchMouse(); // wherever it goes, from now on
    static LRESULT MouseHook(int code, WPARAM wParam, LPARAM lParam);

    std::vector<Tool> m_tools;
    uintptr_t m_currentId = 0; // of the tool that is shown, or that waits to be
    HWND m_currentWindow = nullptr;
    bool m_isActive = true;
    bool m_isWatching = false;
    int m_maxWidth = -1; // -1: one line
    UINT m_initialDelay = 500;
    UINT m_visibleTime = 5000;
    POINT m_trackPosition;
};
