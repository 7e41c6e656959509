/*
 * Lets the user change a label in place, with an edit control whose window procedure is replaced
 * while it lives. Enter or a loss of focus accepts the text and Escape drops it; each way leads
 * through End, which reports once.
 */
#include "Windows/Controls/LabelEditor.h"

#include "Windows/Controls/ControlClasses.h"
#include "Windows/Controls/Edit.h"

#include <utility>

HWND LabelEditor::Begin(HWND owner, HFONT font, const RECT& label, const std::wstring& text, Done done)
{
    End(true);
    m_edit = CreateWindowEx(0, WC_EDIT, text, WS_CHILD | WS_VISIBLE | WS_BORDER | ES_AUTOHSCROLL, label.left, label.top,
                            label.right - label.left, label.bottom - label.top, owner);
    m_done = std::move(done);
    SendMessage(m_edit, WM_SETFONT, WPARAM(font), FALSE);
    // The pointer must be stored before the procedure is replaced, because Procedure looks up its
    // editor with it on every message.
    SetWindowLongPtr(m_edit, GWLP_USERDATA, intptr_t(this));
    m_editProcedure = WNDPROC(SetWindowLongPtr(m_edit, GWLP_WNDPROC, intptr_t(&Procedure)));
    SetFocus(m_edit);
    SendMessage(m_edit, EM_SETSEL, 0, -1);
    return m_edit;
}

void LabelEditor::End(bool isAccepted)
{
    if (!m_edit)
        return;
    // Destroying the edit takes its focus away, which would end it again.
    const HWND edit = std::exchange(m_edit, nullptr);
    // Moved out first and called last, so the callback may begin another edit without having its
    // own Done overwritten.
    const Done done = std::move(m_done);
    const std::wstring text = GetWindowText(edit);
    const bool hadFocus = GetFocus() == edit;
    const HWND owner = GetParent(edit);
    DestroyWindow(edit);
    if (hadFocus)
        SetFocus(owner);
    done(isAccepted ? std::optional(text) : std::nullopt);
}

LRESULT LabelEditor::Procedure(HWND edit, UINT message, WPARAM wParam, LPARAM lParam)
{
    auto& editor = *reinterpret_cast<LabelEditor*>(GetWindowLongPtr(edit, GWLP_USERDATA));
    const WNDPROC procedure = editor.m_editProcedure;
    if (editor.m_edit == edit) {
        switch (message) {
        // Without this a dialog would take Enter and Escape for its own buttons.
        case WM_GETDLGCODE:
            return DLGC_WANTALLKEYS | DLGC_HASSETSEL;
        case WM_KEYDOWN:
            if (wParam != VK_RETURN && wParam != VK_ESCAPE)
                break;
            editor.End(wParam == VK_RETURN);
            return 0;
        case WM_KILLFOCUS:
            editor.End(true);
            return 0;
        }
    }
    return CallWindowProc(procedure, edit, message, wParam, lParam);
}
