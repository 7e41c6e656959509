/*
 * Runs a command's panel and turns its buttons into an end record and a posted message for the
 * command's target. OK and Apply first go through PrepareCommit, Cancel skips it; each then fills
 * the record kept in the dialog state, which reports it later. A provider shared by the panels
 * turns contextual commands into button clicks, so these take the same path. After
 * DisconnectCmdTarget the handlers leave the record alone.
 */
#include "Control/Hosted/UIMDialog.h"

#include "Control/Hosted/UIMDialogState.h"
#include "MFC/App.h"
#include "MFC/CmdUI.h"
#include "Pravik/SelectButton.h"
#include "Windows/Text/TypedNumber.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Interaction/Command.h"
#include "pkge232/Geometry3d.h"

// --- Contextual commands ---------------------------------------------------------------------------------------------

QVxUIMDialogContextualCommandsProvider::QVxUIMDialogContextualCommandsProvider()
{
    ZOxContextualCommands::Get().AddProvider(this);
}

QVxUIMDialogContextualCommandsProvider::~QVxUIMDialogContextualCommandsProvider()
{
    ZOxContextualCommands::Get().RemoveProvider(this);
}

void QVxUIMDialogContextualCommandsProvider::Register(QVxUIMDialog* dialog)
{
    if (std::ranges::find(m_dialogs, dialog) == m_dialogs.end())
        m_dialogs.push_back(dialog);
}

namespace {
JEVxWnd* GetStateControl(const QVxUIMDialog& dialog, const QVxDialogContextualCommandPair& entry)
{
    return entry.stateControlId ? dialog.GetItem(int(entry.stateControlId)) : nullptr;
}
} // namespace

// Goes through the panels in the order of their registration. A panel whose state control is
// missing or hidden is passed over, and a later panel can still serve the command. The entry
// returned points into the panel's own table, so GetContextualCommands must give a span over
// storage that outlasts the call.
QVxUIMDialogContextualCommandsProvider::Found QVxUIMDialogContextualCommandsProvider::FindDialogEntry(UINT id) const
{
    for (QVxUIMDialog* dialog : m_dialogs) {
        if (!dialog->m_hWnd || !dialog->IsWindowVisible())
            continue;
        const auto entries = dialog->GetContextualCommands();
        const auto entry = std::ranges::find(entries, id, &QVxDialogContextualCommandPair::commandId);
        if (entry == entries.end())
            continue;
        const JEVxWnd* control = GetStateControl(*dialog, *entry);
        if (!entry->stateControlId || (control && control->IsWindowVisible()))
            return {dialog, &*entry};
    }
    return {};
}

bool QVxUIMDialogContextualCommandsProvider::ExecuteCommand(UINT id)
{
    const auto [dialog, entry] = FindDialogEntry(id);
    if (!entry)
        return false;
    // Marked before the click, because the click can run OnOK, OnApply or OnCancel, which add the
    // reason to the same record.
    dialog->OnMarkingMenuInteraction();
    if (JEVxWnd* control = GetStateControl(*dialog, *entry))
        control->SetFocus();
    dialog->DlgClickButton(int(entry->buttonId));
    return true;
}

bool QVxUIMDialogContextualCommandsProvider::UpdateCommandUI(UINT id, CCmdUI* ui)
{
    const auto [dialog, entry] = FindDialogEntry(id);
    if (!entry)
        return false;
    const JEVxWnd* button = dialog->GetItem(int(entry->buttonId));
    // With a state control, that control decides whether the command is enabled and the button
    // gives the check mark. Without one the button decides alone and the check is left as it was.
    if (const JEVxWnd* control = GetStateControl(*dialog, *entry)) {
        ui->Enable(control->IsWindowEnabled());
        ui->SetCheck(button ? int(button->SendMessage(BM_GETCHECK)) : 0);
    } else
        ui->Enable(button && button->IsWindowEnabled());
    if (entry->showsText && button) {
        CString text;
        button->GetWindowText(text);
        ui->SetText(text.c_str());
    }
    return true;
}

// --- The panel -------------------------------------------------------------------------------------------------------

QVxUIMDialog::QVxUIMDialog(std::wstring name, UINT templateId, CCmdTarget* target)
    : JEVxDialog(std::move(name), templateId), m_target(target), m_state(dynamic_cast<QVxUIMDialogState*>(target))
{
    // A second panel for the same state takes over this link; DisconnectCmdTarget of the first
    // then leaves it alone.
    if (m_state)
        m_state->m_dialog = this;
}

QVxUIMDialog::~QVxUIMDialog()
{
    GetContextualCommandsProvider().Unregister(this);
    // Cut before Close, so that nothing Close sets off here reaches the state or the target.
    DisconnectCmdTarget();
    Close();
}

void QVxUIMDialog::DisconnectCmdTarget()
{
    if (m_state && m_state->m_dialog == this)
        m_state->m_dialog = nullptr;
    m_state = nullptr;
    m_target = nullptr;
}

QVxUIMDialogContextualCommandsProvider& QVxUIMDialog::GetContextualCommandsProvider()
{
    static QVxUIMDialogContextualCommandsProvider provider;
    return provider;
}

int QVxUIMDialog::Create()
{
    // Remembered for PrepareCommit, because another document may be active by then.
    m_document = KAxDocUtil::GetActiveDocument();
    if (!JEVxDialog::Create())
        return 0;
    if (!WAxCommand::GetFromFWCommand(dynamic_cast<ZOxCommand*>(m_target)))
        PostCreated(); // an interaction command says itself when it is ready
    GetContextualCommandsProvider().Register(this);
    return 1;
}

ZOxSceneDoc* QVxUIMDialog::GetDocumentHandle() const
{
    return KAxDocUtil::GetActiveDocument();
}

void QVxUIMDialog::GetHUDPosition(double& vertical, double& horizontal)
{
    PkGePoint3d point;
    GetHUDModelPosition(point);
    ComputeHUDScreenPosition(vertical, horizontal, GetDocumentHandle(), point);
}

// --- Numbers in its items --------------------------------------------------------------------------------------------

bool QVxUIMDialog::GetDlgItemFloat(UINT id, float& value) const
{
    CString text;
    GetDlgItemText(int(id), text);
    text.Trim();
    if (text.IsEmpty())
        return false;
    value = float(std::wcstod(WithDecimalPoint(text).c_str(), nullptr));
    // wcstod gives 0 for text that is no number, so a 0 counts when the text starts with that
    // digit: "0.0" gives true, "abc" false. The value is written in both cases.
    return value != 0 || text[0] == L'0';
}

void QVxUIMDialog::SetDlgItemFloat(UINT id, float value)
{
    CString text;
    text.Format(L"%f", value);
    SetDlgItemText(int(id), text);
}

// --- Messages of its items -------------------------------------------------------------------------------------------

BOOL QVxUIMDialog::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    // A handler below may destroy the panel. Its serial tells afterwards whether the members may
    // still be used; if not, the message counts as handled.
    const uint64_t serial = GetSerial();
    // MFC packs a WM_NOTIFY with the notification code in the low word and the message in the high
    // word, and passes an AFX_NOTIFY as extra.
    if (code == int(MAKEWPARAM(JEVXN_SELECTBUTTON, WM_NOTIFY)) && extra) {
        const AFX_NOTIFY& notify = *static_cast<AFX_NOTIFY*>(extra);
        OnSelectButtonClicked(*reinterpret_cast<JEVxSelectButtonNotification*>(notify.pNMHDR));
    } else if (code == JEVX_ACTIVE_CONTROL_CHANGED)
        OnActiveControlChange(id);
    else if (code == JEVX_CONTROL_ENTERED)
        OnDialogControlEnter(id);
    return !SerialNumber::IsAlive(serial) || JEVxDialog::OnCmdMsg(id, code, extra, info);
}

void QVxUIMDialog::OnSelectButtonClicked(JEVxSelectButtonNotification& notification)
{
    if (m_target)
        m_target->OnCmdMsg(JEVXN_SELECTBUTTON, CN_RELAYED_EVENT, &notification, nullptr);
}

// --- Ends ------------------------------------------------------------------------------------------------------------

namespace {
// A command that was started in between would take what the command does now.
void TerminateInterruptCommands()
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveEditingDocument();
    if (document && document->UI() && document->UI()->NumStackedCommands() > 1)
        document->UI()->TerminateInterruptContexts();
}
} // namespace

bool QVxUIMDialog::PrepareCommit()
{
    // Input that fails its checks ends the commit here, before the record changes or anything is
    // posted.
    if (!UpdateData(TRUE))
        return false;
    SetCommitError(false);
    // TerminateInterruptCommands works on the active document, so the panel's own must be in front
    // first.
    KAxDocUtil::BringToFront(m_document);
    TerminateInterruptCommands();
    CmdApplied();
    return true;
}

void QVxUIMDialog::OnOK()
{
    if (!PrepareCommit())
        return;
    if (m_state) {
        ZOxCommandEndMVZData& end = m_state->m_end;
        // Enter noted earlier stays; a plain click finds NoReason and makes it Ok.
        if (end.reason != ZOxMVZ::Enter && end.reason != ZOxMVZ::Escape)
            end.reason = ZOxMVZ::Ok;
        end.validity = m_state->MVZGetPreviewValidity();
    }
    PostCommand(m_target, DIALOG_CONFIRMED);
}

void QVxUIMDialog::OnApply()
{
    if (!PrepareCommit())
        return;
    if (m_state) {
        // Replaces any earlier reason, since OnPostExecuteRequest sends its report for Apply
        // alone.
        m_state->m_end.reason = ZOxMVZ::Apply;
        m_state->m_end.validity = m_state->MVZGetPreviewValidity();
    }
    PostCommand(m_target, DIALOG_APPLIED);
}

void QVxUIMDialog::OnCancel()
{
    // No UpdateData here, so input that fails its checks can't hold up a cancel.
    TerminateInterruptCommands();
    if (m_state) {
        ZOxCommandEndMVZData& end = m_state->m_end;
        if (end.reason != ZOxMVZ::Escape && end.reason != ZOxMVZ::Exit)
            end.reason = ZOxMVZ::Cancel;
        end.validity = m_state->MVZGetPreviewValidity();
    }
    PostCommand(m_target, DIALOG_CANCELLED);
}

void QVxUIMDialog::OnCommandExit()
{
    // Set before the base runs, so that an OnCancel reached from there keeps Exit.
    if (m_state)
        m_state->m_end.reason = ZOxMVZ::Exit;
    JEVxDialog::OnCommandExit();
}

void QVxUIMDialog::OnPreCommitByEnter()
{
    if (m_state)
        m_state->m_end.reason = ZOxMVZ::Enter;
}

void QVxUIMDialog::OnPreCancelByESC()
{
    if (m_state)
        m_state->m_end.reason = ZOxMVZ::Escape;
}

void QVxUIMDialog::OnMarkingMenuInteraction()
{
    if (m_state)
        m_state->m_end.isByShortcut = true;
}
