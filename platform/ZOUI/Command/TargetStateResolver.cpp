/*
 * Runs states as a stack with the root first. A state that is pushed is activated; then either its
 * event target works on the events, or the state is asked for a child. When a state ends, its
 * parent chooses who follows, and when the root has nobody left, the context ends. States and
 * targets can start, end or destroy others while they are called, so the steps that lead to the
 * next state go through Call and stop when it answers false.
 */
#include "ZOUI/Command/TargetStateResolver.h"

#include "ZOUI/Command/State.h"
#include "ZrkYU/EventContext.h"

#include <algorithm>

ZOxTargetStateResolver::~ZOxTargetStateResolver()
{
    // States can outlive the resolver, and their destructors would otherwise call Forget on a dead
    // one.
    for (ZOxState* state : m_known)
        state->m_resolver = nullptr;
}

// Calls a state or a target. Answers false when something started, ended or was destroyed meanwhile.
template <class Function> bool ZOxTargetStateResolver::Call(Function function)
{
    const uint64_t serial = GetSerial();
    const unsigned change = m_change;
    function();
    // The serial comes first, because m_change can be read only while the resolver exists.
    return SerialNumber::IsAlive(serial) && m_change == change;
}

std::vector<ZOxState*> ZOxTargetStateResolver::GetRunningStates() const
{
    std::vector<ZOxState*> states;
    for (auto step = m_steps.rbegin(); step != m_steps.rend(); ++step)
        states.push_back(step->state);
    return states;
}

bool ZOxTargetStateResolver::Start()
{
    if (!m_root)
        return false;
    m_isStopping = false;
    Run(m_root, yux::kDone);
    return true;
}

void ZOxTargetStateResolver::Run(Next next, int64_t reason)
{
    // With a root A and a target state T, A is pushed and chooses T, T is pushed and its target
    // becomes active, and a Next without a value ends the loop. When the target is done,
    // Run(nullptr, kDone) finds two steps, leaves T and asks A again. If A answers null, one step
    // is left and the context ends with kDone.
    while (next) {
        if (*next) {
            Attach(*next);
            (*next)->m_isActive = true;
            m_steps.push_back({*next});
            // The reason of the state before must not stick to the new one: after a cancelled
            // sibling, a complex state that finds no child still ends with kDone.
            reason = yux::kDone;
            next = ActivateInnermost(reason);
        } else if (m_steps.size() > 1)
            next = FinishInnermost(reason);
        else
            return TerminateActiveContext(reason);
    }
}

ZOxTargetStateResolver::Next ZOxTargetStateResolver::ActivateInnermost(int64_t& reason)
{
    ZOxState* state = m_steps.back().state;
    m_steps.back().phase = Phase::Activating;
    // Raised before Call reads it, so that only callers further out see the change.
    ++m_change;
    YUxEventTarget* target = nullptr;
    if (!Call([&] { target = state->OnActivate(); }))
        return {};
    m_steps.back().phase = Phase::Running;
    if (!target)
        return Ask(&ZOxState::OnNextState, nullptr);

    // Set before the activation, so that Forget can clear it if the target is destroyed in there.
    m_target = target;
    YUxTargetStatus status;
    if (!Call([&] { status = target->Activate(GetContext()); }))
        return {};
    if (m_target && m_target->GetState() == YUxEventTarget::Active)
        return {};
    m_target = nullptr;
    // The target has ended within Activate. Run then finishes the state with this code, without
    // OnDone or the other hooks.
    reason = status.code;
    return nullptr;
}

ZOxTargetStateResolver::Next ZOxTargetStateResolver::FinishInnermost(int64_t reason)
{
    ZOxState* child = m_steps.back().state;
    // Run comes here only with two steps or more, so there is a parent.
    const size_t parent = m_steps.size() - 2;
    m_steps[parent].phase = Phase::ChildFinished;
    if (!Call([&] { m_steps[parent].state->OnChildFinished(child, reason); }))
        return {};
    const bool askAnew = m_steps[parent].phase == Phase::AskAnew;
    m_steps[parent].phase = Phase::Running;
    // If OnChildFinished destroyed the child, Forget has already removed its step, and Leave would
    // pop the parent instead.
    if (IsKnown(child) && !Leave(reason))
        return {};
    if (askAnew)
        return Ask(&ZOxState::OnNextState, nullptr);

    // Only kBack asks for the state before. A destroyed child is passed as null, just as when the
    // first child is asked for.
    const Question question = reason == yux::kBack ? &ZOxState::OnPreviousState : &ZOxState::OnNextState;
    const Next next = Ask(question, IsKnown(child) ? child : nullptr);
    // A state that offers again what the user has just cancelled would never end.
    return next && *next == child && reason == yux::kCancel ? Next(nullptr) : next;
}

ZOxTargetStateResolver::Next ZOxTargetStateResolver::Ask(Question question, ZOxState* finished)
{
    ZOxState* state = m_steps.back().state;
    m_steps.back().phase = Phase::Choosing;
    ZOxState* next = nullptr;
    if (!Call([&] { next = (state->*question)(finished); }))
        return {};
    m_steps.back().phase = Phase::Running;
    return next;
}

bool ZOxTargetStateResolver::Leave(int64_t reason)
{
    ZOxState* state = m_steps.back().state;
    // The step goes before OnTerminate is called, so the state is no longer the active one in
    // there.
    m_steps.pop_back();
    state->m_isActive = false;
    ++m_change;
    return Call([&] { state->OnTerminate(reason); });
}

bool ZOxTargetStateResolver::StopTarget(int64_t reason)
{
    // Cleared first, so that events that arrive during Terminate no longer reach the target and a
    // nested stop finds nothing to do.
    YUxEventTarget* target = std::exchange(m_target, nullptr);
    if (!target)
        return true;
    ++m_change;
    return Call([&] { target->Terminate(reason); });
}

void ZOxTargetStateResolver::ReActivate(ZOxState* state, int64_t reason)
{
    const auto step = std::ranges::find(m_steps, state, &Step::state);
    if (step == m_steps.end() || m_isStopping)
        return;
    switch (step->phase) {
    case Phase::Choosing:
        // The answer that the state is about to give still counts, so the target returned here is
        // not used.
        state->OnActivate();
        return;
    case Phase::ChildFinished:
        step->phase = Phase::AskAnew;
        return;
    case Phase::Activating:
    case Phase::AskAnew:
        return; // it will be asked for its first child anyway
    case Phase::Running:
        break;
    }

    // For the second of four steps the depth is 2: m_steps[2] is its child, and the fourth and
    // third steps are left in that order.
    const size_t depth = step - m_steps.begin() + 1;
    // When a hook such as OnDone calls this, its Call now answers false, and ProcessEvent doesn't
    // finish the state that was just activated anew.
    ++m_change;
    if (!StopTarget(reason))
        return;
    if (m_steps.size() > depth) {
        ZOxState* child = m_steps[depth].state;
        // A ReActivate from within OnChildFinished then only sets a mark instead of starting all
        // this again.
        step->phase = Phase::ChildFinished;
        if (!Call([&] { state->OnChildFinished(child, reason); }))
            return;
        while (m_steps.size() > depth)
            if (!Leave(reason))
                return;
    }
    const Next next = ActivateInnermost(reason);
    Run(next, reason);
}

void ZOxTargetStateResolver::ProcessEvent(YUxEvent& event)
{
    if (!m_target)
        return;
    YUxTargetStatus status;
    if (!Call([&] { status = m_target->OnEvent(&event); }) || !m_target)
        return;

    void (ZOxState::*hook)() = nullptr;
    switch (status.code) {
    case yux::kCancel:
        hook = &ZOxState::OnCancel;
        break;
    case yux::kDone:
        hook = &ZOxState::OnDone;
        break;
    case yux::kBack:
        hook = &ZOxState::OnBackup;
        break;
    case yux::kNext:
        hook = &ZOxState::OnNext;
        break;
    default:
        return;
    }
    // The hook runs while the target is still in place; only afterwards is the target stopped and
    // the state finished.
    if (Call([&] { (GetActiveState()->*hook)(); }) && StopTarget(status.code))
        Run(nullptr, status.code);
}

void ZOxTargetStateResolver::Stop(int64_t reason)
{
    // Keeps a ReActivate from an OnTerminate from starting states again; Start resets it.
    m_isStopping = true;
    const uint64_t serial = GetSerial();
    // The result doesn't matter, since everything has to end; only the end of the resolver itself
    // stops the loop.
    StopTarget(reason);
    while (SerialNumber::IsAlive(serial) && !m_steps.empty())
        Leave(reason);
}

void ZOxTargetStateResolver::Suspend()
{
    YUxTargetResolver::Suspend();
    for (ZOxState* state : GetRunningStates())
        state->OnSuspend();
}

void ZOxTargetStateResolver::Resume()
{
    // The reverse of Suspend: here the states come before the base class, though in both the
    // innermost state is called first.
    for (ZOxState* state : GetRunningStates())
        state->OnResume();
    YUxTargetResolver::Resume();
}

BOOL ZOxTargetStateResolver::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    const uint64_t serial = GetSerial();
    if (YUxTargetResolver::OnCmdMsg(id, code, extra, info))
        return TRUE;
    if (!SerialNumber::IsAlive(serial))
        return FALSE;

    // A handler that passes the command on may still have destroyed some of the states.
    for (ZOxState* state : GetRunningStates()) {
        if (IsKnown(state) && state->OnCmdMsg(id, code, extra, info))
            return TRUE;
        if (!SerialNumber::IsAlive(serial))
            return FALSE;
    }
    return FALSE;
}

void ZOxTargetStateResolver::SetContext(YUxEventContext* context)
{
    YUxTargetResolver::SetContext(context);
    // The root can thus find its command before Start.
    if (context && m_root)
        Attach(m_root);
}

void ZOxTargetStateResolver::Attach(ZOxState* state)
{
    if (state->m_resolver == this)
        return;
    // A state has one resolver. If the old one still knew it, its destructor would clear the link
    // to the new one.
    if (state->m_resolver)
        std::erase(state->m_resolver->m_known, state);
    state->m_resolver = this;
    m_known.push_back(state);
}

bool ZOxTargetStateResolver::IsKnown(ZOxState* state) const
{
    return std::ranges::find(m_known, state) != m_known.end();
}

void ZOxTargetStateResolver::Forget(YUxEventTarget* target)
{
    if (m_target == target)
        m_target = nullptr;
}

void ZOxTargetStateResolver::Forget(ZOxState* state)
{
    std::erase(m_known, state);
    std::erase_if(m_steps, [&](const Step& step) { return step.state == state; });
    if (m_root == state)
        m_root = nullptr;
}
