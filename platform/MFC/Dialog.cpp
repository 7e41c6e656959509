#include "MFC/Dialog.h"

#include "MFC/App.h"
#include "MFC/ExtensionModule.h"
#include "Windows/DialogWindow.h"
#include "Windows/ModalInput.h"
#include "Windows/Window.h"
#include "Windows/WindowTree.h"

IMPLEMENT_DYNAMIC(CDialog, CWnd)

BEGIN_MESSAGE_MAP(CDialog, CWnd)
ON_MESSAGE(WM_INITDIALOG, HandleInitDialog)
ON_COMMAND(IDOK, OnOK)
ON_COMMAND(IDCANCEL, OnCancel)
END_MESSAGE_MAP()

// --- Making --------------------------------------------------------------------------------------------------------

BOOL CDialog::Create(UINT templateId, CWnd* parent)
{
    m_templateId = templateId;
    const HMODULE module = AfxFindResourceHandle(templateId, RT_DIALOG);
    const auto dialog = FindDialogTemplate(module, templateId);
    return dialog && CreateIndirect(*dialog, parent ? parent : AfxGetMainWnd(), module);
}

BOOL CDialog::CreateIndirect(const DialogTemplate& dialog, CWnd* parent, HMODULE module)
{
    if (!CreateDialogWindow(dialog, module, parent ? parent->m_hWnd : nullptr,
                            [this](HWND window) { SubclassWindow(window); }))
        return FALSE;

    // A dialog without a place of its own stands in the middle of its parent.
    const bool isPlaced = dialog.x || dialog.y || dialog.style & (WS_CHILD | DS_ABSALIGN);
    if (!isPlaced || dialog.style & DS_CENTER)
        CenterWindow();
    const HWND first = ::GetNextDlgTabItem(m_hWnd, nullptr, FALSE);
    if (SendMessage(WM_INITDIALOG, WPARAM(first)) && first && !(dialog.style & WS_CHILD)) {
        // It may be hidden by now, or another radio button of its group ticked.
        constexpr DWORD needed = WS_VISIBLE | WS_TABSTOP;
        const bool isFit = (::GetWindowLongPtr(first, GWL_STYLE) & needed) == needed && ::IsWindowEnabled(first);
        FocusDialogControl(isFit ? first : ::GetNextDlgTabItem(m_hWnd, nullptr, FALSE));
    }
    if (m_hWnd && dialog.style & WS_VISIBLE)
        ShowWindow(SW_SHOW);
    return m_hWnd != nullptr;
}

BOOL CDialog::InitModalIndirect(const DialogTemplate& dialog, CWnd* parent)
{
    m_indirect = dialog;
    if (parent)
        m_pParentWnd = parent;
    return TRUE;
}

intptr_t CDialog::DoModal()
{
    const HMODULE module = AfxFindResourceHandle(m_templateId, RT_DIALOG);
    const auto dialog = m_indirect ? m_indirect : FindDialogTemplate(module, m_templateId);
    if (!dialog)
        return -1;

    CWnd* const parent = m_pParentWnd ? m_pParentWnd : AfxGetMainWnd();
    m_result.reset();
    try {
        const ModalInput modal;
        if (!CreateIndirect(*dialog, parent, module))
            m_result = -1;
        if (!m_result) { // nothing has ended the dialog while it was made
            ShowWindow(SW_SHOW);
            m_result = RunModalLoop();
        }
    } catch (...) {
        DestroyWindow();
        throw;
    }
    DestroyWindow();
    return *m_result;
}

void CDialog::EndDialog(int result)
{
    m_result = result;
    if (ContinueModal())
        EndModalLoop(result);
    else
        ShowWindow(SW_HIDE);
}

// --- Behaviour -----------------------------------------------------------------------------------------------------

LRESULT CDialog::HandleInitDialog(WPARAM, LPARAM)
{
    return OnInitDialog();
}

BOOL CDialog::OnInitDialog()
{
    UpdateData(FALSE);
    return TRUE;
}

void CDialog::OnOK()
{
    if (UpdateData(TRUE))
        EndDialog(IDOK);
}

void CDialog::OnCancel()
{
    EndDialog(IDCANCEL);
}

// Also as a page of its tabs.
static bool IsInDialog(HWND window)
{
    const HWND around = GetAncestor(window, GA_PARENT);
    return around && (GetClassName(around) == kDialogClass || IsInDialog(around));
}

// A dialog inside another one leaves Tab, Enter and Esc to that.
BOOL CDialog::PreTranslateMessage(MSG* message)
{
    return CWnd::PreTranslateMessage(message) || (!IsInDialog(m_hWnd) && PreTranslateInput(message));
}

// Commands that the dialog has no handler for go on to its owner and to the application.
BOOL CDialog::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    if (CWnd::OnCmdMsg(id, code, extra, info))
        return TRUE;
    const bool isCommand = code == CN_COMMAND || code == CN_UPDATE_COMMAND_UI;
    constexpr UINT kFirstCommand = 0x8000, kFirstSystemCommand = 0xF000; // below are the ids of controls
    if (!isCommand || id < kFirstCommand || id >= kFirstSystemCommand)
        return FALSE;
    if (CWnd* const owner = GetParent(); owner && owner->OnCmdMsg(id, code, extra, info))
        return TRUE;
    CWinThread* const thread = AfxGetThread();
    return thread && thread->OnCmdMsg(id, code, extra, info);
}

void CDialog::MapDialogRect(RECT* rect) const
{
    ::MapDialogRect(m_hWnd, rect);
}

UINT CDialog::GetDefID() const
{
    return static_cast<UINT>(SendMessage(DM_GETDEFID));
}
