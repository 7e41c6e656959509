/*
 * Reports confirming and cancelling to the notify target, tracks the focused control, folds the
 * window at a divider and turns contextual commands into button clicks. OnInitDialog registers the
 * dialog as a command provider and OnDestroy withdraws it. The target may destroy the dialog while
 * it is being told, so OnOK and OnCancel are ordered around that call. NoteActiveControl, run in
 * idle turns, records the field to which a refused OnOK returns.
 */
#include "WJ/Dialog.h"

#include "MFC/CmdUI.h"

IMPLEMENT_DYNAMIC(QVxDialog, ZOxDialog)

BEGIN_MESSAGE_MAP(QVxDialog, ZOxDialog)
ON_WM_DESTROY()
END_MESSAGE_MAP()

QVxDialog::~QVxDialog()
{
    ZOxContextualCommands::Get().RemoveProvider(this);
}

BOOL QVxDialog::CreateModeless()
{
    return Create(m_templateId);
}

BOOL QVxDialog::OnInitDialog()
{
    m_toolTip.Create(this);
    ZOxContextualCommands::Get().AddProvider(this);
    return ZOxDialog::OnInitDialog();
}

BOOL QVxDialog::PreTranslateMessage(MSG* message)
{
    if (m_toolTip.m_hWnd)
        m_toolTip.RelayEvent(message);
    return ZOxDialog::PreTranslateMessage(message);
}

void QVxDialog::OnDestroy()
{
    ZOxContextualCommands::Get().RemoveProvider(this);
    ZOxDialog::OnDestroy();
}

void QVxDialog::OnOK()
{
    if (!UpdateData(TRUE))
        return;
    // The handle is copied because the target may destroy this object; after that no member may be
    // touched.
    const HWND self = m_hWnd;
    // Cleared before the call, since the target answers through StayOpen during it.
    m_staysOpen = false;
    NotifyTarget(DIALOG_CONFIRMED);
    if (!IsWindow(self))
        return;
    if (!m_staysOpen)
        EndDialog(IDOK);
    else if (CWnd* field = GetDlgItem(static_cast<int>(m_lastField)); field && GetFocus() == GetDlgItem(IDOK))
        GotoDlgCtrl(field); // who is refused goes on where he was
}

void QVxDialog::OnCancel()
{
    EndDialog(IDCANCEL);
    // Comes last, so nothing here touches the dialog once the target has heard.
    NotifyTarget(DIALOG_CANCELLED);
}

BOOL QVxDialog::NotifyTarget(UINT id, void* data)
{
    return m_notifyTarget && m_notifyTarget->OnCmdMsg(id, CN_RELAYED_EVENT, data, nullptr);
}

bool QVxDialog::OnIdle(int)
{
    NoteActiveControl();
    return false;
}

void QVxDialog::NoteActiveControl()
{
    const HWND focus = ::GetFocus();
    const auto id = m_hWnd && ::IsChild(m_hWnd, focus) ? static_cast<UINT>(::GetDlgCtrlID(focus)) : m_activeControl;
    // OK itself isn't recorded: going from field 1001 to OK leaves 1001 as the one to return to.
    if (id != IDOK)
        m_lastField = id;
    if (const UINT old = std::exchange(m_activeControl, id); old != id)
        OnActiveControlChange(old, id);
}

// --- More and less

void QVxDialog::ExpandDialog(UINT dividerId, BOOL expand)
{
    ExpandDialogWindow(dividerId, expand);
    m_isExpanded = expand;
}

void QVxDialog::ExpandDialogWindow(UINT dividerId, BOOL expand)
{
    // Only the height is restored, so a dialog moved while folded stays where it is. Folding a
    // window 400 high with its divider 250 below the top remembers 400 and leaves 250. Expanding
    // before any folding changes nothing.
    CRect window;
    GetWindowRect(&window);
    if (expand && !m_expandedRect.IsRectEmpty())
        window.bottom = window.top + m_expandedRect.Height();
    else if (const CWnd* divider = GetDlgItem(static_cast<int>(dividerId)); !expand && divider) {
        CRect place;
        divider->GetWindowRect(&place);
        if (window.bottom > place.top) // else it is folded already
            m_expandedRect = window;
        window.bottom = place.top;
        m_collapsedRect = window;
    }
    MoveWindow(window);
}

// --- Contextual commands

const QVxDialogContextualCommandPair* QVxDialog::FindCommand(UINT id) const
{
    // The result points into the table behind the span, so that table must outlive this call.
    const auto commands = GetContextualCommands();
    const auto found = std::ranges::find(commands, id, &QVxDialogContextualCommandPair::commandId);
    return found == commands.end() ? nullptr : &*found;
}

bool QVxDialog::IsCommandAvailable(UINT id)
{
    const QVxDialogContextualCommandPair* command = m_hWnd && IsWindowVisible() ? FindCommand(id) : nullptr;
    if (!command || !command->stateControlId)
        return command != nullptr;
    const CWnd* control = GetDlgItem(static_cast<int>(command->stateControlId));
    return control && control->IsWindowEnabled() && control->IsWindowVisible();
}

bool QVxDialog::ExecuteCommand(UINT id)
{
    if (!IsCommandAvailable(id))
        return false;
    // The click is handled before this call returns and may close the dialog, so nothing after it
    // uses a member.
    SendDlgItemMessage(static_cast<int>(FindCommand(id)->buttonId), BM_CLICK);
    return true;
}

bool QVxDialog::UpdateCommandUI(UINT id, CCmdUI* ui)
{
    const QVxDialogContextualCommandPair* command = FindCommand(id);
    if (!command || !IsWindowVisible())
        return false;
    ui->Enable(IsCommandAvailable(id));
    if (command->showsText) {
        CString text;
        GetDlgItemText(static_cast<int>(command->buttonId), text);
        ui->SetText(text.c_str());
    }
    return true;
}
