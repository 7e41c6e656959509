// The status bar: pane 0 holds the prompt or message, the others are indicators with an id.
#pragma once

#include "MFC/Wnd.h"

#include <vector>

class ZOxStatusBar : public CWnd
{
    DECLARE_DYNAMIC(ZOxStatusBar)
    DECLARE_MESSAGE_MAP()

public:
    static constexpr int kHeight = 22; // pixels

    BOOL SetPaneText(int index, std::wstring_view text, BOOL redraw = TRUE); // false when there is no such pane
    CString GetPaneText(int index) const;

    void InitIndicators(std::vector<UINT> ids); // the panes after the first; their texts start empty
    void SetIDText(UINT id, std::wstring_view text, BOOL redraw = TRUE);

    // While the heads-up display shows a tool tip, it keeps the message in pane 0 for itself.
    void LockHUDStatus(bool lock) { m_isHUDStatusLocked = lock; }
    bool IsHUDStatusLocked() const { return m_isHUDStatusLocked; }

    void OnPaint();

private:
    struct Pane
    {
        UINT id = 0;
        CString text;
    };

    std::vector<Pane> m_panes{1};
    bool m_isHUDStatusLocked = false;
};
