// Coordinate systems, and the planes that commands show, as they are picked.
#include "PartScene.h"
#include "QvVoObjects/WorkFeature/TransientWorkplaneNode.h"
#include "Scene/Work/TransientWorkplaneFilter.h"
#include "Scene/Work/UCSFilter.h"
#include "ky/WorkFeature/UCS.h"

namespace {
// The view looks straight down on the box with y upwards, so offsets to the right and up in the
// tests run along x and y of the model.
class PlanePickTest : public PartScene
{
protected:
    PlanePickTest()
    {
        AddBox({0, 0, 0}, 8, 6, 1);
        LookAlong({0, 0, -1}, {0, 1, 0});
    }
};

TEST_F(PlanePickTest, CoordinateSystemsArePickedAsAWhole)
{
    TQuRef<KYxUCS> system;
    ASSERT_TRUE(KYxUCS::Create(part, {.values = {L"4 cm", L"3 cm", L"2 cm"}}, &system).IsOk());
    node->Update();
    Accept<QVxUCSFilter>();
    const PkGePoint3d origin(4, 3, 2);
    // The offsets are counted from the origin of the system as it is seen. At 25 to the right and
    // 39 up it is still hit, at 60 it is missed, and a hit gives one selection however many parts
    // the system has.
    for (const auto& [right, up, count] : {std::tuple{0, 0, 1}, {25, 0, 1}, {0, 39, 1}, {60, 0, 0}})
        EXPECT_EQ(PickAt(origin, right, up)->GetCount(), size_t(count)) << right << ", " << up;

    const auto picked = DynamicCast<QVxUCSSelection>(PickAt(origin)->GetFirst());
    ASSERT_TRUE(picked);
    EXPECT_EQ(picked->GetUCS(), system);
    EXPECT_TRUE(filter.Qualify(picked));
    picked->RolledOut(true);
    EXPECT_FALSE(filter.Qualify(picked));
    // Taken back first, so that the next refusal can only come from AfterStopNode.
    picked->RolledOut(false);
    picked->AfterStopNode(true);
    EXPECT_FALSE(filter.Qualify(picked));
}

TEST_F(PlanePickTest, PlanesOfCommandsArePickedWithTheirGrips)
{
    // The corners are relative to the matrix: (-2, -1) to (2, 1) moved by (4, 3, 2) spans (2, 2,
    // 2) to (6, 4, 2) in the model.
    const auto plane =
        TQuNew<QVxTransientWorkplaneNode>(database.TransientSegment(), PkGeMatrix3d().setToTranslation({4, 3, 2}),
                                          PkGePoint3d(-2, -1, 0), PkGePoint3d(2, 1, 0));
    root->AddChild(plane);
    Accept<QVxTransientWorkplaneFilter>();
    for (const PkGePoint3d& point : {PkGePoint3d(5, 3.5, 2), {6, 4, 2}, {2, 2, 2}}) { // the last two are corners
        const SmartPtr<ZOxSelectionSet> picked = PickAt(point);
        ASSERT_EQ(picked->GetCount(), 1u) << point.x;
        const auto selection = DynamicCast<QVxTransientWorkplaneSelection>(picked->GetFirst());
        ASSERT_TRUE(selection);
        EXPECT_EQ(selection->GetPath().Top(), plane);
        // The box is expected in coordinates of the model, with the translation applied.
        EXPECT_TRUE(selection->BoundingBox().Min().isEqualTo({2, 2, 2}));
        selection->RolledOut(true);
        EXPECT_FALSE(filter.Qualify(selection));
    }
    // One beyond the side at x = 6.
    EXPECT_EQ(PickAt({7, 3, 2})->GetCount(), 0u);
}
} // namespace
