// A tool tip that asks for its text whenever it is about to show.
#pragma once

#include "MFC/ToolTipCtrl.h"

#include <functional>

class ZOxControlTip : public CToolTipCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    explicit ZOxControlTip(std::function<CString()> text) : m_getText(std::move(text)) {}

    void WatchOver(HWND control);         // shows when the mouse rests there
    void ShowAt(CPoint screen, CWnd* of); // at once, until it is hidden
    void Hide();

private:
    void AddToolFor(uintptr_t id, UINT flags, HWND owner);
    void OnNeedText(NMHDR* header, LRESULT* result);

    std::function<CString()> m_getText;
    CString m_text; // the tip reads it after the answer
};
