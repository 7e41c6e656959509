// Coordinate systems, and planes that commands show, are picked where they are seen.
#include "PartScene.h"
#include "QvSrv/Selection/TransientWorkplaneSelection.h"
#include "QvSrv/Selection/UCSSelection.h"
#include "Scene/Work/WorkFeatureFilter.h"

namespace {
// Looking along -z with y upwards shows x to the right, so the places in the tests can be read as
// in a plan of the model.
class PlacePick : public PartScene
{
protected:
    PlacePick()
    {
        AddBox({0, 0, 0}, 4, 3, 2);
        LookAlong({0, 0, -1}, PkGeVector3d::kYAxis);
    }
};
} // namespace

TEST_F(PlacePick, CoordinateSystems)
{
    TQuRef<KYxUCS> system;
    ASSERT_TRUE(KYxUCS::Create(part, {.values = {L"1 cm", L"1 cm", L"5 cm"}}, &system).IsOk());
    node->Update();
    Accept<QVxWorkplaneFilter>();
    // A filter for work planes must not take a coordinate system, although the same offset hits it
    // below with the filter made for it.
    EXPECT_TRUE(PickAt({1, 1, 5}, 20)->IsEmpty());
    Accept<QVxUCSFilter>();
    const struct
    {
        double right, up;
        bool isHit;
    } cases[] = {{0, 0, true}, {20, 0, true}, {0, 20, true}, {20, 20, false}};
    // Hit at the origin and along either axis, but not at 20, 20 between them: what counts is what
    // is drawn, not the area around it.
    for (const auto& [right, up, isHit] : cases) {
        const SmartPtr<ZOxSelectionSet> picked = PickAt({1, 1, 5}, right, up);
        ASSERT_EQ(picked->GetCount(), size_t(isHit)) << right << ' ' << up;
        // After a miss the set is empty and has no first selection, so the system is compared with
        // itself.
        EXPECT_EQ(isHit ? DynamicCast<QVxUCSSelection>(picked->GetFirst())->GetUCS() : system, system);
    }
    const auto rolledOut = DynamicCast<QVxUCSSelection>(PickAt({1, 1, 5})->GetFirst());
    rolledOut->RolledOut(true);
    EXPECT_FALSE(filter.Qualify(SmartPtr<VOxSelection>(rolledOut)));
}

TEST_F(PlacePick, PlanesOfCommands)
{
    root->AddChild(
        TQuNew<QVxTransientWorkplaneNode>(database.TransientSegment(), PkGePoint3d(1, 1, 0), PkGePoint3d(3, 2, 0)));
    Accept<QVxWorkplaneFilter>();
    EXPECT_TRUE(PickAt({1, 1.5, 0})->IsEmpty());
    Accept<QVxTransientWorkplaneFilter>();
    // The plane spans (1, 1) to (3, 2). The first place is the middle of its left side, the second
    // the corner where two sides meet, and there too one selection must come.
    for (const PkGePoint3d& place : {PkGePoint3d(1, 1.5, 0), PkGePoint3d(1, 1, 0)}) { // a side, and a handle on two
        const SmartPtr<ZOxSelectionSet> picked = PickAt(place);
        ASSERT_EQ(picked->GetCount(), 1u) << place.y;
        EXPECT_TRUE(picked->GetFirst()->IsA<QVxTransientWorkplaneSelection>());
    }
}
