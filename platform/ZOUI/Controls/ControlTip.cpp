/*
 * Shows tips in two ways: over watched controls as the mouse rests there, or at a place that the
 * caller sets until Hide. The window is created on first use, and the text is fetched when the tip
 * needs it.
 */
#include "ZOUI/Controls/ControlTip.h"

BEGIN_MESSAGE_MAP(ZOxControlTip, CToolTipCtrl)
ON_NOTIFY_REFLECT(TTN_NEEDTEXT, OnNeedText)
END_MESSAGE_MAP()

static constexpr uintptr_t kTrackedTool = 1;

// The tip is asked itself, not the control's parent.
void ZOxControlTip::AddToolFor(uintptr_t id, UINT flags, HWND owner)
{
    if (!m_hWnd)
        Create(CWnd::FromHandle(owner));
    TOOLINFO tool;
    tool.uFlags = flags;
    tool.hwnd = m_hWnd;
    tool.uId = id;
    tool.lpszText = LPSTR_TEXTCALLBACK;
    SendMessage(TTM_ADDTOOL, 0, LPARAM(&tool));
}

void ZOxControlTip::WatchOver(HWND control)
{
    // The tool is the control's window itself, and the tip subclasses it to see its mouse
    // messages.
    AddToolFor(reinterpret_cast<uintptr_t>(control), TTF_IDISHWND | TTF_SUBCLASS, control);
}

void ZOxControlTip::ShowAt(CPoint screen, CWnd* of)
{
    if (!m_hWnd)
        AddToolFor(kTrackedTool, TTF_TRACK, of->m_hWnd);
    TOOLINFO tool;
    tool.hwnd = m_hWnd;
    // Window and id must match those given to AddToolFor, or the tool isn't found.
    tool.uId = kTrackedTool;
    SendMessage(TTM_TRACKPOSITION, 0, MAKELPARAM(screen.x, screen.y));
    SendMessage(TTM_TRACKACTIVATE, TRUE, LPARAM(&tool));
}

void ZOxControlTip::Hide()
{
    if (m_hWnd)
        SendMessage(TTM_TRACKACTIVATE, FALSE);
}

void ZOxControlTip::OnNeedText(NMHDR* header, LRESULT* result)
{
    // Kept in a member because the tip gets only a pointer, which must hold after this returns.
    m_text = m_getText();
    reinterpret_cast<NMTTDISPINFO*>(header)->lpszText = m_text.data();
    *result = 0;
}
