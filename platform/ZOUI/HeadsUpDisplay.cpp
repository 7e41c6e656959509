/*
 * Keeps one text, its holder and the conditions for showing it, and mirrors them in a tracking
 * tooltip that follows the cursor. The setters change a member and then call Update(), which
 * brings the tooltip in line with the state. Mouse moves bypass it and only shift the tip.
 */
#include "ZOUI/HeadsUpDisplay.h"

#include "ZOSrv/Preferences.h"
#include "ZOSrv/Util.h"
#include "ZOUI/MainFrame.h"
#include "ZOUI/Util.h"
#include "ZOUI/View.h"

namespace {

constexpr CPoint kCursorOffset{16, 20};
constexpr uintptr_t kToolId = 1;

} // namespace

ZOxHeadsUpDisplay* ZOxHeadsUpDisplay::GetHeadsUpDisplay()
{
    static ZOxHeadsUpDisplay display;
    return &display;
}

ZOxHeadsUpDisplay::ZOxHeadsUpDisplay()
    : m_showsPrompts(KAxUtil::GetPreferences()->GetHUDPreferences()->GetHUDShowPrompting())
{
}

void ZOxHeadsUpDisplay::InitHeadsUpDisplay(const CString& text, ZOxHeadsUpDisplayCallback* callback)
{
    m_text = text;
    m_callback = callback;
    Update();
}

bool ZOxHeadsUpDisplay::CancelHUD(ZOxHeadsUpDisplayCallback* callback)
{
    // The pointer is only compared, so a late cancel can't remove a text that another holder has
    // put up since.
    if (callback != m_callback)
        return false;
    InitHeadsUpDisplay({}, nullptr);
    return true;
}

bool ZOxHeadsUpDisplay::HUDDisplayable() const
{
    return m_disabled == 0 && m_showsPrompts && !m_text.IsEmpty();
}

void ZOxHeadsUpDisplay::SetShowCommandPrompting(bool show)
{
    m_showsPrompts = show;
    Update();
}

void ZOxHeadsUpDisplay::DisableHUD()
{
    ++m_disabled;
    Update();
}

void ZOxHeadsUpDisplay::ReEnableHUD()
{
    // Must pair with DisableHUD(): the display shows only at a count of exactly 0.
    --m_disabled;
    Update();
}

void ZOxHeadsUpDisplay::UpdateCursorPositionViaMouseMove(ZOxView* view, CPoint point)
{
    view->ClientToScreen(&point);
    // Kept even without a tip window, so that Update() can place the tip once it exists.
    m_place = point + kCursorOffset;
    if (m_tip.m_hWnd)
        m_tip.SendMessage(TTM_TRACKPOSITION, 0, MAKELPARAM(m_place.x, m_place.y));
}

void ZOxHeadsUpDisplay::Update()
{
    CWnd* frame = ZOxUtil::GetMainFrameWindow();
    if (!frame || (!m_tip.m_hWnd && !m_tip.Create(frame)))
        return;
    TOOLINFO tool;
    tool.uFlags = TTF_TRACK;
    tool.hwnd = frame->m_hWnd;
    tool.uId = kToolId;
    tool.lpszText = m_text.GetBuffer();
    // Removing the tool first makes the new text replace the old one.
    m_tip.SendMessage(TTM_DELTOOL, 0, LPARAM(&tool));
    m_tip.SendMessage(TTM_ADDTOOL, 0, LPARAM(&tool));
    m_tip.SendMessage(TTM_TRACKPOSITION, 0, MAKELPARAM(m_place.x, m_place.y));
    m_tip.SendMessage(TTM_TRACKACTIVATE, HUDDisplayable(), LPARAM(&tool));
}
