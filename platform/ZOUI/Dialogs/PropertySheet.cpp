/*
 * Sets up a property sheet before the base class initialises it, and answers questions for help
 * with regard to the active page.
 */
#include "ZOUI/Dialogs/PropertySheet.h"

#include "ZOUI/UIUtil.h"

IMPLEMENT_DYNAMIC(ZOxPropertyPage, QojPropertyPage)
IMPLEMENT_DYNAMIC(ZOxPropertySheet, CPropertySheet)

BEGIN_MESSAGE_MAP(ZOxPropertySheet, CPropertySheet)
ON_WM_SYSCOMMAND()
ON_WM_HELPINFO()
END_MESSAGE_MAP()

BOOL ZOxPropertySheet::OnInitDialog()
{
    ModifyStyleEx(WS_EX_CONTEXTHELP, 0);
    ZOxUIUtil::InitSheet(this);
    return CPropertySheet::OnInitDialog();
}

void ZOxPropertySheet::OnSysCommand(UINT command, LPARAM place)
{
    // Set before the base class handles the command, so that the OnHelpInfo that follows finds it.
    if (command == SC_CONTEXTHELP)
        m_isContextHelp = TRUE;
    CPropertySheet::OnSysCommand(command, place);
}

BOOL ZOxPropertySheet::OnHelpInfo(HELPINFO* info)
{
    return ZOxUIUtil::PropertySheetHelpInfo(info, m_isContextHelp, GetActivePage());
}
