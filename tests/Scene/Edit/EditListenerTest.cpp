// Handles that the user drags while a command runs.
#include "Scene/Edit/EditListener.h"
#include "PickBench.h"
#include "VO/Manipulator.h"
#include "ZOSrv/ChangeRequest.h"
#include "ky/Part/Part.h"
#include "tqu/TxnMgr.h"

namespace {
// Gives the real a new equation when it is executed, and passes on the result of that. Until then
// the real is untouched, so a drag that is cancelled leaves no trace in the model.
class SetEquationReq : public ZOxChangeRequest
{
public:
    SetEquationReq(const TQuRef<KYxReal>& real, std::wstring text)
        : ZOxChangeRequest({}, TQU_CHANGES_MODEL), m_real(real), m_text(std::move(text))
    {
    }
    std::wstring GetRequestIdentityString() const override { return L"Offset"; }
    JAxResult _Execute(ZOxSceneDoc*) override { return m_real->SetEquation(m_text); }

private:
    TQuRef<KYxReal> m_real;
    std::wstring m_text;
};

// Changes an offset by as much as it is moved to the right.
class OffsetHandle : public VOxManipulator
{
public:
    OffsetHandle(VOxSelection* selection, const TQuRef<KYxReal>& offset, const bool& isStuck)
        : VOxManipulator(VOxSelection::Point, selection), m_offset(offset), m_isStuck(isStuck)
    {
    }
    bool StartDrag(VOxGraphicsContext*, const PkGePoint3d&) override
    {
        // Read anew at each start, so what a cancelled drag had added up is forgotten.
        m_value = m_offset->GetValue();
        return true;
    }
    bool Drag(VOxGraphicsContext*, const PkGePoint3d& from, const PkGePoint3d& to) override
    {
        // Adds up the steps, which is right only if each one begins where the last one ended.
        // Movement in y and z doesn't count.
        m_value += to.x - from.x;
        return !m_isStuck;
    }
    SmartPtr<ZOxChangeRequest> GetRequest() override
    {
        // The value is in centimetres, so 2.5 becomes "25 mm". Rounding to whole millimetres
        // absorbs small errors of the mouse position.
        return MakeCounted<SetEquationReq>(m_offset, std::to_wstring(std::lround(m_value * 10)) + L" mm");
    }

private:
    TQuRef<KYxReal> m_offset;
    // A reference, so that a test can make the handle refuse in the middle of a drag. The flag has
    // to outlive the handle.
    const bool& m_isStuck;
    double m_value = 0;
};

// Runs a command that has picked the left object, and gives that selection a handle for a
// parameter of 10 mm. The listener shares the selection set of the command, which is how it comes
// to the handle.
class EditListenerTest : public PickBench
{
protected:
    EditListenerTest()
    {
        const TQuRef<KYxPart> part = KYxPart::Create(document->GetTQuDb());
        EXPECT_TRUE(part->GetFragment()->NewUserParameter(L"Offset", L"10 mm", KYxUnitSimple::Metre, offset).IsOk());

        // The command has picked an object that brings the handle along.
        command.AddListener(&listener);
        listener.SetSelectionSet(command.selector.GetSelectionSet());
        // The click has to come first, as the next line takes the selection it leaves in the set.
        Click(kLeft);
        auto& picked = static_cast<VOxSelection&>(*command.selector.GetSelectionSet()->GetSelections().at(0));
        // The selection owns the handle from here on.
        picked.SetManipulator(std::make_unique<OffsetHandle>(&picked, offset, isStuck));
    }
    size_t CountUndoSteps() const { return TQuTxnMgr::GetDoneTxns(&document->GetTQuDb()).size(); }

    PickCmd& command = Run(0);
    QVxEditListener listener;
    TQuRef<KYxReal> offset;
    bool isStuck = false; // the handle
};
} // namespace

TEST_F(EditListenerTest, OneDragIsOneUndoStep)
{
    // Counted after the fixture has made its own changes, so that just those of the drag are
    // compared.
    const size_t steps = CountUndoSteps();
    // 15 pixels are 1.5 cm, which makes 25 mm out of 10 mm.
    Drag(kLeft, kLeft + CPoint(15, 0)); // 10 pixels are 1 cm
    EXPECT_EQ(offset->GetEquation(), L"25 mm");
    EXPECT_EQ(CountUndoSteps(), steps + 1);
    document->Undo();
    EXPECT_EQ(offset->GetEquation(), L"10 mm");
}

// As an undo does with what it takes back.
TEST_F(EditListenerTest, HoldsWhatIsDraggedWhenItIsUnselected)
{
    // The drag is played by hand because the selection has to vanish while the button is down.
    Move(kLeft);
    Input::Press();
    Move(kLeft + CPoint(5, 0));
    Move(kLeft + CPoint(15, 0));
    ASSERT_TRUE(listener.IsManipulatorActive());
    // The handle belongs to the selection, and both sets now let go of it. The listener must keep
    // it alive until the button is released.
    command.selector.GetSelectionSet()->RemoveAll();
    command.selector.GetAcceptedSelectionSet()->RemoveAll();
    Move(kLeft + CPoint(25, 0));
    Input::Release();
    PumpMessagesFor(600);
    // The step after the removal still counts: 10 mm and 25 pixels make 35 mm.
    EXPECT_EQ(offset->GetEquation(), L"35 mm");
}

TEST_F(EditListenerTest, AnotherCommandCancelsTheDrag)
{
    // The other command is started once without and once with ending the one that runs.
    for (const bool endsThisOne : {false, true}) {
        Move(kLeft);
        Input::Press();
        Move(kLeft + CPoint(5, 0));
        Move(kLeft + CPoint(15, 0));
        EXPECT_TRUE(listener.IsManipulatorActive());
        PickCmd& other = Run(0, endsThisOne);
        // The drag is over as soon as the other command starts. The release that follows must not
        // execute a request, so the offset stays at 10 mm.
        EXPECT_FALSE(listener.IsManipulatorActive());
        Input::Release();
        PumpMessagesFor(600); // the next press is no double click
        EXPECT_EQ(offset->GetEquation(), L"10 mm");
        // Ends the other command before the next round begins.
        document->UI()->Terminate(other.GetEventContext(), yux::kCancel);
    }
}

TEST_F(EditListenerTest, LetsGoOfTheViewWhenTheHandleRefusesToGoOn)
{
    Move(kLeft);
    Input::Press();
    Move(kLeft + CPoint(5, 0));
    Move(kLeft + CPoint(15, 0));
    ASSERT_TRUE(listener.IsManipulatorActive());
    // The handle sees this through its reference and refuses the next step.
    isStuck = true;
    Move(kLeft + CPoint(25, 0));
    EXPECT_FALSE(listener.IsManipulatorActive());
    Input::Release();
    // An object is highlighted under the cursor again only if the listener no longer holds the
    // mouse.
    Move(kRight);
    EXPECT_EQ(Names(document->GetPreviewSelectionSet()), "R");
}

namespace {
// A handle of the command itself.
class CommandHandle : public VOxManipulator, public IVOxExtendedManipulator
{
public:
    CommandHandle(char name, bool isExclusive, std::string& heard)
        : VOxManipulator(VOxSelection::Point, nullptr), m_name(name), m_isExclusive(isExclusive), m_heard(heard)
    {
        ExtendedManipulator(this);
    }
    bool InterestedInSelectionSet(SmartPtr<ZOxSelectionSet>, const PkGePoint3d&) override { return true; }
    bool IsExclusiveManipulator() override { return m_isExclusive; }
    bool StartDrag(VOxGraphicsContext*, const PkGePoint3d&) override
    {
        // All handles of a case write to one string, so it shows which were asked and in what
        // order.
        m_heard += m_name;
        return true;
    }
    bool Drag(VOxGraphicsContext*, const PkGePoint3d&, const PkGePoint3d&) override { return true; }
    bool OnClick(VOxGraphicsContext*, const PkGeLine3d&, bool*) override
    {
        m_heard += m_name;
        // An exclusive handle takes the click, and those after it aren't asked. The others let it
        // pass on.
        return m_isExclusive;
    }
    SmartPtr<ZOxChangeRequest> GetRequest(ZOxSceneDoc**) override { return nullptr; }
    bool OnHover() override { return false; }

private:
    char m_name;
    bool m_isExclusive;
    std::string& m_heard;
};
} // namespace

TEST_F(EditListenerTest, CommandsOwnHandlesShareADragUnlessOneIsExclusive)
{
    // In the last case only B is exclusive. A drag goes to A alone, because A comes first and B
    // can't share it. A click passes A, which doesn't take it, and ends at B, so C hears neither.
    const struct
    {
        bool isExclusive[3];
        const char* dragged;
        const char* clicked; // until one takes it
    } cases[] = {
        {{false, false, false}, "ABC", "ABC"},
        {{true, false, false}, "A", "A"},
        {{false, true, false}, "A", "AB"},
    };
    for (const auto& [isExclusive, dragged, clicked] : cases) {
        std::string heard;
        CommandHandle handles[] = {
            {'A', isExclusive[0], heard}, {'B', isExclusive[1], heard}, {'C', isExclusive[2], heard}};
        // Hides the command of the fixture, so each case has a fresh one.
        PickCmd& command = Run(0);
        Click(kLeft);
        QVxEditListener own(command.selector.GetSelectionSet());
        // The order in which the handles are added is the order in which they are asked.
        for (CommandHandle& handle : handles)
            own.AddSetManipulator(&handle);
        command.AddListener(&own);
        Drag(kLeft, kLeft + CPoint(30, 0));
        EXPECT_EQ(std::exchange(heard, {}), dragged);
        Click(kLeft);
        EXPECT_EQ(heard, clicked);
        // The command was given the address of a listener that lives only for this round, so it
        // has to end before the round does.
        document->UI()->TerminateDynamicContexts();
    }
}
