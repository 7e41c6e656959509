// The step in which the object under the cursor can be dragged at once.
#include "Scene/Edit/EditSelectorState.h"
#include "PickBench.h"
#include "Scene/Edit/Resources.h"
#include "VO/Manipulator.h"
#include "WJ/Dialog.h"

namespace {
// Counts the steps in a variable of its creator, so the number remains when the handle is gone.
class CountingHandle : public VOxManipulator
{
public:
    CountingHandle(VOxSelection* selection, int& steps) : VOxManipulator(VOxSelection::Point, selection), m_steps(steps)
    {
    }
    bool StartDrag(VOxGraphicsContext*, const PkGePoint3d&) override { return true; }
    // The raised count is never zero here, so the result is true and the drag goes on.
    bool Drag(VOxGraphicsContext*, const PkGePoint3d&, const PkGePoint3d&) override { return ++m_steps; }

private:
    int& m_steps;
};

// Writes down which of its callbacks are called. Only OnSelect goes on to the base class, while
// the other three replace what the base would do.
class Step : public QVxEditSelectorState
{
public:
    using QVxEditSelectorState::QVxEditSelectorState;

    int OnSelect(const SmartPtr<VOxSelection>& selection, const SmartPtr<ZOxSelectionSet>& highlight) override
    {
        heard += "select ";
        // The handle is attached before the base class deals with the selection, so the selection
        // already has it by then.
        if (givesHandles)
            selection->SetManipulator(std::make_unique<CountingHandle>(selection.get(), dragSteps));
        return QVxEditSelectorState::OnSelect(selection, highlight);
    }
    void OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent*) override
    {
        heard += "change to " + std::to_string(highlight->GetCount());
    }
    bool OnSameSelect(const SmartPtr<ZOxSelectionSet>&, YUxEvent*) override
    {
        heard += "same";
        return false;
    }
    bool OnNoSelect(YUxEvent*) override
    {
        heard += "nothing";
        return false;
    }

    std::string heard;
    bool givesHandles = false;
    int dragSteps = 0;
};

// A command that consists of this single step. The step starts with an empty selection set of its
// own and picks through the given filter.
class StepCmd : public ZOxDocStateCmd
{
public:
    StepCmd(ZOxSceneDoc* document, ZOxSelectionFilter* filter)
        : ZOxDocStateCmd(document, true), step(MakeCounted<ZOxSelectionSet>(), filter)
    {
    }
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

    Step step;

private:
    // Points to the step, which is declared before it and so is constructed earlier and destroyed
    // later.
    ZOxTargetStateResolver m_resolver{&step};
};

// Takes every command message and keeps the ids in the order of their arrival.
class Receiver : public CCmdTarget
{
public:
    BOOL OnCmdMsg(UINT id, int, void*, AFX_CMDHANDLERINFO*) override
    {
        commands.push_back(id);
        return TRUE;
    }
    std::vector<UINT> commands;
};

class EditSelectorStateTest : public PickBench
{
protected:
    EditSelectorStateTest()
    {
        auto owned = std::make_unique<StepCmd>(document, &faces);
        StepCmd& command = *owned;
        // The command is about to be handed to the document, so this pointer is good only as long
        // as the command lives there.
        step = &command.step;
        document->UI()->AddCommand(std::move(owned));
        command.Execute();
        PumpMessages();
    }
    void Key(int key) { view->SendMessage(WM_KEYDOWN, key); }

    Step* step;
};
} // namespace

TEST_F(EditSelectorStateTest, HoldsWhatIsUnderTheCursor)
{
    // The rows build on each other. Leaving an object reports a change to 0, but moving over
    // nothing with an empty set reports "nothing". Going straight from L to R gives one change to
    // 1, with no 0 in between.
    const struct
    {
        CPoint pixel;
        const char* heard;
        const char* selected;
    } moves[] = {
        {kNothing, "nothing", ""},           {kLeft, "select change to 1", "L"}, {kLeft + CPoint(5, 0), "same", "L"},
        {kRight, "select change to 1", "R"}, {kNothing, "change to 0", ""},
    };
    // Drops what the step may have heard while the command started.
    step->heard.clear();
    for (const auto& [pixel, heard, selected] : moves) {
        Move(pixel);
        EXPECT_EQ(std::exchange(step->heard, {}), heard);
        EXPECT_EQ(Names(step->GetSelectionSet()), selected);
        EXPECT_EQ(Names(document->GetPreviewSelectionSet()), selected);
    }
    Move(kLeft);
    Run(0, false);
    EXPECT_EQ(Names(document->GetPreviewSelectionSet()), "") << "another command interrupts";
}

TEST_F(EditSelectorStateTest, DragsItWithoutAPick)
{
    // Has to be set before the cursor reaches the object, because handles are given out in
    // OnSelect.
    step->givesHandles = true;
    Drag(kLeft, kLeft + CPoint(50, 0));
    // There was no click before the drag, so these steps show that hovering alone made the handle
    // available.
    EXPECT_GT(step->dragSteps, 5);
}

TEST_F(EditSelectorStateTest, ReportsEnterAndEscAfterTheMessage)
{
    Receiver receiver;
    Key(VK_RETURN); // nobody wants to know
    step->SetCmdTarget(&receiver);
    Key(VK_RETURN);
    // Both keys are pressed before messages are pumped, and the receiver must get their commands
    // in the same order.
    Key(VK_ESCAPE);
    PumpMessages();
    EXPECT_THAT(receiver.commands, testing::ElementsAre(DIALOG_CONFIRMED, DIALOG_CANCELLED));

    auto gone = std::make_unique<Receiver>();
    step->SetCmdTarget(gone.get());
    // The command of this key may still be waiting when the target is withdrawn and destroyed.
    // Pumping afterwards must not reach the receiver that is gone.
    Key(VK_RETURN);
    step->SetCmdTarget(nullptr);
    gone.reset();
    PumpMessages();
}
