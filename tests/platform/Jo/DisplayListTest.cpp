/*
 * Records a line and triangles in a display list, draws a copy of it into a recording target and
 * compares the entries. Add answers the index of the new item, or -1 for null. The list's
 * transform is applied before the target's modeling matrix, which is the same again after drawing.
 */
#include "Jo/DisplayList.h"
#include "Jo/RecordingDrawTarget.h"

TEST(DisplayList, DrawsItsItemsUnderItsTransformAndLeavesNoTrace)
{
    const JOxColor red{1, 0, 0, 1}, blue{0, 0, 1, 0.5f};
    JOxDisplayList list;
    EXPECT_EQ(list.Add(MakeCounted<JOxDisplayListLine>(PkGePoint3d{0, 0, 0}, PkGePoint3d{1, 0, 0},
                                                       JOxLineStyle::kDashDotted, red)),
              0);
    EXPECT_EQ(list.Add(MakeCounted<JOxDisplayListTriangles>(std::vector<PkGePoint3d>{{0, 0, 0}, {1, 0, 0}, {1, 1, 0}},
                                                            JOxLineStyle::kSolid, blue)),
              1);
    EXPECT_EQ(list.Add(nullptr), -1);
    list.SetTransform(PkGeMatrix3d().setToTranslation({0, 0, 5}));
    // Must keep its items when the original is emptied.
    const JOxDisplayList copy = list;
    list.RemoveAll();

    JOxRecordingDrawTarget target(100, 100, JOxWorldCamera());
    target.SetModelingMatrix(PkGeMatrix3d().setToScaling(2));
    list.Draw(target);
    EXPECT_TRUE(target.GetEntries().empty());
    copy.Draw(target);

    ASSERT_EQ(target.GetEntries().size(), 2u);
    const auto& [line, triangles] = std::tie(target.GetEntries()[0], target.GetEntries()[1]);
    // Moved by 5 first, then doubled: (0 + 5) × 2 = 10. The other order would give 5.
    EXPECT_EQ(line.points, (std::vector<PkGePoint3d>{{0, 0, 10}, {2, 0, 10}}));
    EXPECT_EQ(line.state.color, red);
    EXPECT_EQ(line.state.lineStyle.pattern, JOxLineStyle::kDashDotted);
    EXPECT_EQ(triangles.state.material.GetColor(), blue);
    // The dashes of the line must not pass on to the triangles.
    EXPECT_EQ(triangles.state.lineStyle, JOxLineStyle());
    EXPECT_TRUE(target.GetModelingMatrix().isEqualTo(PkGeMatrix3d().setToScaling(2)));
}
