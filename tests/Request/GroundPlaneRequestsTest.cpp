// What the transcript holds of the plane under the model.
#include "Request/GroundPlaneRequests.h"
#include "Bench.h"
#include "KU/Document.h"
#include "KU/LocalStylesManager.h"
#include "VO/GroundPlane.h"
#include "VO/SceneView.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"

#include <fstream>

namespace {
// Gives a document the settings of its ground plane by a change request and compares what it holds
// then, and after a replay, with what is expected. One test records the request itself; another
// adds handwritten lines to the recorded start of a transcript. In both, recording is stopped
// before Replay writes its own file and plays it in a new part. The last test does without view
// and transcript.
GroundPlaneSetting MakeSettings()
{
    GroundPlaneSetting settings;
    settings.originPoint = {1, 2, 3};
    settings.lowerLeft = {-5, -4, 0};
    settings.upperRight = {10, 5, 0};
    settings.heightOffset = 0.5;
    // The alpha of 1 differs from the opacity of 0.25 below, so a test can tell which of the two
    // was kept.
    settings.planeColor = {1, 0.5f, 0.25f, 1};
    settings.orientation = 2;
    settings.planeOpacity = 0.25f;
    settings.planeRadius = 7;
    settings.minorGridSize = 5;
    settings.majorPerLines = 4;
    settings.reflectance = 35;
    settings.blurAmount = 20;
    settings.blurFallOff = 0.29;
    settings.usePlaneColor = settings.showGrid = true;
    return settings;
}

class GroundPlaneRequests : public testing::Test
{
protected:
    GroundPlaneRequests() { bench.Play({"part"}); }

    ZOxSceneDoc& Document() const { return *bench.GetApplication().GetView()->GetDocument(); }
    GroundPlaneSetting GetSettings() const
    {
        return KUxStyles::Of(Document().GetTQuDb())->GetSceneOptions().groundPlane;
    }
    void Replay(const std::string& lines)
    {
        // The stream is a temporary object, so the file is closed and complete before the bench
        // reads it.
        std::ofstream("ground.transcript") << lines;
        bench.Play({"part", "replay ground.transcript"});
    }

    Bench bench;
};

TEST_F(GroundPlaneRequests, SettingsComeBackFromTheTranscript)
{
    GroundPlaneSetting settings = MakeSettings();
    bench.Play({"record recorded.transcript"});
    ASSERT_TRUE(Document().ProcessChangeRequest(*MakeCounted<QVxGroundPlaneSettingReq>(settings)).IsOk());
    EXPECT_EQ(GetSettings(), settings);
    const std::string lines = bench.Print("transcript");
    KAxUtil::GetTranscriptMgr()->Stop();

    Replay(lines);
    settings.planeColor.alpha = settings.planeOpacity; // the line has only one of them
    EXPECT_EQ(GetSettings(), settings);
    // The replayed request is one step: a single undo leads back to the defaults.
    bench.Play({"undo"});
    EXPECT_EQ(GetSettings(), KUxSceneOptions().groundPlane);
}

TEST_F(GroundPlaneRequests, OlderTranscriptsCanBeReplayed)
{
    // What is printed here serves as the head of each case's transcript, to which one line is
    // added.
    bench.Play({"record empty.transcript", "box 0 0 0  1 1 1"});
    const std::string start = bench.Print("transcript");
    KAxUtil::GetTranscriptMgr()->Stop();
    const struct
    {
        const char* arguments;
        int resizeType;
        float opacity;
    } cases[] = {{"PlaneOpacity=0.25", GroundPlaneSetting::Automatic, 0.25f},
                 {"AutoResize=0", GroundPlaneSetting::UserSize, 0},
                 {"AutoResize=1", GroundPlaneSetting::Automatic, 0},
                 {"AutoResize=1 AutoResizeNew=0", GroundPlaneSetting::UserSize, 0}};
    for (const auto& [arguments, resizeType, opacity] : cases) {
        SCOPED_TRACE(arguments);
        Replay(start + "1 GroundPlaneSetting MinorGridSize=2 " + arguments + " ;\n");
        GroundPlaneSetting expected;
        expected.minorGridSize = 2;
        expected.resizeType = resizeType;
        // The one value in the line goes to both the opacity and the alpha of the colour.
        expected.planeOpacity = expected.planeColor.alpha = opacity;
        expected.dynamicReduceGrid = false;
        EXPECT_EQ(GetSettings(), expected);
    }
}

TEST_F(GroundPlaneRequests, DocumentWithoutAViewKeepsTheSettingsToo)
{
    ZOxSceneDoc document(QOxDocument::PartDocument, L"Hidden");
    // The styles are made for the database before the request, which has no view to go through
    // here.
    KUxStyles styles(document.GetTQuDb());
    ASSERT_TRUE(document.ProcessChangeRequest(*MakeCounted<QVxGroundPlaneSettingReq>(MakeSettings())).IsOk());
    GroundPlaneSetting expected = MakeSettings();
    expected.planeOpacity = expected.planeColor.alpha; // which counts here
    // The orientation of 2 and the radius of 7 that were sent don't arrive in a document without a
    // view.
    expected.orientation = 0;
    expected.planeRadius = 0;
    EXPECT_EQ(styles.GetLocalStylesManager()->GetSceneOptions().groundPlane, expected);
}
} // namespace
