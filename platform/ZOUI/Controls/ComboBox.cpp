/*
 * Widens the drop-down list to its content when asked to, and supplies a tip with the box's text.
 */
#include "ZOUI/Controls/ComboBox.h"

#include "ZOUI/UIUtil.h"

IMPLEMENT_DYNAMIC(ZOxComboBox, CComboBox)
IMPLEMENT_DYNAMIC(ZOxComboBoxWithTip, ZOxComboBox)

BEGIN_MESSAGE_MAP(ZOxComboBox, CComboBox)
ON_CONTROL_REFLECT(CBN_DROPDOWN, OnDropDown)
END_MESSAGE_MAP()

BOOL ZOxComboBox::OnDropDown()
{
    if (m_fitsList)
        ZOxUIUtil::SizeDroplistWidthToContent(this, GetAdditionalListBoxWidth());
    return FALSE; // the parent hears of it too
}

LRESULT ZOxComboBoxWithTip::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // WatchOver creates the tip's window, so this runs once. An edit field is a window of its own
    // that takes the mouse, so it is watched too.
    if (message == WM_SETCURSOR && !m_tip.m_hWnd) { // the mouse is here for the first time
        COMBOBOXINFO info;
        GetComboBoxInfo(&info);
        m_tip.WatchOver(m_hWnd);
        if (info.hwndItem)
            m_tip.WatchOver(info.hwndItem);
    }
    return ZOxComboBox::WindowProc(message, wParam, lParam);
}

CString ZOxComboBoxWithTip::GetTipText() const
{
    CString text;
    // Without a chosen entry, what was typed counts.
    if (const int chosen = GetCurSel(); chosen >= 0)
        GetLBText(chosen, text);
    else
        GetWindowText(text);
    COMBOBOXINFO info;
    GetComboBoxInfo(&info);
    // In a field 100 pixels wide, a text of 99 counts as cut off and one of 98 doesn't.
    const bool isCutOff = ZOxUIUtil::PixelsFromText(this, text) > CRect(info.rcItem).Width() - 2;
    return m_showsAlways || isCutOff ? text : CString();
}
