// Focus and text changes of value fields, which may wait until the current message has been handled.
#include "Control/ValueEntry/RealEditCtrlBase.h"
#include "Pravik/PropertyPanelTerm.h"
#include "Scene/Selector/SelectOther.h"
#include "Util/UIUtil.h"
#include "Windows/Controls/Edit.h"
#include "Windows/Controls/ListBox.h"
#include "Windows/Input.h"
#include "Windows/Message.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Util.h"

#include <algorithm>

void QVxUIUtil::SetHUDFieldFocusAndSelection(bool select, bool deferred)
{
    JEVxPropertyPanelTerm* panel = JEVxPropertyPanelTerm::Get();
    if (!panel)
        return;
    // While a preset is being applied, the focus is set at once even if the caller asked to defer
    // it.
    if (!deferred || panel->IsApplyingPreset()) {
        panel->_SetFocusToHUD(select);
        return;
    }
    // Only the flag is captured. The panel is fetched again when the worker runs, as it may be
    // gone by then.
    JAxAsyncProvider::StartAsyncWorker([select] {
        if (JEVxPropertyPanelTerm* later = JEVxPropertyPanelTerm::Get())
            later->_SetFocusToHUD(select);
    });
}

void QVxUIUtil::SetRVECFocus(QVxRealEditCtrlBase* edit, bool collapse, bool deferred)
{
    if (!edit)
        return;
    // The focus comes first, so that a selection made on gaining it is collapsed too.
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
    // The text is captured by value, since the caller's string may no longer exist when the worker
    // runs.
    if (edit)
        JAxAsyncProvider::StartAsyncWorker([edit, text] { edit->SetWindowText_Base(text); }, {edit});
}

// Field and view are captured now, so this has to be called while the field has the focus.
std::unique_ptr<MessageTranslator> QVxUIUtil::LeadKeysToField()
{
    return std::make_unique<MessageTranslator>([field = GetFocus(), view = ZOxUtil::GetActiveView()](MSG& key) {
        if (key.message < WM_KEYFIRST || key.message > WM_KEYLAST || !view || !IsWindowVisible(field))
            return false;
        const bool isInView = key.hwnd == view->m_hWnd;
        if (key.wParam == VK_ESCAPE) {
            // Escape goes to the view when pressed there or in a sibling of the field. A sibling
            // whose list is dropped keeps it, to close that list.
            const bool isBeside = GetAncestor(key.hwnd, GA_PARENT) == GetAncestor(field, GA_PARENT);
            if (!isInView && (!isBeside || SendMessage(key.hwnd, CB_GETDROPPEDSTATE, 0, 0)))
                return false;
            key.hwnd = view->m_hWnd;
            if (!view->PreTranslateMessage(&key))
                view->SendMessage(key.message, key.wParam, key.lParam);
            return true;
        }
        // He has clicked the view, or gone through the list of Select Other, which keeps only the keys for that.
        constexpr WPARAM kOfList[] = {VK_UP, VK_DOWN, VK_RETURN, VK_SHIFT, VK_CONTROL};
        const bool isInList = QVxSelectOther::Get().IsActive() && SendMessage(key.hwnd, CB_GETDROPPEDSTATE, 0, 0);
        // Moving the focus affects only later keys. This one is already addressed, so its window
        // is changed as well, or the first character would miss the field.
        if (isInView || (isInList && !std::ranges::count(kOfList, key.wParam))) {
            SetFocus(field);
            key.hwnd = field;
        }
        if (key.hwnd != field || key.message != WM_KEYDOWN)
            return false;
        // Ctrl+Z and Ctrl+Y give true when the field has nothing to undo; otherwise they pass on
        // to the field. TakeKey is asked first and may claim the key.
        const bool isUndo = (key.wParam == 'Z' || key.wParam == 'Y') && GetKeyState(VK_CONTROL) < 0;
        return QVxSelectOther::Get().TakeKey(int(key.wParam)) || (isUndo && !SendMessage(field, EM_CANUNDO, 0, 0));
    });
}
