// Graphics that are drawn over the scene once a view has painted it.
#include "Scene/Selector/DisplayObserver.h"
#include "Jo/RecordingDrawTarget.h"
#include "Scene/Selector/AreaSelection.h"
#include "Scene/Selector/DisplayObj.h"
#include "VOData/GraphicsContext.h"

namespace {
class DisplayObserverTest : public testing::Test
{
protected:
    // The context paints on the recording target, so each thing drawn can be read back as an entry
    // with its points and its state.
    DisplayObserverTest()
    {
        context.SetSize(100, 100);
        context.PaintOn(&target);
        object.Add(MakeCounted<JOxDisplayListMarker>(PkGePoint3d(1, 2, 3), 5.0, JOxColor()));
    }

    VOxGraphicsContext context;
    // Built from the camera of the context, which therefore has to be declared before it.
    JOxRecordingDrawTarget target{100, 100, *context.GetCamera()};
    QVxDisplayObj object;
};
} // namespace

TEST_F(DisplayObserverTest, DrawsInTheWorldAndInFrontOfTheModel)
{
    // If this shift were still in force while drawing, the marker would be recorded at (11, 2, 3)
    // instead of (1, 2, 3).
    target.SetModelingMatrix(PkGeMatrix3d().setToTranslation(PkGeVector3d(10, 0, 0))); // left over from the scene
    target.SetDepthPriority(1);
    QVxDisplayObserver observer(&object);
    observer.OnRenderScene(context);

    ASSERT_EQ(target.GetEntries().size(), 1u);
    EXPECT_EQ(target.GetEntries()[0].points[0], PkGePoint3d(1, 2, 3));
    // Depth priority 3 has to come from the observer, as the target was left at 1.
    EXPECT_EQ(target.GetEntries()[0].state.depthPriority, 3);

    // The target is as it was, and the object holds on to none.
    EXPECT_EQ(target.GetDepthPriority(), 1);
    EXPECT_EQ(target.GetModelingMatrix(), PkGeMatrix3d().setToTranslation(PkGeVector3d(10, 0, 0)));
    EXPECT_EQ(context.GetDrawTargetStack().Top(), &target);
    EXPECT_EQ(object.GetDrawTarget(), nullptr);
}

TEST_F(DisplayObserverTest, ShowsByTheLineWhatARectangleTakes)
{
    QVxAreaSelection area;
    area.Show();
    area.Press({50, 50});
    // Both ends lie 30 pixels from the press at (50, 50): x = 80 is to its right and gives a solid
    // line, x = 20 to its left and gives a dashed one.
    for (const auto& [end, pattern] :
         {std::pair{CPoint(80, 80), JOxLineStyle::kSolid}, {CPoint(20, 80), JOxLineStyle::kShortDashed}}) {
        area.Draw(end, JOxColor());
        // Without this, entry 0 would still be the solid line of the first round.
        target.Clear();
        static_cast<QVxDisplayObserver*>(area.GetViewObserver())->OnRenderScene(context);
        // Stops the test before entry 0 is read from an empty list.
        ASSERT_GE(target.GetEntries().size(), 4u);
        EXPECT_EQ(target.GetEntries()[0].state.lineStyle.pattern, pattern);
    }
}

TEST_F(DisplayObserverTest, DrawsNothingWithoutAnObject)
{
    QVxDisplayObserver().OnRenderScene(context);
    EXPECT_TRUE(target.GetEntries().empty());
}
