// Runs a command's states: activates them, hears how their event targets end, and asks who follows.
#pragma once

#include "ZrkYU/TargetResolver.h"

#include <optional>
#include <vector>

class ZOxState;

class ZOxTargetStateResolver : public YUxTargetResolver
{
public:
    explicit ZOxTargetStateResolver(ZOxState* root = nullptr) : m_root(root) {}
    ~ZOxTargetStateResolver() override;

    // Ends what runs inside the state with the reason, activates the state again without terminating it, and asks it
    // for its first child. From its own OnNextState the state is only activated; from its own OnChildFinished nothing
    // ends, but the state is then asked for a first child instead of one that follows.
    void ReActivate(ZOxState* state, int64_t reason);

    ZOxState* GetActiveState() const { return m_steps.empty() ? nullptr : m_steps.back().state; } // the innermost one
    std::vector<ZOxState*> GetRunningStates() const;                                              // from it to the root
    YUxEventTarget* GetActiveTarget() const override { return m_target; }
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override;

protected:
    bool Start() override;
    void ProcessEvent(YUxEvent& event) override;
    void Stop(int64_t reason) override;
    void Suspend() override;
    void Resume() override;
    void Forget(YUxEventTarget* target) override;
    void SetContext(YUxEventContext* context) override;

private:
    friend class ZOxState;

    enum class Phase
    {
        Running,
        Activating,    // in its OnActivate
        Choosing,      // in its OnNextState or OnPreviousState
        ChildFinished, // in its OnChildFinished
        AskAnew        // the same, and it called ReActivate
    };
    struct Step
    {
        ZOxState* state;
        Phase phase = Phase::Running;
    };
    // The state that an operation found to run next, null when there is none. Without a value there is nothing more to
    // do: an event target runs now, or a state has moved on by itself while it was called.
    using Next = std::optional<ZOxState*>;
    using Question = ZOxState* (ZOxState::*)(ZOxState*);

    void Run(Next next, int64_t reason);
    Next ActivateInnermost(int64_t& reason);
    Next FinishInnermost(int64_t reason);
    Next Ask(Question question, ZOxState* finished);
    bool Leave(int64_t reason);
    bool StopTarget(int64_t reason);
    template <class Function> bool Call(Function function);

    void Attach(ZOxState* state);
    bool IsKnown(ZOxState* state) const;
    void Forget(ZOxState* state);

    ZOxState* m_root;
    std::vector<Step> m_steps; // the running states, from the root inwards
    YUxEventTarget* m_target = nullptr;
    bool m_isStopping = false;
    std::vector<ZOxState*> m_known; // the states that refer to this resolver
    unsigned m_change = 0;          // counts what starts and ends, for those who called a state meanwhile
};
