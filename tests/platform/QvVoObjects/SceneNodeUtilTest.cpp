/*
 * Checks that a node with several places in the scene can be shown in just one of them. One box
 * hangs under two groups, and a path from the root through one group names one of its places.
 * Look() draws and picks the scene at both places and returns the outcome as four characters,
 * which the test compares after each change to the box's attributes.
 */
#include "QvVoObjects/SceneNodeUtil.h"

#include "BoxScene.h"
#include "Jo/RecordingDrawTarget.h"
#include "KU/SelectionFilter.h"
#include "VO/ScenePainter.h"
#include "VO/ScenePick.h"
#include "VOData/FilterItem.h"
#include "VOData/GraphicsContext.h"
#include "tqu/Database.h"

namespace {

// A box that stands in two groups, the second of them further to the right.
class SceneNodeUtil : public testing::Test
{
protected:
    SceneNodeUtil()
    {
        groups[1]->SetMatrix(PkGeMatrix3d().setToTranslation({3, 0, 0}));
        for (const auto& group : groups) {
            group->AddChild(box);
            root->AddChild(group);
        }
        context.SetSize(100, 100);
        // Without this item in the filter the box's faces would not be offered as candidates.
        filter.Add(MakeCounted<VOxTypeFilterItem>(typeid(BoxFaceSelection), 0u, true));
    }

    VOxScenePath PathThrough(int group) const
    {
        VOxScenePath path(root);
        path.Push(groups[group]);
        path.Push(box);
        return path;
    }

    // For each group whether the box can be seen there, and whether it can be picked.
    std::string Look()
    {
        JOxRecordingDrawTarget target(100, 100, *context.GetCamera());
        context.PaintOn(&target);
        VOxScenePainter(context).DrawScene(*root);
        // The target is a local variable, so the context must let go of it before it ends.
        context.PaintOn(nullptr);
        std::string seen;
        // The box fills x 0 to 1 in the first group and 3 to 4 in the second; these are the
        // middles.
        for (const double x : {0.5, 3.5}) {
            const bool isDrawn = std::ranges::any_of(target.GetEntries(), [&](const auto& entry) {
                // A corner is 0.5 away from the middle of its own box and at least 2.5 from that
                // of the other, so the limit of 1 tells them apart.
                return entry.kind == JOxRecordingDrawTarget::Kind::Triangles && std::abs(entry.points[0].x - x) < 1;
            });
            VOxScenePick pick;
            pick.graphics = &context;
            pick.filter = &filter;
            pick.volume.pixel = context.GetPixelLength();
            // The line runs down through the box from z 9 to -9.
            pick.volume.line = VOxPickLine({x, 0.5, 9}, {x, 0.5, -9}, pick.volume.pixel, 4);
            const auto candidates = MakeCounted<ZOxSelectionSet>();
            pick.Collect(*root, candidates);
            // Drawn comes first, then picked: "--xx" means neither in the first group and both in
            // the second.
            seen += isDrawn ? 'x' : '-';
            seen += candidates->GetSelections().empty() ? '-' : 'x';
        }
        return seen;
    }

    TQuDatabase database;
    TQuRef<VOxGroupNode> root = TQuNew<VOxGroupNode>(database.TransientSegment());
    TQuRef<VOxGroupNode> groups[2] = {TQuNew<VOxGroupNode>(database.TransientSegment()),
                                      TQuNew<VOxGroupNode>(database.TransientSegment())};
    TQuRef<BoxNode> box = TQuNew<BoxNode>(database.TransientSegment(), PkGePoint3d{0, 0, 0}, PkGePoint3d{1, 1, 1});
    VOxGraphicsContext context;
    ZOxSelectionFilter filter;
};

TEST_F(SceneNodeUtil, ShowsANodeInOneOfItsPlaces)
{
    EXPECT_EQ(Look(), "xxxx");
    QVxSceneNodeUtil::MakeNodeOccurenceVisible(*box, PathThrough(1));
    EXPECT_EQ(Look(), "--xx");
    // The second call replaces the first; the places don't add up.
    QVxSceneNodeUtil::MakeNodeOccurenceVisible(*box, PathThrough(0));
    EXPECT_EQ(Look(), "xx--");

    // The plain attribute says hidden and was pushed later, yet the one for the occurrence still
    // decides. Once that is removed, the plain one is left and hides the box in both places.
    box->PushAttribute(MakeCounted<VOxSceneVisibilityAttr>(false));
    EXPECT_EQ(Look(), "xx--");
    QVxSceneNodeUtil::RemoveOccurenceVisibilityAttribute(*box);
    EXPECT_EQ(Look(), "----");
}

} // namespace
