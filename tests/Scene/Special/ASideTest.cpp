/*
 * Checks the selection of an A-side constraint on the top face of a box: when it may be deleted,
 * and what it draws under different render styles. The fixture builds the face and the constraint
 * from it, and both tests make their selections from that shared constraint. Drawing goes to a
 * recording target, so the tests compare kinds of primitives instead of pixels.
 */
#include "PartScene.h"
#include "Scene/Special/ASideSelection.h"
#include "ZOSrv/ChangeRequest.h"

namespace {

class ASide : public PartScene
{
protected:
    ASide()
    {
        AddBox({0, 0, 0}, 4, 3, 1);
        const TQuRef<KYxBody> body = part->GetBodies()[0];
        const std::string feature = std::to_string(part->GetAllFeatures()[0]->GetNodeId());
        // The id is put together from the node id of the box feature, so it names the top face
        // whatever number the feature got.
        face = part->GetFragment()->New<KYxMatchedFace>(body, _GeomId{"F" + feature + ".top"});
        side = ZUxASideConstraint::Create(face);
    }

    // What a view with these styles draws of the selection.
    std::vector<JOxRecordingDrawTarget::Kind> Draw(uint32_t styles)
    {
        LookAlong({0, 1, -1});
        JOxRecordingDrawTarget target(kWidth, kHeight, *context.GetCamera());
        context.PaintOn(&target);
        // All styles are cleared first, so that what is drawn depends on the given ones and not on
        // defaults or an earlier call.
        context.SetRenderStyle(~0u, false);
        context.SetRenderStyle(styles, true);
        ZUxASideSelection(side, {}).Draw(&context, true);
        // The target is local, so the context must let go of it before this function returns.
        context.PaintOn(nullptr);
        std::vector<JOxRecordingDrawTarget::Kind> kinds;
        for (const auto& entry : target.GetEntries())
            kinds.push_back(entry.kind);
        return kinds;
    }

    TQuRef<KYxMatchedFace> face;
    TQuRef<ZUxASideConstraint> side;
};

} // namespace

TEST_F(ASide, StaysWhileTheOppositeSideNeedsIt)
{
    const ZUxASideSelection selection(side, {});
    EXPECT_TRUE(selection.IsHealthy());
    EXPECT_TRUE(selection.CanDelete());
    const auto opposite = ZUxOppositeFace::Create(face);
    EXPECT_FALSE(selection.CanDelete());
    TQuRefDeleteTarget(opposite);
    EXPECT_TRUE(selection.CanDelete());

    SmartPtr<ZOxChangeRequest> request;
    ASSERT_TRUE(ZUxASideSelection(side, {}).Delete(request).IsOk());
    ASSERT_TRUE(request->_Execute(nullptr).IsOk());
    // Both the reference and the selection made before the deletion notice that the constraint is
    // gone.
    EXPECT_FALSE(side);
    EXPECT_FALSE(selection.IsHealthy());
}

TEST_F(ASide, IsShownAsTheViewShowsSelections)
{
    using Kind = JOxRecordingDrawTarget::Kind;
    using Style = VOxGraphicsContext;
    EXPECT_EQ(Draw(Style::Faces | Style::FilledHighlights), std::vector{Kind::Triangles});
    // The four polylines match the four edges of the rectangular top face.
    EXPECT_EQ(Draw(Style::Faces), std::vector(4, Kind::Polyline));
    EXPECT_EQ(Draw(Style::Edges), std::vector(4, Kind::Polyline));
    EXPECT_TRUE(Draw(Style::FilledHighlights).empty());
    EXPECT_EQ(Draw(Style::Faces | Style::OutlinedHighlights), std::vector(4, Kind::Polyline));
}
