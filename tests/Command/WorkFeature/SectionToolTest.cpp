// What a tool that places a section of the view gets from its base: a plane that is moved or turned, and a toolbar.
#include "Bench.h"
#include "Command/WorkFeature/CGCommand.h"
#include "Command/WorkFeature/CGSectionRecord.h"
#include "Command/WorkFeature/PlaneCommands.h"
#include "QvSrv/WorkFeature/CGRequestBuilders.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

namespace {

// Overrides the hooks that the base calls for the buttons of its toolbar and writes each call down
// as a word, so a test can compare the calls and their order in one string.
class SectionTool : public QVxCGPlaneTool
{
public:
    SectionTool(const TQuRef<KYxComponent>& component, std::string& heard) : QVxCGPlaneTool(component), m_heard(heard)
    {
    }

    bool IsSectionViewCmd() const override { return true; }
    // The base asks for the mode through this and changes it through the method below, so both
    // have to use the same field.
    bool IsSectionViewRotation() const override { return m_isRotation; }
    void IsSectionViewRotation(bool isRotation) override { m_isRotation = isRotation; }
    void OnCheckCapPreviewButton(bool isChecked) override { m_heard += isChecked ? "filled " : "open "; }
    void OnChangeSectionDirection() override { m_heard += "flip "; }
    void OnChangeSectionMode() override { m_heard += "mode "; }
    void OnChangeSectionPlane1() override { m_heard += "first "; }
    void OnChangeSectionPlane2() override { m_heard += "second "; }

    // Moves the handles 0.5 down from the picked plane, which sets them apart from the pick.
    PkGeMatrix3d GetDefaultOffsetToBuildUI() const override
    {
        return PkGeMatrix3d().setToTranslation(PkGeVector3d(0, 0, -0.5));
    }

protected:
    // Only notes the call and reports success, so OK changes nothing in the model.
    bool BuildRequestOnDialogOk() override
    {
        m_heard += "ok ";
        return true;
    }

private:
    // Belongs to the fixture, which must outlive the tool.
    std::string& m_heard;
    bool m_isRotation = false;
};

class SectionToolTest : public testing::Test
{
protected:
    SectionToolTest()
    {
        bench.Play({"part", "box 0 0 0  4 3 2", "view iso"});
        ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        auto made = std::make_unique<SectionTool>(KYxPart::Of(document->GetTQuDb()), heard);
        // Taken before the move below, after which the smart pointer is empty.
        tool = made.get();
        command = std::make_unique<QVxCGCommand>(document, std::move(made));
    }

    PkGePoint3d GetTriadOrigin() const
    {
        return tool->GetValueEntry().GetTriadRecord()->GetTriad()->GetPendingXformOfTriad() * PkGePoint3d::kOrigin;
    }

    Bench bench;
    std::string heard;
    SectionTool* tool;
    // Owns the tool, so the raw pointer above is valid only as long as this is. Declared last, it
    // is destroyed first, while the text and the host are still there.
    std::unique_ptr<QVxCGCommand> command;
};

TEST_F(SectionToolTest, MovesAndTurnsASectionThatIsThere)
{
    // The mode and the plane have to be set before the command is executed. The plane at z 1 cuts
    // the box in a rectangle of 4 by 3, so the handles start at its middle, 2 1.5.
    tool->IsEditingSection(true);
    tool->SectionEditRefPlane(PkGePlane(PkGePoint3d(0, 0, 1), PkGeVector3d(1, 0, 0), PkGeVector3d(0, 1, 0)));
    command->Execute();
    const auto place = [&](const PkGePoint3d& point) {
        return tool->GetValueEntry().GetTriadRecord()->GetOffset() * point;
    };
    EXPECT_TRUE(GetTriadOrigin().isEqualTo(PkGePoint3d(2, 1.5, 1))) << "in the middle of the cut";
    bench.Play({"type 5 mm", "wait 600"});
    EXPECT_TRUE(place({0, 0, 1}).isEqualTo(PkGePoint3d(0, 0, 1.5)));

    // Hides the button before the switch to turning, to see that it does not come back with the
    // new mode.
    tool->GetValueEntry().GetSectionRecord()->UpdateOKContinueButtons(true, false);
    bench.Play({"push Section_Rotate", "type 90 deg", "wait 600"});
    // The 5 mm first take the point to 2 2.5 1.5, which is 1 beside the middle 2 1.5 1.5 along y.
    // A quarter turn about x then puts it 1 above that middle, at z 2.5.
    EXPECT_TRUE(place({2, 2.5, 1}).isEqualTo(PkGePoint3d(2, 1.5, 2.5))) << "about the middle of the moved plane";
    EXPECT_THAT(bench.Print("toolbar"), testing::Not(testing::HasSubstr("Common_Continue"))) << "still hidden";
    bench.Play({"key Enter"});
    EXPECT_EQ(heard, "ok ");
    EXPECT_EQ(bench.Print("toolbar"), "");
}

TEST_F(SectionToolTest, StartsAwayFromThePick)
{
    // Here the plane comes from a pick, so the prompt and the builder for a planar face are set
    // before the command is executed.
    command->InitTool(MSG_CG_PICK_PLANAR_FACE, false, false, true);
    command->AddOverrideRequestBuilder(RUNTIME_CLASS(PlanarFacePlaneReqBuilder));
    command->Execute();
    bench.Play({"click at 2 1.5 2"});
    // The face is at z 2, and the default offset of -0.5 gives 1.5.
    EXPECT_TRUE(GetTriadOrigin().isEqualTo(PkGePoint3d(2, 1.5, 1.5)));

    const bool isFirst = false;
    tool->GetValueEntry().GetSectionRecord()->UpdateQurterSwitchButtons(true, &isFirst, &isFirst);
    // Six buttons give only four words: the quarter and the first plane are chosen already, so
    // pushing them is not heard.
    bench.Play({"push Section_Quarter", "push Section_ThreeQuarter", "push Section_Plane1", "push Section_Plane2",
                "push Section_Flip", "push SectionView_ShowCapPreview"});
    EXPECT_EQ(heard, "mode second flip filled ") << "what is chosen already changes nothing";
    bench.Play({"key Esc"});
    EXPECT_EQ(bench.Print("toolbar"), "");
}

} // namespace
