#include "Control/ValueEntry/EnhancedCtrls.h"

#include "MFC/PropertySheet.h"

void QVxEnhancedCtrls::InitMsgData(EnhCtrlMsgData& data, double value, bool flag)
{
    data = {.value = value, .flag = flag};
}

LRESULT QVxEnhancedCtrls::OnSetFocusHandler(CDialog* dialog, UINT id, EnhCtrlMsgData* data)
{
    CWnd* item = dialog->GetDlgItem(static_cast<int>(id));
    data->handled = item != nullptr;
    if (item)
        item->SetFocus();
    return TRUE;
}

LRESULT QVxEnhancedCtrls::OnSetFocusHandler(CPropertyPage* page, UINT id, EnhCtrlMsgData* data)
{
    if (!page || !data) {
        if (data)
            data->handled = false;
        return FALSE;
    }
    // Another page may have come to the front meanwhile.
    auto* sheet = dynamic_cast<CPropertySheet*>(page->GetParent());
    const bool isElsewhere = sheet && data->window && sheet->IsChild(data->window) && !page->IsChild(data->window);
    if (isElsewhere && sheet->GetPageCount() > 1 && page->GetDlgItem(static_cast<int>(id)))
        sheet->SetActivePage(page);
    return OnSetFocusHandler(static_cast<CDialog*>(page), id, data);
}

LRESULT QVxEnhancedCtrls::OnSkipValidateHandler(CDialog* dialog, UINT, EnhCtrlMsgData* data)
{
    data->handled = true;
    data->skip = CWnd::GetFocus() && CWnd::GetFocus() == dialog->GetDlgItem(IDCANCEL);
    return TRUE;
}

bool QVxEnhancedCtrls::RecreateControl(CWnd* control, UINT id, CWnd* parent)
{
    CWnd* old = control && parent ? parent->GetDlgItem(static_cast<int>(id)) : nullptr;
    if (!old || old == control)
        return old != nullptr;
    CRect place;
    old->GetWindowRect(&place);
    parent->ScreenToClient(&place);
    const bool hadFocus = CWnd::GetFocus() == old;
    if (!control->CreateEx(old->GetExStyle(), GetClassName(old->m_hWnd), {}, old->GetStyle(), place, parent, id))
        return false;
    control->SetFont(old->GetFont());
    control->SetWindowPos(old, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    if (hadFocus)
        control->SetFocus();
    old->DestroyWindow();
    return true;
}
