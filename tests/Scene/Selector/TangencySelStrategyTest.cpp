/*
 * Extends picked faces and edges to all that join them smoothly. The part is a plate whose end is
 * rounded by a joined cylinder, so one chain runs around it, with sharp corners at the other end.
 */
#include "Scene/Selector/TangencySelStrategy.h"
#include "PartScene.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"

using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {
// A plate with a round end, seen from above and before.
class Tangency : public PartScene
{
protected:
    Tangency()
    {
        AddBox({0, 0, 0}, 4, 2, 1);
        // Its axis at (4, 1) is 1 away from the sides y = 0 and y = 2, so the round end runs into
        // both without a corner.
        Add({.shape = Shape::Cylinder,
             .origin = {4, 1, 0},
             .dimensions = {L"1 cm", L"1 cm"},
             .operation = KYxSolidFeature::EOperation::Join,
             .target = part->GetBodies().at(0)});
        LookAlong({0, 1, -1});
    }

    SmartPtr<ZOxSelection> Pick(const PkGePoint3d& point) { return PickAt(point)->GetFirst(); }

    QVxTangecySelStrategy strategy;
};
} // namespace

TEST_F(Tangency, ExtendsFacesAndEdgesAsFarAsTheyAreSmooth)
{
    const auto picked = MakeCounted<ZOxSelectionSet>();
    EXPECT_FALSE(strategy.Qualified(picked));

    Accept<QIxFaceFilter>();
    picked->Add(Pick({2, 0, 0.5}));
    picked->Add(Pick({2, 1, 1}));
    EXPECT_TRUE(strategy.Qualified(picked));
    // The front leads over the round side to the back. The top has only sharp borders and stays
    // alone, behind the chain of the face picked before it.
    const auto faces = strategy.Execute(picked);
    EXPECT_THAT(Describe(faces),
                ElementsAre("face \"F1.front\"", "face \"F2.side\"", "face \"F1.back\"", "face \"F1.top\""));
    EXPECT_THAT(Describe(picked), ElementsAre("face \"F1.front\"", "face \"F1.top\""));
    // Extending a finished chain once more must add nothing.
    EXPECT_THAT(Describe(strategy.Execute(faces)), Describe(faces));

    filter.Clear();
    Accept<QIxEdgeFilter>();
    // The left edge ends in two corners and brings no others; the front one brings the round edge
    // and the back one.
    picked->SetSelections({Pick({0, 1, 1}), Pick({2, 0, 1})});
    EXPECT_THAT(Describe(strategy.Execute(picked)),
                UnorderedElementsAre("edge \"E1.left|1.top\"", "edge \"E1.front|1.top\"", "edge \"E2.side|1.top\"",
                                     "edge \"E1.back|1.top\""));
}
