#include "Layers/Commands/RequestsPage.h"

#include "Control/Styles/StylesEditorDialog.h"
#include "Layers/Commands/Editors/Resources.h"
#include "Windows/DialogWindow.h"
#include "ZOUI/UIUtil.h"

QVxStylesEditorDialog* QVxRequestsPage::GetStylesEditor() const
{
    return m_hWnd ? dynamic_cast<QVxStylesEditorDialog*>(GetParentOwner()) : nullptr;
}

// --- In the styles editor --------------------------------------------------------------------------------------------

void QVxRequestsSheet::InitPages()
{
    CPropertyPage* const page = GetActivePage();
    if (!page || !page->m_hWnd)
        return;
    page->UpdateData(FALSE);
    ShowStyle();
    page->Invalidate();
}

void QVxRequestsSheet::DiscardChanges()
{
    m_page.ClearRequests();
    SetIsDirty(false);
}

BOOL QVxRequestsSheet::OnInitDialog()
{
    return InitWithoutTabs();
}

// --- The sheet -------------------------------------------------------------------------------------------------------

void QVxRequestsPropertySheet::ApplyPageRequests()
{
    if (auto* const page = dynamic_cast<QVxRequestsPage*>(GetActivePage()))
        page->ApplyRequests();
}

void QVxRequestsPropertySheet::ClearPageRequests()
{
    if (auto* const page = dynamic_cast<QVxRequestsPage*>(GetActivePage()))
        page->ClearRequests();
}

BOOL QVxRequestsPropertySheet::OnInitDialog()
{
    ZOxUIUtil::InitSheet(this);
    const BOOL result = CPropertySheet::OnInitDialog();
    GetTabControl()->ShowWindow(SW_HIDE);
    return result;
}

CRect QVxRequestsPropertySheet::PageRect() const
{
    CRect rect;
    GetClientRect(rect);
    rect.DeflateRect(kBorder, kBorder);
    return rect;
}

// --- The dialog ------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxRequestsDlg, QVxDialog)
ON_BN_CLICKED(IDC_EDITORS_APPLY, OnApply)
END_MESSAGE_MAP()

QVxRequestsDlg::QVxRequestsDlg(UINT templateId, UINT placeholderId, std::unique_ptr<QVxRequestsPage> page)
    : QVxDialog(templateId), m_placeholderId(placeholderId), m_page(std::move(page))
{
    m_sheet.AddPage(m_page.get());
}

BOOL QVxRequestsDlg::OnInitDialog()
{
    const BOOL result = QVxDialog::OnInitDialog();
    ZOxUIUtil::InitDialog(this);
    m_sheet.Create(this, WS_CHILD | WS_VISIBLE | WS_TABSTOP, WS_EX_CONTROLPARENT);
    CRect place;
    GetDlgItem(m_placeholderId)->GetWindowRect(place);
    ScreenToClient(place);
    const CSize size = place.Size();
    place.InflateRect(QVxRequestsPropertySheet::kBorder, QVxRequestsPropertySheet::kBorder);
    m_sheet.MoveWindow(place);
    m_sheet.SetActivePage(0);
    m_page->MoveWindow(QVxRequestsPropertySheet::kBorder, QVxRequestsPropertySheet::kBorder, size.cx, size.cy);
    return result;
}

BOOL QVxRequestsDlg::PreTranslateMessage(MSG* message)
{
    if (message->message != WM_KEYDOWN || message->wParam != VK_ESCAPE || IsForControl(*message))
        return QVxDialog::PreTranslateMessage(message);
    PostMessage(WM_COMMAND, IDCANCEL);
    return TRUE;
}

void QVxRequestsDlg::OnOK()
{
    m_sheet.ApplyPageRequests(); // a failure has been told; the document's state is shown no more then
    QVxDialog::OnOK();
}

void QVxRequestsDlg::OnCancel()
{
    m_sheet.ClearPageRequests();
    QVxDialog::OnCancel();
}

void QVxRequestsDlg::OnApply()
{
    m_sheet.ApplyPageRequests();
}
