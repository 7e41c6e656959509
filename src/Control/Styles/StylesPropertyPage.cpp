/*
 * Gives each page a tooltip control and carries its news outwards: an edit goes to the sheet
 * around the page, a command to the window that owns it. The tooltip control needs the page's
 * window, so OnInitDialog makes it, and PreTranslateMessage feeds it from then on.
 */
#include "Control/Styles/StylesPropertyPage.h"

#include "Control/Styles/StylesPropertySheet.h"
#include "Control/ValueEntry/EnhancedCtrls.h"

IMPLEMENT_DYNAMIC(QVxStylesPropertyPage, CPropertyPage)

BEGIN_MESSAGE_MAP(QVxStylesPropertyPage, CPropertyPage)
ON_MESSAGE(QVxEnhancedCtrls::SetFocusBack, HandleSetFocusBack)
END_MESSAGE_MAP()

BOOL QVxStylesPropertyPage::OnInitDialog()
{
    if (!m_toolTip.m_hWnd && m_toolTip.Create(this))
        m_toolTip.Activate(TRUE);
    return CPropertyPage::OnInitDialog();
}

BOOL QVxStylesPropertyPage::PreTranslateMessage(MSG* message)
{
    if (m_toolTip.m_hWnd)
        m_toolTip.RelayEvent(message);
    return CPropertyPage::PreTranslateMessage(message);
}

void QVxStylesPropertyPage::SetIsDirty(bool isDirty)
{
    // Only true climbs to the sheet. The sheet answers false by calling SetIsDirty(false) on its
    // pages, so passing false up as well would go round in circles.
    if (isDirty)
        if (auto* const sheet = dynamic_cast<QVxStylesPropertySheet*>(m_hWnd ? GetParent() : nullptr))
            sheet->SetIsDirty(true);
    TellEditor(ID_QV_STYLES_SET_DIRTY, &isDirty);
}

void QVxStylesPropertyPage::TellEditor(EStylesEditorCommand command, void* data)
{
    if (CWnd* const editor = m_hWnd ? GetParentOwner() : nullptr)
        editor->OnCmdMsg(command, CN_RELAYED_EVENT, data, nullptr);
}

LRESULT QVxStylesPropertyPage::HandleSetFocusBack(WPARAM id, LPARAM data)
{
    return QVxEnhancedCtrls::OnSetFocusHandler(this, UINT(id),
                                               reinterpret_cast<QVxEnhancedCtrls::EnhCtrlMsgData*>(data));
}
