// Focus and text changes of value fields that wait until the current message has been handled.
#include "Control/ValueEntry/RealEditCtrlBase.h"
#include "Pravik/PropertyPanelTerm.h"
#include "Util/UIUtil.h"

void QVxUIUtil::SetHUDFieldFocusAndSelection(bool select, bool deferred)
{
    JEVxPropertyPanelTerm* panel = JEVxPropertyPanelTerm::Get();
    if (!panel)
        return;
    if (!deferred || panel->IsApplyingPreset()) {
        panel->_SetFocusToHUD(select);
        return;
    }
    JAxAsyncProvider::StartAsyncWorker([select] {
        if (JEVxPropertyPanelTerm* later = JEVxPropertyPanelTerm::Get())
            later->_SetFocusToHUD(select);
    });
}

void QVxUIUtil::SetRVECFocus(QVxRealEditCtrlBase* edit, bool collapse, bool deferred)
{
    if (!edit)
        return;
    const auto apply = [edit, collapse] {
        edit->SetFocus_Base();
        if (collapse)
            edit->CollapseSelection();
    };
    if (deferred)
        JAxAsyncProvider::StartAsyncWorker(apply, {edit});
    else
        apply();
}

void QVxUIUtil::SetRVECTextAsync(QVxRealEditCtrlBase* edit, const std::wstring& text)
{
    if (edit)
        JAxAsyncProvider::StartAsyncWorker([edit, text] { edit->SetWindowText_Base(text); }, {edit});
}
