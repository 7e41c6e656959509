// Zooming with the mouse wheel and with F3, while a command runs.
#include "Bench.h"
#include "Command/View/Resources.h"
#include "MFC/CmdUI.h"
#include "VO/SceneView.h"
#include "VO/ZorloNavTool.h"
#include "Windows/Window.h"
#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/EventTarget.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/TargetResolver.h"
#include "ZOUI/Util.h"

namespace {
// Runs in the document, and says whether zooming is allowed.
class RunningCommand : public ZOxDocCmd
{
    // The map below ties the numbers of commands and camera events to the handlers. Without it the
    // counters would stay at 0 and the question whether zooming is allowed would not reach
    // OnUpdateZoom.
    DECLARE_MESSAGE_MAP()

public:
    explicit RunningCommand(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    // Nothing to do: the tests use only the state that OnUpdateZoom gives to this command, and
    // never run it.
    void OnZoom() {}
    void OnUpdateZoom(CCmdUI* ui) { ui->Enable(allowsZoom); }
    int OnBegin() { return ++begun; }
    int OnEnd() { return ++ended; }

    // Read whenever the state is asked for, so a test can change it while the command is running.
    bool allowsZoom = true;
    int begun = 0, ended = 0; // changes of the camera that it heard of

private:
    // Has to stand before the resolver, which is given its address. Members are destroyed in
    // reverse order, so the target also outlives the resolver.
    ZOxDocEventTarget m_target;
    ZOxTargetResolver m_resolver{&m_target};
};

BEGIN_MESSAGE_MAP(RunningCommand, ZOxDocCmd)
ON_COMMAND(ID_ZOOM, OnZoom)
ON_UPDATE_COMMAND_UI(ID_ZOOM, OnUpdateZoom)
ON_FRAMEWORK_EVENT(ID_VIEW_BEGIN_INTERACTIVE, OnBegin)
ON_FRAMEWORK_EVENT(ID_VIEW_END_INTERACTIVE, OnEnd)
END_MESSAGE_MAP()

// A box from the front; a centimetre takes 200 pixels.
class ZoomListener : public testing::Test
{
protected:
    ZoomListener()
    {
        bench.Play({"part", "box 0 0 0  4 3 2", "size 960 600"});
        auto added = std::make_unique<RunningCommand>(View().GetDocument());
        // The pointer is taken before ownership passes to the document's UI. It must not be used
        // after the document has been closed.
        command = added.get();
        View().GetDocument()->UI()->AddCommand(std::move(added));
        command->Execute();
        Look(JOxCamera::Parallel);
        bench.Play({"move 480 300"});
    }
    ~ZoomListener() override { bench.Play({"wait 600"}); } // the wheel has come to rest

    VOxSceneView& View() const { return *bench.GetApplication().GetView(); }
    JOxWorldCamera& Camera() const { return *View().GetGraphicsContext()->GetCamera(); }
    PkGePoint3d PixelOf(const PkGePoint3d& point) const { return Camera().GetTransform(960, 600).ToDevice(point); }
    double FieldWidth() const
    {
        // The camera hands out both sizes at once, and the tests need only the width, which is 4.8
        // for 960 pixels at the start.
        double width, height;
        Camera().GetNominalFieldOfView(width, height);
        return width;
    }

    void Look(JOxCamera::EProjection projection)
    {
        // A new camera is set up each time, so nothing of an earlier zoom remains. The eye is at
        // -10 and the target at 1.5 in depth, which gives the distance of 11.5 from which the
        // tests reckon.
        JOxWorldCamera camera(4.8, 2.4);
        camera.SetPositionTargetUpVector({2, -10, 1}, {2, 1.5, 1}, {0, 0, 1});
        camera.SetAspectRatio(960, 600);
        camera.SetProjectionType(projection);
        Camera() = camera;
    }

    Bench bench;
    RunningCommand* command;
};

TEST_F(ZoomListener, WheelZoomsToThePointUnderTheCursor)
{
    // The point is as deep as the target, at 1.5, and off the middle of the view, so a zoom about
    // the middle would visibly shift it.
    const PkGePoint3d point{4, 1.5, 2};
    const struct
    {
        JOxCamera::EProjection projection;
        const char* key; // that is held
        double field;
        double distance;
    } cases[] = {
        {JOxCamera::Parallel, "", 4.8 * 0.808, 11.5},
        {JOxCamera::Perspective, "", 4.8 * 0.808, 11.5 * 0.808},
        {JOxCamera::Perspective, "ctrl", 4.8, 11.5},
        {JOxCamera::Perspective, "shift", 4.8, 11.5 / 0.808},
    };
    for (const auto& [projection, key, field, distance] : cases) {
        SCOPED_TRACE(std::to_string(projection) + key);
        Look(projection);
        const bool isHeld = *key;
        bench.Play({"move at 4 1.5 2"});
        if (isHeld)
            bench.Play({std::string("hold ") + key});
        const PkGePoint3d before = PixelOf(point);
        bench.Play({"wheel 1"});
        if (isHeld)
            bench.Play({std::string("let go ") + key});
        EXPECT_NEAR(FieldWidth(), field, 1e-9);
        EXPECT_NEAR(Camera().GetDistance(), distance, 1e-9);
        if (std::string(key) != "ctrl") { // it takes the target along
            // The mouse stands on a whole pixel, which can be half a pixel off the point, hence
            // the tolerance.
            EXPECT_NEAR(PixelOf(point).x, before.x, 0.6);
            EXPECT_NEAR(PixelOf(point).y, before.y, 0.6);
        }
    }
}

TEST_F(ZoomListener, QuickTurnsOfTheWheelAreOneChange)
{
    for (int burst = 1; burst <= 2; ++burst) {
        const JOxWorldCamera first = Camera();
        for (int i = 0; i < 10; ++i)
            bench.Play({"wheel 1", "wait 40"});
        EXPECT_EQ(command->begun, burst);
        // The burst has just stopped, so its end has not been reported yet. That takes the longer
        // rest that follows: pauses of 40 ms hold the turns together, while 600 ms end them.
        EXPECT_EQ(command->ended, burst - 1);
        bench.Play({"wait 600"});
        EXPECT_EQ(command->ended, burst);
        // One step back undoes all ten turns, and none is left after it, so the burst was stored
        // as a single view.
        View().ReturnToLastCamera(true);
        EXPECT_TRUE(Camera().ShowsSameAs(first));
        EXPECT_FALSE(View().IsPreviousView());
    }
}

TEST_F(ZoomListener, WheelOutlivesItsDocument)
{
    bench.Play({"wheel 1"});
    ZOxUtil::GetApp()->CloseDocument(View().GetDocument());
    // The end of the turn is still due when the document closes. The wait lets its time come
    // without a document, which has to pass without harm.
    bench.Play({"wait 600"});
}

// However a drag ends, nothing of it remains.
TEST_F(ZoomListener, DragsWhileF3IsHeld)
{
    const struct
    {
        const char* name;
        std::vector<std::string> steps;
        // Dragging down by 20 pixels widens the field by a fifth, from 4.8 to 5.76. Esc takes that
        // back.
        double field;
    } cases[] = {
        {"released", {"release"}, 4.8 * 1.2},
        {"F3 released first", {"let go F3", "release"}, 4.8 * 1.2},
        {"Esc", {"key Esc", "release"}, 4.8},
    };
    for (const auto& [name, steps, field] : cases) {
        SCOPED_TRACE(name);
        Look(JOxCamera::Parallel);
        // The steering wheel is shown beforehand, so that hiding it during the drag and bringing
        // it back can both be seen.
        View().GetZorloNavTool()->SetSteeringWheelShown(true);
        bench.Play({"hold F3", "press 480 300", "move 480 320"});
        EXPECT_FALSE(View().GetZorloNavTool()->SteeringWheelShown());
        EXPECT_TRUE(View().GetGraphicsContext()->GetFlags() & VOxGraphicsContext::Interactive);
        bench.Play(steps);
        // With button and key up, another 80 pixels downwards must not zoom any further.
        bench.Play({"let go F3", "move 480 400"});
        EXPECT_NEAR(FieldWidth(), field, 1e-9);
        EXPECT_FALSE(View().GetGraphicsContext()->GetFlags() & VOxGraphicsContext::Interactive);
        EXPECT_TRUE(View().GetZorloNavTool()->SteeringWheelShown());
        EXPECT_FALSE(GetCapture());
        // Only a drag that changed the view may be returned from. After Esc there is nothing to go
        // back to, and the next call leaves the field at 4.8.
        EXPECT_EQ(View().IsPreviousView(), field != 4.8);
        View().ReturnToLastCamera(true);
        EXPECT_NEAR(FieldWidth(), 4.8, 1e-9);
    }
}

TEST_F(ZoomListener, EndsWhenItsKeysGoElsewhere)
{
    bench.Play({"hold F3", "press 480 300", "move 480 320"});
    // Windows sends this message when a window has to give up its mouse capture, for instance to a
    // dialog. Unlike Esc, it keeps the zoom reached so far.
    View().SendMessage(WM_CANCELMODE);
    bench.Play({"move 480 400"});
    EXPECT_NEAR(FieldWidth(), 4.8 * 1.2, 1e-9);
    EXPECT_FALSE(command->IsListenerActive());
    EXPECT_FALSE(View().GetGraphicsContext()->GetFlags() & VOxGraphicsContext::Interactive);

    // Button and key are let go first, so that what follows is a new drag and not the rest of the
    // cancelled one.
    bench.Play({"release", "let go F3", "hold F3", "press 480 300"});
    ZOxUtil::GetApp()->CloseDocument(View().GetDocument()); // in the middle of a drag
}

TEST_F(ZoomListener, NeedsTheZoomCommand)
{
    command->allowsZoom = false;
    // The wheel and the drag with F3 are both tried, and neither may touch the field while the
    // command is disabled.
    bench.Play({"move 480 300", "wheel 1", "hold F3", "press 480 300", "move 480 320", "release", "let go F3"});
    EXPECT_NEAR(FieldWidth(), 4.8, 1e-9);
}
} // namespace
