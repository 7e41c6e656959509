/*
 * Checks what a pick takes of custom graphics in a part's scene: the square that section planes
 * leave, the client feature that holds the graphics, and the faces, edges and vertices of a body
 * shown as graphics. The fixture sets the selection filter once, when it is constructed. Each test
 * then builds its graphics, looks straight down on them, picks at a point and compares heights,
 * names or boxes. Scene changes add up within a test, so an expectation depends on the steps
 * before it.
 */
#include "PartScene.h"
#include "QvVoObjects/Part/ClientFeatureNode.h"
#include "QvVoObjects/Part/CustomBodyNode.h"
#include "Scene/Special/CustomGraphicsFilter.h"
#include "Scene/Special/CustomGraphicsSelector.h"
#include "VOData/SlicingAttr.h"
#include "ky/Part/ClientFeature.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class CustomGraphics : public PartScene
{
protected:
    CustomGraphics() { Accept<VOxCustomGraphicsFilter>(); }

    // Squares above one another, in the middle of the scene.
    TQuRef<VOxCustomGraphicsGroupDLNode> AddSquares(VOxGroupNode& parent, std::initializer_list<double> heights)
    {
        const auto group = TQuNew<VOxCustomGraphicsGroupDLNode>(database.TransientSegment());
        std::vector<PkGePoint3d> points;
        std::vector<uint32_t> corners;
        for (const double z : heights) {
            // Indices have to start at the square's own first corner. For the second height it is
            // 4, which gives the triangles 4 5 6 and 4 6 7.
            const auto first = static_cast<uint32_t>(points.size());
            points.insert(points.end(), {{-1, -1, z}, {1, -1, z}, {1, 1, z}, {-1, 1, z}});
            for (const uint32_t corner : {0, 1, 2, 0, 2, 3})
                corners.push_back(first + corner);
        }
        group->GetDisplayList()->Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListMesh(points, corners)));
        parent.AddChild(group);
        // Looking down the z axis makes the highest square the first one that a pick meets.
        LookAlong({0, 0, -1}, {0, 1, 0});
        return group;
    }

    std::vector<std::string> Words(const SmartPtr<ZOxSelectionSet>& selections) const
    {
        // The set sorts the names and merges equal ones, so expectations list them alphabetically,
        // whatever the order or number of hits.
        std::set<std::string> words;
        for (const SmartPtr<ZOxSelection>& selection : selections->GetSelections()) {
            const std::wstring word = selection->Dump_Name()[0];
            words.emplace(word.begin(), word.end());
        }
        return {words.begin(), words.end()};
    }
};

} // namespace

TEST_F(CustomGraphics, ArePickedWhereSectionsLeaveThem)
{
    const auto group = AddSquares(*root, {0, 2});
    const auto pickedHeights = [&] {
        std::vector<double> heights;
        // The point is off the diagonal x = y, which the two triangles of a square share, so it
        // lies inside one triangle only.
        const auto picked = PickAt({0.5, 0.2, 0});
        for (const SmartPtr<ZOxSelection>& selection : picked->GetSelections())
            heights.push_back(std::round(selection->ClosestPoint().z));
        return heights;
    };
    EXPECT_THAT(pickedHeights(), ElementsAre(2));

    // The side that the normal points to is kept: here everything lower than z.
    const auto below = [&](double z) {
        return MakeCounted<VOxSceneSlicingAttr>(VOxSceneSlicingAttr::BeforeFirst, root,
                                                PkGePlane({0, 0, z}, {0, 0, -1}));
    };
    // The first plane takes away the square at 2, the second one both squares.
    const auto cut = below(1), cutAll = below(-1);
    root->PushAttribute(cut);
    EXPECT_THAT(pickedHeights(), ElementsAre(0));
    // Graphics that don't allow slicing ignore an ordinary section, so the upper square is back,
    // but a thorough one cuts them all the same.
    group->SetAllowSlicing(false);
    EXPECT_THAT(pickedHeights(), ElementsAre(2));
    cut->SetKind(VOxSceneSlicingAttr::Thorough);
    EXPECT_THAT(pickedHeights(), ElementsAre(0));
    root->PushAttribute(cutAll);
    group->SetAllowSlicing(true);
    EXPECT_THAT(pickedHeights(), IsEmpty());

    // A plane of the graphics themselves takes the whole pick when it cuts anything away there.
    root->GetAttributeStack()->Remove(cut);
    // Both sections have to go, or the empty pick below would prove nothing about the plane of the
    // display list.
    root->GetAttributeStack()->Remove(cutAll);
    group->GetDisplayList()->PushAttribute(MakeCounted<VOxSlicingPlanePrimAttr>(PkGePlane({0, 0, 1}, {0, 0, -1})));
    EXPECT_THAT(pickedHeights(), IsEmpty());
}

TEST_F(CustomGraphics, LeadToTheFeatureThatTheyBelongTo)
{
    // The box stands away from the picked point, so it adds no hit of its own, but it widens the
    // bounding box of the feature.
    AddBox({5, 5, 0}, 1, 1, 1);
    TQuRef<KYxClientFeature> feature;
    ASSERT_TRUE(KYxClientFeature::Create(part, {part->GetAllFeatures()[0]}, &feature).IsOk());
    EXPECT_TRUE(KYxClientFeature::Create(part, {part->GetAllFeatures()[0]}).IsError()) << "it has an owner";
    ASSERT_TRUE(part->Update().IsOk());
    AddSquares(*QVxClientFeatureNode::GetNodeOf(feature)->GetGraphics(), {0});

    const auto picked = PickAt({0.5, 0.2, 0});
    // One hit gives two selections, the graphics and the feature that they hang under.
    EXPECT_THAT(Words(picked), ElementsAre("Custom Graphics", "client feature"));
    for (const SmartPtr<ZOxSelection>& selection : picked->GetSelections()) {
        const BBox box = static_cast<VOxSelection&>(*selection).BoundingBox();
        const bool isFeature = selection->GetSelectionType() == 350;
        // The feature spans the square from -1 to 1 and the box from 5 to 6, while the graphics
        // alone are flat at z = 0.
        EXPECT_EQ(box, isFeature ? BBox({-1, -1, 0}, {6, 6, 1}) : BBox({-1, -1, 0}, {1, 1, 0}));
    }
    TQuRefDeleteTarget(feature);
    EXPECT_THAT(Words(PickAt({0.5, 0.2, 0})), IsEmpty()) << "they go with it";
}

TEST_F(CustomGraphics, HaveBodiesWithFacesEdgesAndVertices)
{
    AddBox({0, 0, 0}, 4, 3, 2);
    // The part's own box has the same shape and place. Hidden, it can't answer in place of the
    // graphics.
    node->SetVisible(false);
    const auto group = TQuNew<VOxCustomGraphicsGroupDLNode>(database.TransientSegment());
    const VYxBODY box = part->GetBodies()[0]->GetGeometry();
    const auto show = [&](bool showsVertices) {
        // The group holds one body at a time, so a pick can't hit the body shown before.
        group->RemoveAllChildren();
        const auto body = TQuNew<VOxCustomBodyNode>(database.TransientSegment(), box, showsVertices);
        group->AddChild(body);
        return body;
    };
    root->AddChild(group);
    auto body = show(true);
    LookAlong({0, 0, -1}, {0, 1, 0});

    // All three points are on the top face, so the face is found along with the edge and the
    // vertex.
    const PkGePoint3d middle{2, 1.5, 2}, edge{2, 0, 2}, corner{0, 0, 2};
    EXPECT_THAT(Words(PickAt(middle)), ElementsAre("face of graphics"));
    EXPECT_THAT(Words(PickAt(edge, 0, 2)), ElementsAre("edge of graphics", "face of graphics"));
    EXPECT_THAT(Words(PickAt(corner, 2, 2)), ElementsAre("edge of graphics", "face of graphics", "vertex of graphics"));

    body->SetChildSelectable(*body->GetBodyDisplayList().GetFaces()[0], false);
    size_t faces = 0;
    for (const VOxBodyDLEntity* face : body->GetBodyDisplayList().GetFaces())
        faces += body->GetChildSelectable(*face);
    // A box has six faces, and one has just been excluded.
    EXPECT_EQ(faces, 5);
    body->SetChildrenAreSelectable(false);
    // With its children out of reach the body isn't lost to picks: the hit goes to the graphics as
    // a whole.
    EXPECT_THAT(Words(PickAt(middle)), ElementsAre("Custom Graphics"));

    show(false);
    EXPECT_THAT(Words(PickAt(corner, 2, 2)), ElementsAre("face of graphics")) << "the edge is lost with its end";
}
