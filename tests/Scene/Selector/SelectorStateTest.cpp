/*
 * Runs picking steps with mouse and key input over two objects, whose names L and R spell out what
 * is selected. Most tests start a command through the bench with a set of flags, move, click or
 * drag, and compare the preview or the selection set of the command. Others change that set from
 * outside, listen in on the events of the selector, or run a step that knows double clicks. Where
 * one test runs several cases, each has a command of its own that is terminated before the next
 * starts.
 */
#include "PickBench.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

using Selector = PickBench;

namespace {
// Accepts a double click on anything but an empty pick, and keeps that pick apart from the
// selection, so a test can tell which of the two a click ended in.
class DoubleClickStep : public QVxCmdSelectorState
{
public:
    using QVxCmdSelectorState::QVxCmdSelectorState;
    bool IsDoubleClickable(const SmartPtr<ZOxSelectionSet>& pick) const override { return !pick->IsEmpty(); }
    YUxTargetStatus OnDoubleClick(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent*) override
    {
        doubleClicked = pick;
        return {};
    }
    SmartPtr<ZOxSelectionSet> doubleClicked;
};

class DoubleClickCmd : public ZOxDocStateCmd
{
public:
    DoubleClickCmd(ZOxSceneDoc* document, ZOxState* step) : ZOxDocStateCmd(document, true), m_resolver(step) {}
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

private:
    // Works on the step of the caller, which has to outlive the command.
    ZOxTargetStateResolver m_resolver;
};
} // namespace

TEST_F(Selector, HoveringHighlightsAndStoresNothing)
{
    const PickCmd& command = Run(0);
    Move(kLeft);
    EXPECT_EQ(Names(document->GetPreviewSelectionSet()), "L");
    EXPECT_EQ(Names(command.selector.GetSelectionSet()), "");
    // The highlight has to go as soon as the cursor is over nothing, without a click.
    Move(kNothing);
    EXPECT_EQ(Names(document->GetPreviewSelectionSet()), "");
}

TEST_F(Selector, ClicksFollowFlagsAndKeys)
{
    using State = QVxSelectorState;
    // A case lists its clicks with the key held for each. In "goes to the end", L and then Ctrl
    // with R give "LR", and the plain click on L keeps R but moves L behind it: "RL". The names
    // are compared in order, so "LR" would fail there.
    const struct
    {
        const char* what;
        uint32_t flags;
        std::vector<std::pair<CPoint, int>> clicks;
        std::string selected;
    } cases[] = {
        {"picks join", 0, {{kLeft, 0}, {kRight, 0}}, "LR"},
        {"Ctrl takes out again", 0, {{kLeft, 0}, {kRight, 0}, {kLeft, VK_CONTROL}}, "R"},
        {"AutoCtrl is a held Ctrl", State::AutoCtrl, {{kLeft, 0}, {kRight, 0}, {kLeft, 0}}, "R"},
        {"a pick replaces", State::ReplaceOnPick, {{kLeft, 0}, {kRight, 0}}, "R"},
        {"static: a plain click replaces", State::StaticCmd, {{kLeft, 0}, {kRight, 0}}, "R"},
        {"static: a selected one goes to the end",
         State::StaticCmd,
         {{kLeft, 0}, {kRight, VK_CONTROL}, {kLeft, 0}},
         "RL"},
        {"static: nothing empties", State::StaticCmd, {{kLeft, 0}, {kNothing, 0}}, ""},
        {"nothing leaves other steps alone", 0, {{kLeft, 0}, {kNothing, 0}}, "L"},
    };
    for (const auto& [what, flags, clicks, selected] : cases) {
        const PickCmd& command = Run(flags);
        for (const auto& [pixel, key] : clicks)
            Click(pixel, key);
        EXPECT_EQ(Names(command.selector.GetSelectionSet()), selected) << what;
        document->UI()->TerminateDynamicContexts();
    }
}

TEST_F(Selector, EndsWithWhatWasSelected)
{
    const PickCmd& one = Run(QVxSelectorState::SelectOne);
    Click(kLeft);
    EXPECT_EQ(one.ended, 0);
    EXPECT_EQ(Names(one.selector.GetSelectionSet()), "L");

    const PickCmd& several = Run(0);
    Click(kLeft);
    // The command holds no status while it runs and 0 once Enter has finished it. That is why a
    // running step is tested for false and a finished one for 0.
    EXPECT_FALSE(several.ended);
    Input::KeyDown(VK_RETURN);
    Input::KeyUp(VK_RETURN);
    PumpMessages();
    EXPECT_EQ(several.ended, 0);

    const PickCmd& cancelled = Run(0);
    Input::KeyDown(VK_ESCAPE);
    Input::KeyUp(VK_ESCAPE);
    PumpMessages();
    EXPECT_EQ(cancelled.ended, yux::kCancel);
}

TEST_F(Selector, RectanglesTakeWholeOrTouchedByTheirDirection)
{
    // The first two rectangles cover the same area, and only the direction differs. Their edge at
    // x = 500 cuts through R: drawn to the right they take only L, which is whole inside, drawn to
    // the left they also take R. The third reaches to 700 and holds both.
    const struct
    {
        const char* what;
        CPoint from, to;
        std::string selected;
    } cases[] = {
        {"to the right, one whole and one in part", {100, 150}, {500, 450}, "L"},
        {"to the left, the same", {500, 450}, {100, 150}, "LR"},
        {"to the right, all", {100, 150}, {700, 450}, "LR"},
    };
    for (const auto& [what, from, to, selected] : cases) {
        const PickCmd& command = Run(QVxSelectorState::AreaSelect | QVxSelectorState::ReplaceOnPick);
        Drag(from, to);
        EXPECT_EQ(Names(command.selector.GetSelectionSet()), selected) << what;
        document->UI()->TerminateDynamicContexts();
    }
}

TEST_F(Selector, FastMovesShowBoxesUntilTheClick)
{
    // The two moves below follow each other without a pause, which makes the cursor faster than
    // this limit.
    KAxUtil::GetPreferences()->GetSelectionPreferences()->SetVelocityTolerance(1000);
    const PickCmd& command = Run(QVxSelectorState::VelocitySelect);
    Move(kNothing);
    Move(kLeft); // in no time
    const SmartPtr<ZOxSelection> shown = document->GetPreviewSelectionSet()->GetFirst();
    ASSERT_TRUE(shown);
    EXPECT_TRUE(shown->IsDisplayedAsBoundingBox());
    // The mouse isn't moved before the press, so the pick starts from the box on display. What is
    // stored must be the face itself, no longer shown as a box.
    Input::Press();
    Input::Release();
    PumpMessages();
    ASSERT_EQ(Names(command.selector.GetSelectionSet()), "L");
    EXPECT_FALSE(command.selector.GetSelectionSet()->GetFirst()->IsDisplayedAsBoundingBox());
}

TEST_F(Selector, BrushCollectsUntilTheRelease)
{
    const PickCmd& command = Run(QVxSelectorState::BrushSelect);
    Drag(kLeft, {400, 300});
    EXPECT_EQ(Names(command.selector.GetSelectionSet()), "L");
    // Crosses R with no button down, so nothing may be collected.
    Move(kRight);
    Move(kNothing);
    EXPECT_EQ(Names(command.selector.GetSelectionSet()), "L");
    // Starts on L, which is already selected: a brush neither takes it out again nor adds it
    // twice.
    Drag(kLeft, kRight);
    EXPECT_EQ(Names(command.selector.GetSelectionSet()), "LR");
}

// As a pick in the model browser does.
TEST_F(Selector, TakesWhatOthersSelectAsAPick)
{
    using State = QVxSelectorState;
    // Gets a selection of the right face by hovering, as nothing may be clicked yet. The cursor
    // leaves again, so the preview is empty when the face is added; the pointer keeps the face
    // until then.
    const auto rightFace = [&] {
        Move(kRight);
        const SmartPtr<ZOxSelection> face = document->GetPreviewSelectionSet()->GetFirst();
        Move(kNothing);
        return face;
    };
    // L is selected by a click before R is added from outside. added is what the set holds after
    // that, removed what is left once R is taken out again. When joining, that is "LR" and then
    // "L"; when replacing, L is already gone, so "R" and then nothing.
    const struct
    {
        const char* what;
        uint32_t flags;
        int key;
        const char* added;
        const char* removed;
        bool ends;
    } cases[] = {
        {"replaces", 0, 0, "R", "", false},
        {"joins with Ctrl", 0, VK_CONTROL, "LR", "L", false},
        {"joins", State::AutoCtrl, 0, "LR", "L", false},
        {"ends the step", State::SelectOne, 0, "R", "R", true},
    };
    for (const auto& [what, flags, key, added, removed, ends] : cases) {
        // With SelectOne set from the start, the click on L would already end the step, so the
        // real flags come after it.
        PickCmd& command = Run(flags & ~State::SelectOne);
        Click(kLeft);
        command.selector.SetFlags(flags);
        const SmartPtr<ZOxSelection> face = rightFace();
        const SmartPtr<ZOxSelectionSet> selected = command.selector.GetSelectionSet();
        if (key)
            Input::KeyDown(key);
        // The key has to be handled before the face is added, or Ctrl would come too late to
        // count.
        PumpMessages();
        selected->Add(face);
        PumpMessages();
        EXPECT_EQ(Names(selected), added) << what;
        EXPECT_EQ(bool(command.ended), ends) << what;
        // A step that has ended no longer follows its set, so the last case is left without a
        // removal.
        if (!ends) {
            selected->Remove(face);
            PumpMessages();
            EXPECT_EQ(Names(selected), removed) << what;
        }
        if (key)
            Input::KeyUp(key);
        document->UI()->TerminateDynamicContexts();
    }
}

TEST_F(Selector, TellsTheApplicationsObservers)
{
    std::vector<uint32_t> codes;
    TQuFunctionalObjectObserver observer([&](TQuEvent& event) {
        codes.push_back(event.GetCode());
        return false;
    });
    TQuNotifier::NotifyOnEventTo(KAxApp::Get(), observer, kBeforeChange);
    Run(QVxSelectorState::StaticCmd);
    Move(kLeft);
    EXPECT_EQ(codes.back(), XSelectorTargetEvent::Candidate);
    Click(kLeft);
    // Other events may follow the acceptance of a click, so it is looked for among all codes,
    // while the candidate had to be the last one.
    EXPECT_THAT(codes, testing::Contains(XSelectorTargetEvent::Accepted));
    // Forgets the events of the first click, so that Left has to come from the click on nothing.
    codes.clear();
    Click(kNothing);
    EXPECT_THAT(codes, testing::Contains(XSelectorTargetEvent::Left));
}

TEST_F(Selector, ObserversMayRefuseACandidate)
{
    TQuFunctionalObjectObserver observer([&](TQuEvent& event) {
        // The mask below lets only candidate events through, which is what makes this cast right.
        static_cast<XSelectorTargetEvent&>(event).appliesDefault = false;
        return false;
    });
    TQuNotifier::NotifyOnEventTo(KAxApp::Get(), observer, TQuEventMask(XSelectorTargetEvent::Candidate));
    const PickCmd& command = Run(0);
    Click(kLeft);
    EXPECT_EQ(Names(command.selector.GetSelectionSet()), "");
}

TEST_F(Selector, WaitsWhetherAClickBecomesADoubleClick)
{
    // Declared before the command, which uses it through a pointer and is therefore destroyed
    // first.
    DoubleClickStep step(MakeCounted<ZOxSelectionSet>(), &faces, 0);
    DoubleClickCmd command(document, &step);
    command.Execute();
    const auto click = [&](CPoint pixel) {
        Move(pixel);
        Input::Press();
        Input::Release();
        PumpMessages();
    };
    const auto selected = [&] { return Names(step.GetSelectionSet()); };
    click(kLeft);
    EXPECT_EQ(selected(), "");
    // Windows waits 500 milliseconds for a second click unless told otherwise; 600 outlast that,
    // and the held click becomes a pick.
    PumpMessagesFor(600);
    EXPECT_EQ(selected(), "L") << "no second click came";
    Input::KeyDown(VK_CONTROL);
    click(kLeft);
    // Released before the wait is over. L still goes out of the set, so the key counts as it was
    // at the press and not when the click is finally taken.
    Input::KeyUp(VK_CONTROL);
    PumpMessagesFor(600);
    EXPECT_EQ(selected(), "") << "Ctrl was held at the press";
    click(kLeft);
    PumpMessagesFor(600);

    // Neither of the two clicks may become a pick: the set keeps the L from before, and R arrives
    // only through OnDoubleClick.
    click(kRight);
    click(kRight);
    PumpMessagesFor(600);
    EXPECT_EQ(selected(), "L");
    ASSERT_TRUE(step.doubleClicked);
    EXPECT_EQ(Names(step.doubleClicked), "R");

    click(kRight);
    // Away from the place of the click no second one can follow, so R is taken at once. No wait
    // comes before the check.
    Move(kRight + CPoint(20, 0));
    Move(kLeft);
    EXPECT_EQ(selected(), "LR") << "the mouse has moved on";
    // Ends the step while it and its command, both local to this test, still exist.
    document->UI()->TerminateDynamicContexts();
}
