/*
 * Hands keys typed over a view to the fields of its running command. FindWindows lists the windows
 * in order of precedence, and FindValue picks the field inside one. PassKeyToFields takes the
 * first window with a fitting control, focuses it and sends text on to it.
 */
#include "ZOUI/Frame/FieldsBesideView.h"

#include "MFC/Edit.h"
#include "Pravik/PresetEdit.h"
#include "Pravik/RealEditWnd.h"
#include "Windows/DialogWindow.h"
#include "Windows/Input.h"
#include "ZOUI/Command/Command.h"
#include "ZOUI/Command/State.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/MiniToolbar/MiniToolbarWindow.h"

#include <cwctype>

namespace {
// Those in which the running command asks: the innermost step's first, then the toolbars, the front ones first.
std::vector<HWND> FindWindows(const ZOxView& view)
{
    std::vector<HWND> windows;
    if (ZOxCommand* command = view.GetActiveCommand())
        for (const ZOxState* step : command->GetRunningStates())
            if (const CWnd* dialog = step->GetDialogBesideView())
                windows.push_back(dialog->m_hWnd);
    for (const HWND window : GetChildWindows(nullptr))
        if (const auto* toolbar = dynamic_cast<MiniToolbarWindow*>(CWnd::FromHandlePermanent(window));
            toolbar && toolbar->GetView() == &view)
            windows.push_back(window);
    // A hidden or disabled window would otherwise swallow the key before a usable one gets its
    // turn.
    std::erase_if(windows, [](HWND window) { return !IsWindowVisible(window) || !IsWindowEnabled(window); });
    return windows;
}

// Other texts, such as the name of what is made, wait for nothing.
bool TakesValue(HWND control)
{
    CWnd* field = CWnd::FromHandlePermanent(control);
    // A plain edit field counts only directly inside a mini toolbar; elsewhere it may hold some
    // other text.
    return dynamic_cast<JEVxPresetEdit*>(field) || dynamic_cast<JEVxEdit*>(field) ||
           (dynamic_cast<CEdit*>(field) && dynamic_cast<MiniToolbarWindow*>(field->GetParent()));
}

// Where the user was last, or the next one from there.
HWND FindValue(HWND window)
{
    const HWND last = GetLastFocus(window);
    if (TakesValue(last) && IsWindowVisible(last) && IsWindowEnabled(last))
        return last;
    const HWND start = GetNextDlgTabItem(window, last, FALSE);
    HWND control = start;
    while (control && !TakesValue(control)) {
        control = GetNextDlgTabItem(window, control, FALSE);
        // GetNextDlgTabItem wraps around, so being back at the start means that no control takes a
        // value. Without this test the loop would not end.
        if (control == start)
            return nullptr;
    }
    return control;
}
} // namespace

bool IsForFields(const MSG& key)
{
    // GetKeyState is negative while a key is held, so Ctrl+Tab is left out. iswgraph rejects
    // spaces and control characters, such as those from Enter and Backspace.
    const bool isTab = key.message == WM_KEYDOWN && key.wParam == VK_TAB && GetKeyState(VK_CONTROL) >= 0;
    return isTab || (key.message == WM_CHAR && std::iswgraph(wint_t(key.wParam)));
}

bool PassKeyToFields(const ZOxView& view, const MSG& key)
{
    if (!IsForFields(key))
        return false;
    const bool isText = key.message == WM_CHAR;
    for (const HWND window : FindWindows(view)) {
        // In a toolbar Tab goes to a value field too; in a dialog it steps on from the last focus,
        // or back with Shift.
        const bool isToolbar = dynamic_cast<MiniToolbarWindow*>(CWnd::FromHandlePermanent(window));
        const HWND control = isText || isToolbar
                                 ? FindValue(window)
                                 : GetNextDlgTabItem(window, GetLastFocus(window), GetKeyState(VK_SHIFT) < 0);
        if (!control)
            continue;
        FocusDialogControl(control); // what is typed replaces the value
        // Tab has done its work by moving the focus; only a character has to be delivered.
        if (isText)
            SendMessage(control, key.message, key.wParam, key.lParam);
        return true;
    }
    return false;
}
