/*
 * Runs the commands of one document: starts, suspends, resumes and ends them, and routes messages
 * and events to them. Interrupting commands lie on m_stack, newest last, above an optional static
 * command that is active when the stack is empty. Activate ends or suspends what is there and
 * calls Start; Terminate calls End and then ResumeNewest, which wakes the command below.
 * m_holdsResuming keeps that last step off while several commands end together. Handlers may
 * destroy a command or this object, so serial numbers tell whether it is still alive.
 */
#include "ZOUI/Command/SceneDocUI.h"

#include "MFC/CmdUI.h"
#include "ZOSrv/App.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/CommandGroup.h"
#include "ZOUI/Command/UnsavedWork.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Util.h"

#include <algorithm>
#include <ranges>

IMPLEMENT_DYNAMIC(ZOxSceneDocUI, CCmdTarget)
BEGIN_MESSAGE_MAP(ZOxSceneDocUI, CCmdTarget)
END_MESSAGE_MAP()

ZOxSceneDocUI::ZOxSceneDocUI(ZOxSceneDoc* document) : m_document(document)
{
    m_groups.push_back(std::make_unique<ZOxDocCommandGroup>(document));
}

ZOxSceneDocUI::~ZOxSceneDocUI()
{
    // Not lowered again: no command may be resumed or started while the object goes away.
    ++m_holdsResuming;
    EndFrom(m_stack.begin());
    if (m_staticCommand)
        End(m_staticCommand.get(), yux::kCancel);
}

// --- The commands that the document has ----------------------------------------------------------------------------

void ZOxSceneDocUI::AddCommandGroup(std::unique_ptr<ZOxCommandGroup> group)
{
    m_groups.push_back(std::move(group));
}

void ZOxSceneDocUI::AddCommand(std::unique_ptr<ZOxCommand> command)
{
    m_groups.front()->Add(std::move(command));
}

void ZOxSceneDocUI::SetStaticCommand(std::unique_ptr<ZOxCommand> command)
{
    // Interrupting commands go first, then the old static command has to end before the assignment
    // destroys it. ResumeNewest starts the new one.
    TerminateDynamicContexts();
    if (m_staticCommand)
        End(m_staticCommand.get(), yux::kCancel);
    m_staticCommand = std::move(command);
    ResumeNewest();
}

ZOxCommand* ZOxSceneDocUI::FindCommand(UINT id) const
{
    for (const auto& group : m_groups)
        if (ZOxCommand* command = group->FindCommand(id))
            return command;
    return nullptr;
}

// --- The commands that run -----------------------------------------------------------------------------------------

ZOxCommand* ZOxSceneDocUI::GetActiveCommand() const
{
    return m_stack.empty() ? m_staticCommand.get() : m_stack.back();
}

bool ZOxSceneDocUI::IsWorkingOnViews() const
{
    return !m_stack.empty() && std::ranges::any_of(m_groups, [this](const auto& group) {
        const auto& commands = group->GetCommands();
        return group->WorksOnViews() && std::ranges::count(commands, m_stack.back(), &std::unique_ptr<ZOxCommand>::get);
    });
}

int ZOxSceneDocUI::Activate(ZOxCommandEventContext*, YUxContextState state, ZOxCommand* command)
{
    if (state == YUxContextState::Dynamic && !ZOxUnsavedWork::MayEndCommands(*this))
        return 0;
    // A command that runs already ends with all that interrupts it, and starts again.
    const auto first = state == YUxContextState::Dynamic ? m_stack.begin() : std::ranges::find(m_stack, command);
    // With A, B and C on the stack, a start of B that isn't dynamic ends C and then B; a dynamic
    // one ends A too. The hold keeps A from being resumed in between, only to be suspended again.
    ++m_holdsResuming;
    EndFrom(first);
    --m_holdsResuming;

    const HWND focus = GetFocus();
    if (command == m_staticCommand.get())
        End(command, yux::kCancel);
    else {
        // The focus was read before the suspension, which may move it, and is kept for
        // ResumeNewest to give back.
        if (ZOxCommand* active = GetActiveCommand()) {
            active->m_focusBefore = focus;
            Suspend(active);
        }
        m_stack.push_back(command);
    }
    const uint64_t serial = command->GetSerial();
    Start(command);
    ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow();
    if (!frame || !SerialNumber::IsAlive(serial) || !command->m_isRunning)
        return 1;
    // The keys are for the command now: in the field of another one, or in a list, Esc wouldn't end it. A dialog that
    // has started it hears them itself.
    const HWND root = GetAncestor(focus, GA_ROOT);
    const bool isInDialog = root != frame->m_hWnd && !(GetWindowLongPtr(root, GWL_EXSTYLE) & WS_EX_TOOLWINDOW);
    // The focus moves only if starting the command hasn't moved it already, and if it is neither
    // in a dialog nor in a view.
    if (GetFocus() == focus && !isInDialog && !IsTypingInView())
        frame->SetFocus();
    if (auto* view = dynamic_cast<ZOxView*>(frame->GetActiveView()))
        view->ShowWhatRuns();
    return 1;
}

bool ZOxSceneDocUI::IsTypingInView()
{
    return dynamic_cast<ZOxView*>(CWnd::FromHandlePermanent(GetFocus())) != nullptr;
}

int ZOxSceneDocUI::Terminate(ZOxCommandEventContext* context, int64_t reason)
{
    ZOxCommand* command = context->GetCommand();
    if (!command->m_isRunning)
        return 0;
    End(command, reason);
    ResumeNewest();
    return 1;
}

void ZOxSceneDocUI::TerminateActiveContext(int64_t reason)
{
    if (!m_stack.empty())
        Terminate(m_stack.back()->GetEventContext(), reason);
}

void ZOxSceneDocUI::TerminateInterruptContexts()
{
    if (m_stack.size() <= 1)
        return;
    // Leaves the oldest: with A, B and C, C and B end and A is resumed once, after both.
    ++m_holdsResuming;
    EndFrom(m_stack.begin() + 1);
    --m_holdsResuming;
    ResumeNewest();
}

void ZOxSceneDocUI::TerminateDynamicContexts()
{
    ++m_holdsResuming;
    EndFrom(m_stack.begin());
    --m_holdsResuming;
    ResumeNewest();
}

// Ends the commands from that place on, the newest first. Those that start meanwhile are left alone.
void ZOxSceneDocUI::EndFrom(std::vector<ZOxCommand*>::const_iterator first)
{
    // A copy, since Terminate removes entries from m_stack. Ending one command can end another, so
    // each is looked up again before its turn.
    const std::vector<ZOxCommand*> commands(first, m_stack.cend());
    for (size_t i = commands.size(); i-- > 0;)
        if (std::ranges::find(m_stack, commands[i]) != m_stack.end())
            Terminate(commands[i]->GetEventContext(), yux::kCancel);
}

void ZOxSceneDocUI::Start(ZOxCommand* command)
{
    command->m_ui = this;
    command->m_isRunning = true;
    command->m_isSuspended = false;
    // The number detects a nested restart: if run is 4 and OnActivate ends the command and starts
    // it again, m_run is 5. m_isRunning is true then, yet this outer Start has to stop, as the
    // inner one has done the rest.
    const unsigned run = ++command->m_run;
    const uint64_t serial = command->GetSerial();
    const auto isOver = [&] {
        return !SerialNumber::IsAlive(serial) || !command->m_isRunning || command->m_run != run;
    };

    ZOxCommandEventContext* context = command->GetEventContext();
    YUxTargetResolver* resolver = command->GetResolver();
    context->SetResolver(resolver);
    command->OnActivate();
    if (isOver())
        return;
    command->OnAddCommonListeners();
    if (context->GetResolver() && context->Start())
        return;
    // Nothing is left to run. An interrupting command ends here: as done if its resolver is still
    // the one it began with, as cancelled if that was exchanged meanwhile. The static command
    // stays running without steps.
    if (!isOver() && command != m_staticCommand.get())
        Terminate(context, context->GetResolver() == resolver ? yux::kDone : yux::kCancel);
}

void ZOxSceneDocUI::End(ZOxCommand* command, int64_t reason)
{
    if (!command->m_isRunning)
        return;
    // Cleared first, so that a nested End or Terminate from the calls below returns at once.
    command->m_isRunning = false;
    std::erase(m_stack, command);

    const uint64_t serial = command->GetSerial();
    command->m_eventContext.End(reason);
    // OnTerminate can still use the execution context and GetRunningUI, which are dropped after
    // it. It gets 0 for kDone.
    if (SerialNumber::IsAlive(serial))
        command->OnTerminate(reason == yux::kDone ? 0 : reason);
    // If OnTerminate has started the command again, m_ui and the execution context belong to the
    // new run and must stay.
    if (SerialNumber::IsAlive(serial) && !command->m_isRunning) {
        command->m_executionContext.reset();
        command->m_ui = nullptr;
    }
}

void ZOxSceneDocUI::Suspend(ZOxCommand* command)
{
    if (!command->m_isRunning || command->m_isSuspended)
        return;
    command->m_eventContext.Suspend();
    command->OnSuspend();
    // Set after OnSuspend, while ResumeNewest clears it before OnResume, so both overrides see
    // IsSuspended as false.
    command->m_isSuspended = true;
}

void ZOxSceneDocUI::Forget(ZOxCommand* command)
{
    std::erase(m_stack, command);
    // The command is dropped without End or OnTerminate. For the static one nothing is resumed,
    // because with an empty stack ResumeNewest would take that same command.
    if (command != m_staticCommand.get())
        ResumeNewest();
}

// After a command has ended, the one that it interrupted goes on; the default command may have to start anew.
void ZOxSceneDocUI::ResumeNewest()
{
    ZOxCommand* command = GetActiveCommand();
    if (!command || m_holdsResuming)
        return;
    if (!command->m_isRunning) {
        ++m_holdsResuming; // one that ends at once is not started for ever
        Start(command);
        --m_holdsResuming;
    } else if (command->m_isSuspended) {
        command->m_isSuspended = false;
        command->m_eventContext.Resume();
        // Read before OnResume, since the command isn't touched after that call. The focus goes
        // back only if it is in a view by then, so one that OnResume has set elsewhere stays.
        const HWND focus = command == m_staticCommand.get() ? nullptr : command->m_focusBefore;
        command->OnResume();
        if (IsWindowVisible(focus) && IsTypingInView())
            SetFocus(focus);
    } else
        return;
    RestorePrompt(); // that of the command that has ended goes with it
}

void ZOxSceneDocUI::RestorePrompt()
{
    if (ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow()) {
        frame->SetMessageText({});
        if (auto* view = dynamic_cast<ZOxView*>(frame->GetActiveView()))
            view->ShowWhatRuns();
    }
}

bool ZOxSceneDocUI::PermittedCommand(uint32_t classification) const
{
    return !(classification & TQU_CHANGES_MODEL) || (!m_isLockedDown && !m_document->IsReadOnly());
}

// --- Events --------------------------------------------------------------------------------------------------------

void ZOxSceneDocUI::AddCommonListener(std::unique_ptr<YUxEventTarget> listener, bool first)
{
    (first ? m_firstListeners : m_commonListeners).push_back(std::move(listener));
}

void ZOxSceneDocUI::AddCommonListenersTo(ZOxCommand& command) const
{
    // Each is added as the first, so they go in backwards: for a and b, b is put in front and then
    // a before it, which keeps the order a, b.
    for (const auto& listener : m_firstListeners | std::views::reverse)
        command.AddListener(listener.get(), true);
    for (const auto& listener : m_commonListeners)
        command.AddListener(listener.get());
}

std::vector<YUxEventTarget*> ZOxSceneDocUI::GetCommonListeners() const
{
    std::vector<YUxEventTarget*> listeners;
    for (const auto* some : {&m_firstListeners, &m_commonListeners})
        for (const auto& listener : *some)
            listeners.push_back(listener.get());
    return listeners;
}

void ZOxSceneDocUI::ProcessEvent(YUxEvent& event)
{
    if (ZOxCommand* command = GetActiveCommand())
        command->GetEventContext()->ProcessEvent(event);
}

bool ZOxSceneDocUI::IsLocked(UINT id, int code, const ZOxCommandGroup& group) const
{
    // The lock concerns a group only if it has the id; otherwise the search goes on in the next
    // group.
    return (m_document->GetLockInfo() & ZOxSceneDoc::LockedCommands) &&
           (code == CN_COMMAND || code == CN_UPDATE_COMMAND_UI) && !group.WorksOnViews() && !m_permitted.contains(id) &&
           group.FindCommand(id);
}

BOOL ZOxSceneDocUI::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    // A handler may close the document and with it this object, so the serial number is checked
    // before a member is read again.
    const uint64_t serial = GetSerial();
    ZOxCommand* active = GetActiveCommand();
    if (active && active->OnCmdMsg(id, code, extra, info))
        return TRUE;
    // Asked second while another command interrupts it; if it is the active one, it has had its
    // turn above.
    if (SerialNumber::IsAlive(serial) && m_staticCommand && active != m_staticCommand.get() &&
        m_staticCommand->OnCmdMsg(id, code, extra, info))
        return TRUE;
    for (size_t i = 0; SerialNumber::IsAlive(serial) && i < m_groups.size(); ++i) {
        if (IsLocked(id, code, *m_groups[i])) {
            if (code == CN_UPDATE_COMMAND_UI)
                static_cast<CCmdUI*>(extra)->Enable(FALSE);
            return TRUE;
        }
        if (m_groups[i]->OnCmdMsg(id, code, extra, info))
            return TRUE;
    }
    return SerialNumber::IsAlive(serial) && CCmdTarget::OnCmdMsg(id, code, extra, info);
}

// --- Views ---------------------------------------------------------------------------------------------------------

void ZOxSceneDocUI::UpdateViews(int updateState, ZOxView* except, LPARAM hint, CObject* hintObject)
{
    m_document->UpdateViews(updateState, except, hint, hintObject);
}

bool ZOxSceneDocUI::CloseFile()
{
    ZOxApp* app = ZOxUtil::GetApp();
    // Without an application, or when MayClose refuses, the document stays open and the caller
    // gets false.
    if (!app || !app->MayClose(*m_document))
        return false;
    app->CloseDocument(m_document);
    return true;
}
