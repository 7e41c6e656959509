// What the transcript holds of changes to views, and of undo in the middle of a command.
#include "Bench.h"
#include "Jo/DriverSettings.h"
#include "VO/SceneView.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"

#include <fstream>

namespace {
// Changes views while a transcript is recorded, replays it in fresh documents and compares the
// views or the model. The tests print what they need first, then stop the recording and replay the
// file in documents opened anew. Where two documents are open, small functions print both and step
// from one to the next, ending at the one where they began. A transcript can also be completed by
// hand with a line that this machine wouldn't record.
class ViewRequests : public testing::Test
{
protected:
    // This setting belongs to the whole process, so it is put back for the tests that follow.
    ~ViewRequests() override { JOxDriverSettings::SetEnableHydra(false); }

    VOxSceneView& View() const { return *bench.GetApplication().GetView(); }
    void WriteTranscript(const std::string& request)
    {
        bench.Play({"record view.transcript", "box 0 0 0  1 1 1"});
        std::string lines = bench.Print("transcript");
        // Recording goes to the same file, so it has to end before the file is written anew with
        // the added line.
        KAxUtil::GetTranscriptMgr()->Stop();
        std::ofstream("view.transcript") << lines << "1 " << request << " ;\n";
    }

    Bench bench;
};

TEST_F(ViewRequests, ReplaySetsTheViewAsItWasRecorded)
{
    bench.Play({"part", "record view.transcript", "command ID_RAY_TRACING", "command ID_TEXTURES_OFF",
                "command ID_GROUND_REFLECTION", "command ID_XRAY_GROUND_SHADOW", "command ID_PERSPECTIVE",
                "command ID_SHOW_WIREFRAME_WITH_HIDDEN_EDGES"});
    const std::string transcript = bench.Print("transcript");
    EXPECT_THAT(transcript, testing::HasSubstr("ViewPropertyChange CameraType=1 ViewType=3 ShadowType=2 Reflection=1 "
                                               "UseVelorin=1 TexturesOnOff=0 UseGPURT=0 IsPerspectiveWithOrthoFace=0"));
    KAxUtil::GetTranscriptMgr()->Stop();
    bench.Play({"part"});
    // A new part is shaded with edges, so the wireframe seen after the replay must come from the
    // transcript.
    ASSERT_EQ(View().GetViewType(), VOxVisualStyle::ShadedWithEdges);
    bench.Play({"replay view.transcript"});
    EXPECT_EQ(View().GetViewType(), VOxVisualStyle::WireframeWithHiddenEdges);
    EXPECT_EQ(View().GetCameraType(), JOxCamera::Perspective);
    EXPECT_EQ(View().GetShadowType(), VOxSceneView::XRayGroundShadow);
    EXPECT_TRUE(View().GetVisualStyle()->EnabledGroundReflection());
    EXPECT_TRUE(View().GetVisualStyle()->GetVelorinFlag());
    EXPECT_FALSE(View().GetVisualStyle()->TexturesOnOff());
}

TEST_F(ViewRequests, ReplayFindsTheViewBehindAnotherDocument)
{
    const auto printViews = [&] {
        std::string views;
        for (int i = 0; i < 2; ++i) {
            views += bench.Print("command ID_GROUND_SHADOW");
            // The camera is printed from the iso view, whose direction depends on which side of
            // the cube is the front. So the changed front shows in the print too.
            bench.Play({"command ID_VIEW_ISO"});
            views += bench.Print("camera");
            bench.Play({"menu Next Document"});
        }
        return views;
    };
    // The second part is opened later, and then the first is brought back and its view is changed.
    // The replay has to find that view again and not take the one opened last.
    bench.Play({"part", "record view.transcript", "box 0 0 0  4 3 2", "part", "box 0 0 0  1 1 1", "menu Next Document",
                "view right", "command ID_GROUND_SHADOW", "command ID_CUBE_SET_FRONT"});
    const std::string recorded = printViews();
    KAxUtil::GetTranscriptMgr()->Stop();
    bench.Play({"answer No", "menu Close", "answer No", "menu Close", "part", "view right", "replay view.transcript"});
    EXPECT_EQ(printViews(), recorded);
}

TEST_F(ViewRequests, ReplayOpensTheWindowOfAComponentWhoseViewChanges)
{
    const auto printBoth = [&] {
        std::string all;
        for (int i = 0; i < 2; ++i) {
            all += bench.Print("model") + std::to_string(View().GetViewType()) +
                   std::to_string(View().IsGroundPlaneEnabled()) + '\n';
            bench.Play({"menu Next Document"});
        }
        return all;
    };
    // The plate is opened in a window of its own while the assembly is recorded, and its view and
    // model are changed there. The replay starts with just an assembly, so it has to open that
    // window itself. Two steps to the next document lead back to the plate, as the checks below
    // confirm.
    bench.Play({"part", "box 0 0 0  4 3 2", "save plate.qpk", "menu Close", "assembly", "record view.transcript",
                "place plate.qpk 6 6 0 A", "open plate.qpk", "command ID_GROUND_PLANE_SHOW", "menu Wireframe",
                "box 1 1 2  2 2 3 join", "menu Next Document", "place plate.qpk 12 6 0 B", "menu Next Document"});
    EXPECT_EQ(View().GetViewType(), VOxVisualStyle::Wireframe);
    EXPECT_TRUE(View().IsGroundPlaneEnabled());
    const std::string recorded = printBoth();
    KAxUtil::GetTranscriptMgr()->Stop();
    bench.Play({"answer No", "menu Close", "answer No", "menu Close", "assembly", "replay view.transcript"});
    EXPECT_EQ(printBoth(), recorded);
}

TEST_F(ViewRequests, RayTracingOnTheGraphicsCardNeedsOne)
{
    bench.Play({"part"});
    // The line asks for ray tracing on the graphics card together with two settings that can be
    // had without one.
    WriteTranscript("ViewPropertyChange ViewType=0 Reflection=2 UseGPURT=1");
    // The replay is expected to report a failure, though it goes on with the rest of the line.
    bench.Play({"fails replay view.transcript"});
    EXPECT_EQ(View().GetViewType(), VOxVisualStyle::Wireframe); // all else is applied
    EXPECT_TRUE(View().GetVisualStyle()->EnabledGroundReflection());
    EXPECT_FALSE(JOxDriverSettings::GetEnableHydra());
}

TEST_F(ViewRequests, UndoInACommandIsReplayedAsFarAsItGoes)
{
    bench.Play({"part", "record undo.transcript", "box 0 0 0  4 3 2", "view iso", "command ID_CG_OFFSET_PLANE", "undo",
                "command ID_CG_OFFSET_PLANE", "redo", "undo"});
    const std::string transcript = bench.Print("transcript");
    // Undo and redo during a command are recorded under names of their own, and the last undo as a
    // plain one. Other lines may stand between them, hence the gaps that run over line ends.
    EXPECT_THAT(transcript, testing::ContainsRegex("UndoInCmd(.|\n)*RedoInCmd(.|\n)*1 Undo "));
    const std::string model = bench.Print("model");
    KAxUtil::GetTranscriptMgr()->Stop();
    bench.Play({"part", "replay undo.transcript"});
    EXPECT_EQ(bench.Print("model"), model);

    // Two more undos in a command than were recorded: the replay has to get past them and leave
    // the model as it was.
    std::ofstream("undo.transcript") << transcript << "1 UndoInCmd ;\n1 UndoInCmd ;\n";
    bench.Play({"part", "replay undo.transcript"});
    EXPECT_EQ(bench.Print("model"), model);
}
} // namespace
