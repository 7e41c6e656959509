// Bodies that are only previews.
#include "Control/Common/GRUtils.h"
#include "PartScene.h"
#include "Scene/Part/FaceFilter.h"
#include "VO/ScenePainter.h"

namespace {

class PreviewBody : public PartScene
{
};

// Picking at the same point before and after shows that the empty result comes from the preview
// attributes and not from a ray that misses the box.
TEST_F(PreviewBody, IsDrawnOverTheModelAndNotPicked)
{
    AddBox({0, 0, 0}, 2, 2, 2);
    LookAlong({0, 0, -1}, PkGeVector3d::kYAxis);
    Accept<QIxFaceFilter>(QIxFaceFilter::AnyFace);
    EXPECT_FALSE(PickAt({1, 1, 2})->IsEmpty());
    const TQuRef<QIxBodyNode> body = node->GetBodyNode(part->GetBodies().at(0));
    QVxGRUtils::AddAttributesForPreviewBodyNode(body);
    EXPECT_TRUE(PickAt({1, 1, 2})->IsEmpty());

    JOxRecordingDrawTarget target(kWidth, kHeight, *context.GetCamera());
    context.PaintOn(&target);
    VOxScenePainter(context).DrawScene(*root);
    // The target is a local object, so the context lets go of it as soon as the scene is drawn.
    context.PaintOn(nullptr);
    // With no entries the loop below would pass without having checked anything.
    ASSERT_FALSE(target.GetEntries().empty());
    for (const auto& entry : target.GetEntries())
        EXPECT_GT(entry.state.depthPriority, 0) << "over what the model has there";
    QVxGRUtils::AddAttributesForPreviewBodyNode({}); // nothing to prepare
}

} // namespace
