/*
 * Checks what picks on a triangle mesh and on a point cloud give. The fixture lays a flat mesh
 * into a part and looks straight down on it. A pick first yields raw facets; the inference engine
 * then rewrites that same selection set into vertices, midpoints, edges, faces or the whole mesh,
 * as the filter's items ask, and the tests compare the kinds by name. The filter is shared by all
 * picks of a test, so it is cleared before other items are asked for. The brush and the mesh
 * support switch are static and outlive a test.
 */
#include "KU/Document.h"
#include "PartScene.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "Scene/Mesh/MeshFilter.h"
#include "Scene/Mesh/MeshNodeSelector.h"
#include "Scene/Mesh/MeshSelInferEngine.h"
#include "Scene/Mesh/PointCloudFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/FitMeshCommandActived.h"
#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/MeshFeature.h"
#include "ky/Part/PointCloudHolder.h"

namespace {
using Names = std::vector<std::string>;

// A square of 4 by 4 triangles pairs from the origin to (4, 4, 0), seen from above.
class MeshPick : public PartScene
{
protected:
    // The grid has 5 by 5 points, which make 16 cells of two triangles each, 32 facets in all. The
    // node has to be updated after the mesh is created, or the scene would not yet show it to the
    // picks.
    MeshPick()
    {
        std::vector<PkGePoint3d> points;
        std::vector<uint32_t> corners;
        for (uint32_t y = 0; y <= 4; ++y)
            for (uint32_t x = 0; x <= 4; ++x) {
                points.push_back({double(x), double(y), 0});
                // Points are numbered row by row, five to a row, so the neighbour above is here +
                // 5. The last column and the last row start no cell. The cell at the origin gives
                // 0, 1, 6 and 0, 6, 5: both run counter-clockwise from above and share the
                // diagonal to the upper right.
                if (const uint32_t here = 5 * y + x; x < 4 && y < 4)
                    corners.insert(corners.end(), {here, here + 1, here + 6, here, here + 6, here + 5});
            }
        EXPECT_TRUE(KYxMeshFeature::Create(part, points, corners).IsOk());
        node->Update();
        LookAlong({0, 0, -1}, {0, 1, 0});
    }

    // Keeps the order of the set, which the tests compare too. The wide characters are narrowed
    // one by one, which is enough for plain ASCII names.
    static Names GetKinds(const SmartPtr<ZOxSelectionSet>& selections)
    {
        Names kinds;
        for (const SmartPtr<ZOxSelection>& selection : selections->GetSelections()) {
            const std::wstring kind = selection->Dump_Name().at(0);
            kinds.emplace_back(kind.begin(), kind.end());
        }
        return kinds;
    }

    // What the filter's items make of a pick, with what is inferred.
    template <class... Filters> Names Pick(const PkGePoint3d& place, double right = 0, double up = 0)
    {
        filter.Clear();
        (filter.Add(MakeCounted<Filters>()), ...);
        const SmartPtr<ZOxSelectionSet> picked = PickAt(place, right, up);
        // The set is changed in place, so the kinds read afterwards are those of the inferred
        // selections and no longer those of the facets.
        EXPECT_TRUE(m_engine.InferSelections(picked).IsOk());
        return GetKinds(picked);
    }

    QVxMeshSelInferEngine m_engine;
};
} // namespace

TEST_F(MeshPick, FacetsThatLookInwardsAreTurnedOnce)
{
    TQuRef<KYxMeshFeature> mesh;
    // A tetrahedron whose first triangle is wound the wrong way: (1, 0, 0) x (0, 1, 0) points up,
    // into the body. The other three already look outwards, so just one needs turning, yet all
    // four must end with side 1.
    ASSERT_TRUE(KYxMeshFeature::Create(part, {{0, 0, 0}, {1, 0, 0}, {0, 1, 0}, {0, 0, 1}},
                                       {0, 1, 2, 0, 1, 3, 1, 2, 3, 2, 0, 3}, &mesh)
                    .IsOk());
    EXPECT_EQ(mesh->GetMesh().GetSides(), std::vector<int>(4, 1));
}

TEST_F(MeshPick, InfersWhatTheFilterAsksFor)
{
    // The corner is 0.01 off a vertex of the square. The midpoint meant is that of the whole side
    // from (0, 0) to (4, 0), not of a single triangle's side, as those have theirs at 1.5 or 2.5.
    // The last two places are away from corners and midpoints.
    const PkGePoint3d corner{3.99, 3.99, 0}, middleOfSide{2, 0.01, 0}, side{0.01, 1.2, 0}, inside{1.6, 2.2, 0};
    EXPECT_EQ((Pick<VOxMeshVertexFilter, VOxMeshFaceFilter>(corner)), (Names{"mesh vertex", "mesh face"}));
    EXPECT_EQ((Pick<VOxMeshVertexFilter, VOxMeshFaceFilter>(inside)), Names{"mesh face"});
    EXPECT_EQ((Pick<VOxMeshEdgeMidPointFilter, VOxMeshEdgeFilter>(middleOfSide)),
              (Names{"mesh midpoint", "mesh edge"}));
    EXPECT_EQ((Pick<VOxMeshEdgeMidPointFilter, VOxMeshEdgeFilter>(side)), Names{"mesh edge"});
    // The sides of triangles within the flat square don't count as edges, and a facet from which
    // nothing wanted can be inferred is dropped.
    EXPECT_EQ((Pick<VOxMeshEdgeFilter>(inside)), Names{});
    EXPECT_EQ((Pick<VOxMeshFacetFilter>(inside)), Names{}); // facets are only a step on the way
    EXPECT_EQ((Pick<VOxMeshFeatureFilter>(inside)), Names{"mesh"});
    EXPECT_EQ((Pick<VOxMeshFeatureFilter>({5, 5, 0})), Names{});

    // Kinds of edges are asked for; midpoints come whatever the edge.
    filter.Clear();
    // The side is straight, so this item turns it down, while the midpoint item lets its middle
    // through although it names circles.
    filter.Add(MakeCounted<VOxMeshEdgeFilter>(VOxMeshEdgeFilter::CircleOrEllipse));
    filter.Add(MakeCounted<VOxMeshEdgeMidPointFilter>(VOxMeshEdgeMidPointFilter::Circle));
    const SmartPtr<ZOxSelectionSet> picked = PickAt(middleOfSide);
    m_engine.InferSelections(picked);
    EXPECT_EQ(GetKinds(picked), Names{"mesh midpoint"});
}

TEST_F(MeshPick, CornersAndEdgesAreAlsoPickedFromBeside)
{
    // The place picked is off the mesh, up and to the right of its corner, so no face is found.
    // Two sides meet there, but just one edge is given.
    EXPECT_EQ((Pick<VOxMeshVertexFilter, VOxMeshEdgeFilter, VOxMeshFaceFilter>({4, 4, 0}, 2, 2)),
              (Names{"mesh vertex", "mesh edge"}));
    EXPECT_EQ((Pick<VOxMeshVertexFilter, VOxMeshEdgeFilter, VOxMeshFeatureFilter>({0, 1.2, 0}, -3)),
              (Names{"mesh edge"}));
    EXPECT_EQ((Pick<VOxMeshVertexFilter, VOxMeshEdgeFilter>({4, 4, 0}, 2 * kTolerance)), Names{});
}

TEST_F(MeshPick, WhatIsInferredStandsWhereTheFacetStood)
{
    // The box lies below the mesh, from z = -3 to -2. A face filter gets its top and bottom at
    // this place and nothing of the mesh.
    AddBox({0, 0, -3}, 4, 4, 1);
    filter.Add(MakeCounted<QIxFaceFilter>());
    const SmartPtr<ZOxSelection> before = PickAt({1.6, 2.2, 0})->GetFirst(), after = PickAt({1.6, 2.2, 0})->GetLast();
    ASSERT_NE(before, after);
    filter.Clear();
    filter.Add(MakeCounted<VOxMeshVertexFilter>());
    filter.Add(MakeCounted<VOxMeshFaceFilter>());
    const SmartPtr<ZOxSelection> facet = PickAt({3.99, 3.99, 0})->GetFirst();

    // The facet stands between two faces. It becomes two selections at its own position, so three
    // entries turn into four and the faces keep their places around them.
    const auto set = MakeCounted<ZOxSelectionSet>();
    for (const SmartPtr<ZOxSelection>& each : {before, facet, after})
        set->Add(each);
    m_engine.InferSelections(set);
    EXPECT_EQ(GetKinds(set), (Names{"face", "mesh vertex", "mesh face", "face"}));

    // One that was made without a filter ends the inference.
    const auto& picked = dynamic_cast<const QVxMeshFacetSelection&>(*facet);
    // Has the same facets and pick point as the one above, but knows no filter to infer for. It
    // stays a facet, and the face after it is left alone.
    const auto unknown = MakeCounted<QVxMeshFacetSelection>(picked.GetBodyNode(), picked.GetFacets(), picked.GetPath(),
                                                            picked.ClosestPoint(), picked.GetPickLine());
    set->RemoveAll();
    set->Add(unknown);
    set->Add(before);
    m_engine.InferSelections(set);
    EXPECT_EQ(GetKinds(set), (Names{"mesh facet", "face"}));
}

TEST_F(MeshPick, TheFitCommandPicksManyFacetsAsOne)
{
    // Gives 0 when something other than facets was picked, so that a wrong kind shows up as a
    // wrong count.
    const auto countFacets = [&]() -> size_t {
        const SmartPtr<ZOxSelectionSet> picked = PickAt({1.7, 1.2, 0});
        EXPECT_EQ(picked->GetCount(), 1);
        const auto facet = DynamicCast<QVxMeshFacetSelection>(picked->GetFirst());
        return facet ? facet->GetFacets().size() : 0;
    };
    filter.Add(MakeCounted<VOxMeshFacetFilter>());
    MeshNodeSelector::SetBrushSize(10);
    MeshNodeSelector::SetUseBrushSelectionMode(true);
    EXPECT_EQ(countFacets(), 1); // the command doesn't run
    {
        // The brush works only while this object lives, hence the block. A size of 10 reaches all
        // 32 facets from here.
        const FitMeshCommandActived isRunning;
        EXPECT_EQ(countFacets(), 32);
        // From (1.7, 1.2) the side at x = 2 is 0.3 away and the one at y = 1 is 0.2 away, but the
        // diagonal is 0.5 / sqrt(2), about 0.354. So the brush takes the facet itself and two
        // neighbours.
        MeshNodeSelector::SetBrushSize(0.35); // as far as the next ones to the right and below
        EXPECT_EQ(countFacets(), 3);
        MeshNodeSelector::SetUseBrushSelectionMode(false);
        EXPECT_EQ(countFacets(), 1);
    }
    // Has to be switched on again below, since later tests in the same process would find no mesh
    // otherwise.
    VYxMeshUtil::SetMeshSelectionSupport(false);
    EXPECT_TRUE(PickAt({1.7, 1.2, 0})->IsEmpty());
    VYxMeshUtil::SetMeshSelectionSupport(true);
}

TEST_F(MeshPick, PointCloudsGiveWhatTheirFiltersAskFor)
{
    // Ten rows of ten points, 1 apart. Number 43, for one, is at (3, 4, 7), the place picked
    // below.
    std::vector<PkGePoint3d> points;
    for (int i = 0; i < 100; ++i)
        points.push_back({double(i % 10), double(i / 10), 7});
    ASSERT_TRUE(KYxPointCloudHolder::Create(part, points).IsOk());
    node->Update();
    LookAlong({0, 0, -1}, {0, 1, 0});

    using Type = QVxPointCloudBaseNode::EPointCloudFilterType;
    // Gives the filter type of each selection in the order of the set; the cast to a reference
    // throws if something else than a cloud was picked.
    const auto pick = [&](std::vector<Type> wanted, const PkGePoint3d& place) {
        filter.Clear();
        for (const Type type : wanted)
            filter.Add(MakeCounted<QVxPointCloudFilter>(type));
        std::vector<int> types;
        const SmartPtr<ZOxSelectionSet> picked = PickAt(place);
        for (const SmartPtr<ZOxSelection>& selection : picked->GetSelections())
            types.push_back(dynamic_cast<const QVxPointCloudSelection&>(*selection).GetFilterType());
        return types;
    };
    EXPECT_EQ(pick({Type::CloudPoint}, {3, 4, 7}), std::vector<int>{Type::CloudPoint});
    EXPECT_EQ(pick({Type::CloudPoint, Type::CloudPlane}, {3, 4, 7}),
              (std::vector<int>{Type::CloudPoint, Type::CloudPlane})); // in the order in which they were found
    EXPECT_EQ(pick({Type::NodePoint}, {3, 4, 7}), std::vector<int>{Type::NodePoint});
    EXPECT_EQ(pick({Type::CloudPoint}, {3.5, 4.5, 7}), std::vector<int>{}); // between the points
    EXPECT_EQ(pick({}, {6, 6, 7}), std::vector<int>{Type::CloudPoint});     // nothing in particular

    ZOxApp app(L"Test");
    ZOxSceneDoc* edited = app.NewDocument(QOxDocument::PartDocument);
    app.SetActiveDocument(edited);
    EXPECT_EQ(pick({Type::CloudPoint}, {3, 4, 7}), std::vector<int>{}) << "the cloud is in another document";
    filter.Clear();
    Accept<QVxPointCloudFilter>(Type::CloudPoint, true, edited);
    EXPECT_EQ(PickAt({3, 4, 7})->GetSelections().size(), 1u) << "who measures can pick it";
}
