// The status bar: pane 0 holds the prompt of what runs, the others are indicators with an id.
#pragma once

#include "MFC/Wnd.h"

#include <memory>
#include <vector>

class ZOxStatusBar : public CWnd
{
    DECLARE_DYNAMIC(ZOxStatusBar)
    DECLARE_MESSAGE_MAP()

public:
    static constexpr int kHeight = 22; // pixels

    BOOL SetPaneText(int index, std::wstring_view text, BOOL redraw = TRUE); // false when there is no such pane
    CString GetPaneText(int index) const;

    // What the user is to read now, such as what a command has done: it stands in front of the prompt until he clicks,
    // presses a key or starts a command. Prompts go on changing behind it. An empty one takes it away.
    void ShowNotice(std::wstring_view text);
    const CString& GetNotice() const { return m_notice; }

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
    CString m_notice;
    std::unique_ptr<MessageTranslator> m_noticeEnd; // while there is one
    bool m_isHUDStatusLocked = false;
};
