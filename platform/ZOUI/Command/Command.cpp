/*
 * Starts commands, ends them and routes messages to them. Execute checks that the command may
 * start, initializes it and hands its event context to the UI of the active document, or runs it
 * at once where there is no such UI. While it runs, messages go first to the active listener, then
 * to the resolver and its states, and last to the command itself.
 */
#include "ZOUI/Command/Command.h"

#include "KU/SelectionSet.h"
#include "MFC/CmdUI.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/State.h"
#include "ZOUI/Command/TargetStateResolver.h"

#include <algorithm>

IMPLEMENT_DYNAMIC(ZOxCommand, CCmdTarget)
BEGIN_MESSAGE_MAP(ZOxCommand, CCmdTarget)
END_MESSAGE_MAP()

void ZOxCommandEventContext::Finish(int64_t reason)
{
    // A command that isn't running has nothing to end, so a late or repeated call does nothing.
    if (m_command->m_isRunning)
        m_command->m_ui->Terminate(this, reason);
}

// The prompt of a listener goes with it.
void ZOxCommandEventContext::OnListenerEnded()
{
    if (m_command->m_isRunning && !m_command->m_isSuspended)
        ZOxSceneDocUI::RestorePrompt();
}

ZOxCommand::~ZOxCommand()
{
    // The UI got this pointer on activation and must drop it before the object is gone.
    if (m_isRunning)
        m_ui->Forget(this);
}

ZOxSceneDocUI* ZOxCommand::GetDocUI() const
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    return document ? document->UI() : nullptr;
}

bool ZOxCommand::CanStart() const
{
    const ZOxSceneDocUI* ui = GetDocUI();
    // A lock-down holds back only commands that would end others; one that merely interrupts may
    // start, and so may one that is already running.
    return !ui || !ui->IsLockedDown() || !m_endsOthers || m_isRunning;
}

void ZOxCommand::OnUpdateCommand(CCmdUI* ui)
{
    ui->Enable(CanStart());
}

int ZOxCommand::Execute()
{
    // The user may have gone on to another window, and starts it there.
    if (const ZOxSceneDoc* active = KAxDocUtil::GetActiveDocument();
        active && m_isRunning && m_ui->GetDocument() != active)
        m_ui->Terminate(&m_eventContext, yux::kCancel);
    // OnInitialize is reached only if the command may start; a refusal by either gives 0.
    return CanStart() && OnInitialize() ? OnExecute() : 0;
}

int ZOxCommand::OnExecute()
{
    if (ZOxSceneDocUI* ui = GetDocUI())
        return ui->Activate(&m_eventContext, m_endsOthers ? YUxContextState::Dynamic : YUxContextState::Interrupt,
                            this);
    // With no UI to drive it, the command's whole life passes within this call.
    OnActivate();
    OnTerminate(0);
    return 1;
}

void ZOxCommand::OnAddCommonListeners()
{
    m_ui->AddCommonListenersTo(*this);
}

SmartPtr<ZOxSelectionSet> ZOxCommand::GetSelectionSet()
{
    return nullptr;
}

std::vector<ZOxState*> ZOxCommand::GetRunningStates()
{
    // The cast gives null for a missing resolver as well as for one of another kind, so both mean
    // no states.
    const auto* resolver = dynamic_cast<ZOxTargetStateResolver*>(GetResolver());
    return resolver ? resolver->GetRunningStates() : std::vector<ZOxState*>();
}

ZOxState* ZOxCommand::GetCurrentCommandState()
{
    const std::vector<ZOxState*> states = GetRunningStates();
    return states.empty() ? nullptr : states.front();
}

bool ZOxCommand::OnContextualCmd(UINT id)
{
    // Stops at the first state that handles the command; later ones don't see it.
    return std::ranges::any_of(GetRunningStates(), [&](ZOxState* state) { return state->OnContextualCmd(id); });
}

bool ZOxCommand::OnUpdateContextualCmd(UINT id, CCmdUI* ui)
{
    return std::ranges::any_of(GetRunningStates(),
                               [&](ZOxState* state) { return state->OnUpdateContextualCmd(id, ui); });
}

BOOL ZOxCommand::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    if (m_isRunning && !m_isSuspended) {
        // A handler may end and destroy this command. The number is kept in a local so that it can
        // be checked afterwards without touching a member.
        const uint64_t serial = GetSerial();
        if (YUxEventTarget* listener = m_eventContext.GetActiveListener())
            if (listener->OnCmdMsg(id, code, extra, info))
                return TRUE;
        if (!SerialNumber::IsAlive(serial))
            return FALSE;
        if (YUxTargetResolver* resolver = m_eventContext.GetResolver())
            if (resolver->OnCmdMsg(id, code, extra, info))
                return TRUE;
        if (!SerialNumber::IsAlive(serial))
            return FALSE;
    }
    return CCmdTarget::OnCmdMsg(id, code, extra, info);
}
