// The command that runs when no other does.
#include "Command/Select/SelectCmd.h"
#include "Command/Document/DeleteCmd.h"
#include "Command/Select/SelectCmdEditSelectorState.h"
#include "KU/SelectionSetMgr.h"
#include "PickBench.h"
#include "QvSrv/Document/SelectCmdInterfaces.h"
#include "QvVoObjects/Part/PartNode.h"
#include "Scene/Work/WorkFeatureFilter.h"
#include "VOData/DataUtil.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Part/SolidFeature.h"
#include "tqu/TxnMgr.h"

namespace {
// Runs the select command as the static command of a document with two boxes, L and R, and can add
// two planes on request.
class SelectCmd : public PickBench
{
protected:
    SelectCmd()
    {
        auto owned = std::make_unique<QVxSelectCmd>(document);
        // The document's UI takes the command over below; this raw pointer only serves to reach it
        // afterwards.
        command = owned.get();
        command->AddFilterItem(MakeCounted<VOxTypeFilterItem>(typeid(BoxFaceSelection), 0u, true));
        command->AddFilterItem(MakeCounted<QVxWorkplaneFilter>());
        document->UI()->SetStaticCommand(std::move(owned));
        document->UI()->AddCommand(std::make_unique<QVxDeleteCmd>(document));
        // Keys go to the window that has the focus, so the view needs it before a test presses
        // one.
        view->SetFocus();
        PumpMessages();
    }
    // The tasks are static and would carry over into the next test. Both environments go back to
    // 0, and the last call leaves an environment that doesn't exist as the current one.
    ~SelectCmd() override
    {
        for (const auto task : {QVxSelectCmd::PartEnv, QVxSelectCmd::SolidEnv})
            QVxSelectCmd::SetCurrentTask(0, task);
        QVxSelectCmd::SetCurrentTask(0, QVxSelectCmd::Env(12));
    }

    // A plane above a third box, whose frame is seen at kFrame, and one that is made from it. Both are narrow.
    void AddPlanes()
    {
        QIxPartNode::Create(part, *document->GetSceneRoot());
        ASSERT_TRUE(KYxSolidFeature::Create(part, {.shape = KYxSolidFeature::EShape::Box,
                                                   .origin = {-3, -3, 0},
                                                   .dimensions = {L"6 cm", L"6 cm", L"10 cm"}})
                        .IsOk());
        KYxWorkReference base{part->GetBodies().at(0)};
        // The box is 10 high, so only its top face lies wholly above 9; the side faces and the
        // bottom begin at 0.
        for (const VYxFACE& face : vyx::get_all_faces(part->GetBodies().at(0)->GetGeometry()))
            if (vyx::get_entity_box(face).Min().z > 9)
                base.entity = face.GetId();
        // Half the length of a plane. The first reaches to y = 28 and the second only to 24, so
        // the edge of the first stays free to be clicked at kFrame.
        double length = 28;
        for (TQuRef<KYxGeometry3>& plane : planes) {
            ASSERT_TRUE(KYxGeometry3::Create(part, {KYxWorkMethod::PlaneOffset, {base}, L"1 cm"}, &plane).IsOk());
            TQuRefCast<KYxPlane>(plane)->SetExtent({-4, -length, 0}, {4, length, 0});
            // The next plane is offset from this one, which makes it depend on it: they lie at 11
            // and 12, and deleting the first leaves the second without its base.
            base = {plane};
            length -= 4;
        }
        VOxDataUtil::GetSceneTagMap().GetScene<QIxPartNode>(part)->Update();
    }
    void Key(int key)
    {
        Input::KeyDown(key);
        Input::KeyUp(key);
        PumpMessages();
    }
    static constexpr CPoint kFrame{400, 20};

    std::string Selected() const { return Names(document->GetPreSelectionSet()); }

    QVxSelectCmd* command;
    TQuRef<KYxPart> part = KYxPart::Create(document->GetTQuDb());
    std::array<TQuRef<KYxGeometry3>, 2> planes;
};
} // namespace

TEST_F(SelectCmd, SelectsUntilEsc)
{
    Click(kLeft);
    EXPECT_EQ(Selected(), "L");
    Click(kRight, VK_CONTROL);
    EXPECT_EQ(Selected(), "LR");
    Key(VK_ESCAPE);
    EXPECT_EQ(Selected(), "");
    Click(kRight);
    EXPECT_EQ(Selected(), "R") << "it goes on";
}

// The selection made before the other command survives it, while a named set added during that
// command is dropped when it ends.
TEST_F(SelectCmd, ComesBackAfterOtherCommands)
{
    Click(kLeft);
    const PickCmd& other = Run(QVxSelectorState::SelectOne);
    document->GetSelectionSetMgr()->Add(L"Forgotten");
    Click(kRight);
    EXPECT_TRUE(other.ended);
    EXPECT_FALSE(document->GetSelectionSetMgr()->Get(L"Forgotten", false));
    EXPECT_EQ(Selected(), "L");
    Click(kRight, VK_CONTROL);
    EXPECT_EQ(Selected(), "LR");
}

TEST_F(SelectCmd, LetsOthersRestWhileItIsSuspended)
{
    // The two local interfaces stand in for the real ones and are found through their ids once
    // they are constructed.
    struct Constraints : QOxSketchConstraintUtil, TQuStaticInterface
    {
        Constraints() : TQuStaticInterface(JAxGuidForQOxSketchConstraintUtil) {}
        void SetSuspended(ZOxSceneDoc*, bool suspended) override { isSuspended = suspended; }
        void SetActive(ZOxSceneDoc*, bool) override {}
        bool isSuspended = false;
    } constraints;
    struct HiddenLines : QOxHLRxInterface, TQuStaticInterface
    {
        HiddenLines() : TQuStaticInterface(JAxGuidForQOxHLRxInterface) {}
        void SetSuspended(bool suspended) override { isSuspended = suspended; }
        bool isSuspended = false;
    } hiddenLines;
    Run(0);
    EXPECT_TRUE(constraints.isSuspended && hiddenLines.isSuspended);
    // Ending the other command lets the select command resume, and both interfaces must hear of
    // it.
    document->UI()->TerminateDynamicContexts();
    EXPECT_FALSE(constraints.isSuspended || hiddenLines.isSuspended);
}

TEST_F(SelectCmd, GoesOnWithAnotherSelector)
{
    Click(kLeft);
    Move(kRight);
    // The new state is given the same selection set and filter, so L stays selected and the next
    // click adds to it. The cursor already rests on the right box when the states change.
    command->GetSelectCmdState()->SetSelectorState(new QVxSelectCmdEditSelectorState(
        document->GetPreSelectionSet(), command->GetSelectionFilter(), QVxSelectorState::StaticCmd));
    Click(kRight, VK_CONTROL);
    EXPECT_EQ(Selected(), "LR");
}

TEST_F(SelectCmd, DeleteKeyDeletesWhatItCan)
{
    AddPlanes();
    Click(kLeft);
    Key(VK_DELETE);
    EXPECT_EQ(Selected(), "L") << "a face can't be deleted";

    // Adds the first plane to the face that is still selected. Deleting then takes the plane,
    // skips the face and empties the whole selection.
    Click(kFrame, VK_CONTROL);
    // Kept to follow the parameter itself: the reference becomes empty when the parameter goes
    // with its plane, and must lead to the same object after the undo.
    const auto offset = planes[0]->GetParameter();
    Key(VK_DELETE);
    EXPECT_FALSE(planes[0]);
    EXPECT_TRUE(document->GetPreSelectionSet()->IsEmpty());
    ASSERT_TRUE(planes[1]);
    EXPECT_FALSE(planes[1]->IsHealthy()) << "it was made from the other one";
    EXPECT_FALSE(offset) << "nothing else uses it";
    EXPECT_EQ(TQuTxnMgr::GetDoneTxns(&document->GetTQuDb()).back()->GetName(), L"Delete");

    document->Undo();
    ASSERT_TRUE(planes[0] && offset);
    EXPECT_TRUE(planes[1]->IsHealthy());
    EXPECT_EQ(planes[0]->GetParameter(), offset);
}

TEST_F(SelectCmd, ObserversMayTakeTheDeletingOver)
{
    AddPlanes();
    // Marks only the Delete event as handled. The command then leaves the deleting to the
    // observer, which does nothing, so the plane remains.
    TQuFunctionalObjectObserver observer([](TQuEvent& event) {
        static_cast<XSelectorTargetEvent&>(event).isHandled = event.GetCode() == XSelectorTargetEvent::Delete;
        return false;
    });
    TQuNotifier::NotifyOnEventTo(KAxApp::Get(), observer, kBeforeChange);
    Click(kFrame);
    Key(VK_DELETE);
    EXPECT_TRUE(planes[0]);
}

TEST_F(SelectCmd, RemembersATaskForEachEnvironment)
{
    using Cmd = QVxSelectCmd;
    // Starts from true, so that the change to false by SetCurrentTask can be seen.
    Cmd::m_isBodyLevelTask = true;
    // PartEnv2 is no environment of its own: the task is stored under PartEnv, which also becomes
    // the current one.
    Cmd::SetCurrentTask(7, Cmd::PartEnv2);
    EXPECT_FALSE(Cmd::IsBodyLevelTask());
    EXPECT_EQ(Cmd::m_currentEnvironment, Cmd::PartEnv);
    Cmd::SetCurrentTask(5, Cmd::SolidEnv);
    EXPECT_EQ(Cmd::GetCurrentTask(Cmd::CurrentEnv), 5u);
    EXPECT_EQ(Cmd::GetCurrentTask(Cmd::PartEnv), 7u);
    // The 9 is stored nowhere; asking for the current task gives 0, and the tasks of the real
    // environments stay.
    Cmd::SetCurrentTask(9, Cmd::Env(12));
    EXPECT_EQ(Cmd::GetCurrentTask(Cmd::CurrentEnv), 0u) << "there is no such environment";
    EXPECT_EQ(Cmd::GetCurrentTask(Cmd::SolidEnv), 5u);
}
