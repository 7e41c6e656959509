// Steps that wait and let nothing be picked.
#include "Scene/Selector/InertSelector.h"
#include "Control/Hosted/UIMCommand.h"
#include "KU/SelectionSetMgr.h"
#include "MFC/CmdUI.h"
#include "PickBench.h"
#include "ZOUI/Resources.h"

namespace {
// Records what reaches a command while its step waits: keys as words in told, contextual commands
// as ids in executed. Which contextual commands it enables is up to the test, through offered.
class WaitingCmd : public QVxUIMCommand
{
public:
    WaitingCmd(ZOxSceneDoc* document, ZOxState* state) : QVxUIMCommand(document), m_resolver(state) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    // An id that isn't in offered is disabled, but still counts as handled because the result is
    // true.
    bool OnUpdateContextualCmd(UINT id, CCmdUI* ui) override
    {
        ui->Enable(offered.contains(id));
        return true;
    }
    bool OnContextualCmd(UINT id) override
    {
        executed.push_back(id);
        return true;
    }

    void OnEnterToCommit() override { told += "Enter "; }
    void OnEscToCancel() override { told += "Esc "; }

    std::string told;
    std::set<UINT> offered;
    std::vector<UINT> executed;

private:
    // Gets a pointer to the state of the test, so that state has to exist as long as the command
    // runs.
    ZOxTargetStateResolver m_resolver;
};

class InertSelector : public PickBench
{
protected:
    // Starts a command with the given state and hands it to the UI of the document. The reference
    // is taken before the move and is valid only as long as the UI keeps the command.
    WaitingCmd& Wait(ZOxState& state)
    {
        auto owned = std::make_unique<WaitingCmd>(document, &state);
        WaitingCmd& command = *owned;
        document->UI()->AddCommand(std::move(owned));
        command.Execute();
        // Key input goes to the window with the focus, so the view needs it before a test presses
        // Enter or Esc.
        view->SetFocus();
        PumpMessages();
        return command;
    }
};
} // namespace

TEST_F(InertSelector, LetsNothingBePicked)
{
    QVxInertSelector selector;
    WaitingCmd& command = Wait(selector);
    // Asked for by name and found while the step runs; the same call finds nothing once the
    // contexts are terminated.
    const SmartPtr<ZOxSelectionSet> set = document->GetSelectionSetMgr()->Get(L"InertSelectionSet", false);
    ASSERT_TRUE(set);
    Click(kLeft);
    EXPECT_TRUE(document->GetPreviewSelectionSet()->IsEmpty());
    EXPECT_TRUE(set->IsEmpty());
    EXPECT_TRUE(command.IsActive());
    document->UI()->TerminateDynamicContexts();
    EXPECT_FALSE(document->GetSelectionSetMgr()->Get(L"InertSelectionSet", false));
}

TEST_F(InertSelector, EnterCommitsOnceWhenAskedTo)
{
    QVxInertSelector committing, waiting;
    committing.SetFlag(QVxSelectorState::EnterToCommit);
    QVxInertTargetState committingTarget(QVxInertTarget::EnterToCommit), waitingTarget;
    // Each case is a state, the contextual commands on offer, and those that one Enter must
    // execute. With both on offer, Commit runs and OK doesn't; OK gets its turn only when Commit
    // is missing. A state without the flag executes nothing, even with Commit on offer.
    const struct
    {
        const char* what;
        ZOxState& state;
        std::set<UINT> offered;
        std::vector<UINT> executed;
    } cases[] = {
        {"a selector", committing, {ZOX_CONTEXTUAL_COMMIT, ZOX_CONTEXTUAL_OK}, {ZOX_CONTEXTUAL_COMMIT}},
        {"a selector that isn't asked to", waiting, {ZOX_CONTEXTUAL_COMMIT}, {}},
        {"a target", committingTarget, {ZOX_CONTEXTUAL_COMMIT, ZOX_CONTEXTUAL_OK}, {ZOX_CONTEXTUAL_COMMIT}},
        {"only OK is offered", committingTarget, {ZOX_CONTEXTUAL_OK}, {ZOX_CONTEXTUAL_OK}},
        {"nothing is offered", committingTarget, {}, {}},
        {"a target that isn't asked to", waitingTarget, {ZOX_CONTEXTUAL_COMMIT}, {}},
    };
    for (const auto& [what, state, offered, executed] : cases) {
        WaitingCmd& command = Wait(state);
        // Has to be filled before the key goes down, since a new command offers nothing.
        command.offered = offered;
        Input::KeyDown(VK_RETURN);
        Input::KeyUp(VK_RETURN);
        PumpMessages();
        EXPECT_EQ(command.executed, executed) << what;
        // Ends the command of this case, so that the next Enter can't reach it.
        document->UI()->TerminateDynamicContexts();
    }
}

TEST_F(InertSelector, PanelHearsOfTheKeysThatEndIt)
{
    QVxInertSelector selector;
    selector.SetFlag(QVxSelectorState::EnterToCommit);
    WaitingCmd& command = Wait(selector);
    command.offered = {ZOX_CONTEXTUAL_COMMIT};
    // Three presses with a single release are what a held key sends. They must count as one Enter,
    // both in told and in executed.
    for (int i = 0; i < 3; ++i) // held for a while
        Input::KeyDown(VK_RETURN);
    Input::KeyUp(VK_RETURN);
    PumpMessages();
    EXPECT_EQ(command.told, "Enter ");
    EXPECT_EQ(command.executed.size(), 1u);
    Input::KeyDown(VK_ESCAPE);
    Input::KeyUp(VK_ESCAPE);
    PumpMessages();
    // Esc is added behind the earlier Enter, which shows that the command was still running after
    // its commit and ended only now.
    EXPECT_EQ(command.told, "Enter Esc ");
    EXPECT_FALSE(command.IsActive());
}
