/*
 * Records what a labelled line draws in both projections and checks that the gap for its text is
 * even on the screen.
 */
#include "VOData/DisplayListLabelledLine.h"

#include "Jo/RecordingDrawTarget.h"
#include "VOData/GraphicsContext.h"

namespace {

// A line that runs away from the viewer, with a text in its middle.
TEST(LabelledLine, LeavesTheSameGapAtBothEndsOfItsText)
{
    const BBox letters({-0.5, -0.2, 0}, {0.5, 0.2, 0});
    const TQuRef<VOxDisplayListItem> line(
        new VOxDisplayListLabelledLine({{-5, 0, -10}, {5, 0, 10}}, VOxLineLabel({0, 0, 0}, letters)));
    VOxGraphicsContext context;
    context.SetSize(800, 600);
    context.GetCamera()->SetPositionTargetUpVector({0, 0, 20}, {0, 0, 0}, {0, 1, 0});
    for (const auto projection : {JOxWorldCamera::Parallel, JOxWorldCamera::Perspective}) {
        context.GetCamera()->SetProjectionType(projection);
        JOxRecordingDrawTarget target(800, 600, *context.GetCamera());
        context.PaintOn(&target);
        line->DrawInContext(&context, context.GetPrimAttrCtx());
        // The text splits the line into two strokes, and the gap lies between the end of the first
        // and the start of the second.
        ASSERT_EQ(target.GetEntries().size(), 2u);
        const double left = target.WorldToDevice(target.GetEntries()[0].points.back()).x,
                     right = target.WorldToDevice(target.GetEntries()[1].points.front()).x;
        EXPECT_LT(left, 400);
        // One half is nearer to the eye than the other, so in perspective equal gaps in space
        // would look unequal. They are therefore compared in pixels around the centre at 400.
        EXPECT_NEAR(400 - left, right - 400, 1e-6);
        context.PaintOn(nullptr);
    }
}

} // namespace
