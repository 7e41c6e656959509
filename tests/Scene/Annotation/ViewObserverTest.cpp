// Annotations that are drawn in a view without being in its scene.
#include "Jo/RecordingDrawTarget.h"
#include "Scene/Annotation/3daViewObserver.h"
#include "VOData/DisplayListItems.h"
#include "VOData/GraphicsContext.h"
#include "tqu/Database.h"

#include <gtest/gtest.h>

TEST(AnnotationViewObserver, DrawsItsNodeAlsoAsACopy)
{
    // The database, the context and the target all live on the stack. The target is declared last
    // and so is destroyed before the context that paints on it.
    TQuDatabase database;
    const auto node = TQuNew<VOxDisplayListNode>(database.MainSegment());
    node->GetDisplayList()->Add(TQuNew<VOxDisplayListPoint>(database.MainSegment(), PkGePoint3d{1, 2, 3}));
    VOxGraphicsContext context;
    context.SetSize(800, 600);
    JOxRecordingDrawTarget target(800, 600, *context.GetCamera());
    context.PaintOn(&target);

    QVx3daViewObserver observer;
    observer.OnRenderScene(context);
    // An observer without a node must draw nothing.
    EXPECT_TRUE(target.GetEntries().empty());
    observer.SetNode(node);
    // The copy is taken while the node is set and assigned back after the original was cleared, so
    // the point appears only if copying and assignment both carry the node.
    const QVx3daViewObserver copy(observer);
    observer.SetNode({});
    observer = copy;
    observer.OnRenderScene(context);
    ASSERT_EQ(target.GetEntries().size(), 1u);
    EXPECT_EQ(target.GetEntries().front().points.front(), PkGePoint3d(1, 2, 3));
    // The context must let go of the target before the target goes out of scope.
    context.PaintOn(nullptr);
}
