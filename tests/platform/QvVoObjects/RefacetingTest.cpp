/*
 * Checks which bodies get a finer mesh under two display preferences. Three equal cylinders stand
 * for the cases: one in view, one far outside the view and one hidden. After each refaceting the
 * points on an edge of each body are compared with the number before the first.
 */
#include "QvVoObjects/Part/Refaceting.h"
#include "PartScene.h"
#include "QvVoObjects/Part/BodyNode.h"
#include "ZOSrv/Preferences/Preferences.h"

TEST_F(PartScene, BodiesAreMeshedAnewAsThePreferencesSay)
{
    for (const double x : {0, 100, 200})
        Add({.shape = Shape::Cylinder, .origin = {x, 0, 0}, .dimensions = {L"1 cm", L"1 cm"}});
    std::vector<TQuRef<QIxBodyNode>> bodies;
    for (const TQuRef<VOxSceneNode>& child : node->GetChildren())
        if (const auto body = TQuRefCast<QIxBodyNode>(child))
            bodies.push_back(body);
    ASSERT_EQ(bodies.size(), 3u);
    bodies[2]->SetVisible(false);
    context.GetCamera()->LookAlong({0, 0, -1}, {0, 1, 0});
    context.GetCamera()->FrameExtent(bodies[0]->BoundingBox(nullptr));

    const auto countPoints = [&] {
        std::vector<size_t> counts;
        for (const TQuRef<QIxBodyNode>& body : bodies)
            counts.push_back(body->GetBodyDisplayList().GetEdges().front()->GetPolyline().size());
        return counts;
    };
    // One number serves for all three, since the cylinders have the same size.
    const size_t usual = countPoints().front();
    // The order of the cases matters, because a body stays finer once it has been refined. Each
    // row therefore adds one body to the row before: the one in view, then the one outside it,
    // then the hidden one.
    const struct
    {
        bool allBodies, allFaces;
        std::vector<bool> isFiner;
    } cases[] = {
        {false, false, {true, false, false}},
        {false, true, {true, true, false}},
        {true, false, {true, true, true}},
    };
    VOxDisplayPreferences& preferences = *VOxDisplayPreferences::GetDisplayPreferences();
    for (const auto& [allBodies, allFaces, isFiner] : cases) {
        preferences.SetRefacetAllBodies(allBodies);
        preferences.SetRefacetAllFaces(allFaces);
        QIxRefacetBodies(context, *root);
        std::vector<bool> finer;
        for (const size_t count : countPoints())
            finer.push_back(count > usual);
        EXPECT_EQ(finer, isFiner);
    }
    // The preferences outlive the test, so they are put back; the last case has already left the
    // one for all faces at false.
    preferences.SetRefacetAllBodies(false);
}
