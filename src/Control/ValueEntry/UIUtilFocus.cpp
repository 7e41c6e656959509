// Focus and text changes of value fields, which may wait until the current message has been handled.
#include "Control/ValueEntry/RealEditCtrlBase.h"
#include "Pravik/PropertyPanelTerm.h"
#include "Util/UIUtil.h"
#include "Windows/Input.h"
#include "Windows/Message.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Util.h"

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

std::unique_ptr<MessageTranslator> QVxUIUtil::LeadEscToView()
{
    return std::make_unique<MessageTranslator>([field = GetFocus()](MSG& message) {
        const bool isKey = message.message == WM_KEYDOWN || message.message == WM_KEYUP;
        if (isKey && message.wParam == VK_ESCAPE && message.hwnd == field)
            if (const ZOxView* view = ZOxUtil::GetActiveView())
                message.hwnd = view->m_hWnd;
        return false;
    });
}
