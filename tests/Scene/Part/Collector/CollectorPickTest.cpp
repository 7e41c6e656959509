/*
 * Checks picking, measuring and drawing of bodies that lie in a collector instead of in the model.
 * The fixture puts four bodies into one collector, shows them through a single node and keeps the
 * path from the root to it. Picks go through the filter and the drawing context that all helpers
 * share. Other tests build selections straight from an entity, the node and that path, without
 * picking. Several change the collector or hang attributes into the scene midway, so the order of
 * their steps matters.
 */
#include "PartScene.h"
#include "Scene/Part/Collector/ArcSelection.h"
#include "Scene/Part/Collector/AxisSelection.h"
#include "Scene/Part/Collector/BodySelection.h"
#include "Scene/Part/Collector/GeometryFilter.h"
#include "Scene/Part/Collector/LoopSelection.h"
#include "VOData/FilterItem.h"
#include "VOData/PrimAttr.h"
#include "VOData/SlicingAttr.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Topology.h"

using testing::ElementsAre;

namespace {

// A box, a lying cylinder, a sheet and a wire in a row beside a part without bodies, seen from above.
class CollectorPick : public PartScene
{
protected:
    // The members are built before this body runs, so all four bodies are in the scene when the
    // view is aimed.
    CollectorPick() { LookAlong({0, 0, -1}, {0, 1, 0}); }

    // The places at which a filter item with the sub-types accepts something: an 'x' for each.
    template <class Filter> std::string Test(uint32_t subtypes, const std::vector<PkGePoint3d>& places)
    {
        filter.Clear();
        Accept<Filter>(subtypes);
        // Vertices are found on edges, and only by steps that ask for these too, even for edges of no body.
        if constexpr (std::is_same_v<Filter, YOxVertexFilter>)
            Accept<YOxEdgeFilter>(YOxEdgeFilter::Line);
        std::string accepted;
        for (const PkGePoint3d& place : places)
            accepted += PickAt(place)->IsEmpty() ? '-' : 'x';
        return accepted;
    }

    // The uppermost.
    template <class Selection> SmartPtr<Selection> Pick(const PkGePoint3d& place)
    {
        // Stays null when nothing of the wanted type was picked. Of two at the same height the one
        // found first is kept.
        SmartPtr<Selection> highest;
        const SmartPtr<ZOxSelectionSet> picked = PickAt(place);
        for (const SmartPtr<ZOxSelection>& selection : picked->GetSelections())
            if (const auto found = DynamicCast<Selection>(selection);
                found && (!highest || found->ClosestPoint().z > highest->ClosestPoint().z))
                highest = found;
        return highest;
    }

    // The context is given no target at the end because this one dies with the call. The entries
    // are returned by value for the same reason.
    std::vector<JOxRecordingDrawTarget::Entry> Draw(VOxSelection& selection)
    {
        JOxRecordingDrawTarget target(kWidth, kHeight, *context.GetCamera());
        context.PaintOn(&target);
        selection.Draw(&context, false);
        context.PaintOn(nullptr);
        return target.GetEntries();
    }

    // The bodies start at x = 0, 3, 6 and 9, and each reaches up to z = 1, so places on them can
    // be told by x alone.
    const VYxBODY box = vyx::create_box({0, 0, 0}, {1, 1, 1});
    const VYxBODY cylinder = vyx::create_cylinder({3, 0.5, 0.5}, PkGeVector3d::kXAxis, 0.5, 1);
    const VYxBODY sheet = vyx::create_sheet(std::vector<PkGePoint3d>{{6, 0, 1}, {7, 0, 1}, {7, 1, 1}, {6, 1, 1}});
    const VYxBODY wire = vyx::create_wire(std::vector<PkGePoint3d>{{9, 0, 1}, {10, 0, 1}, {10, 1, 1}});
    const TQuRef<QUxCollector> collector = QUxCollector::Create(part);
    // Uses the collector and the bodies above, so it has to be declared after them.
    const TQuRef<YOxMultiBodyNode> bodies = [&] {
        for (const VYxBODY& body : {box, cylinder, sheet, wire})
            collector->Add(body);
        return node->GetEEInstanceNode()->Show(collector);
    }();
    // Follows the actual nesting from the root down to the node with the bodies. Selections that
    // are made by hand rely on it for their place in the scene.
    const VOxScenePath path = [&] {
        VOxScenePath toBodies(root);
        toBodies.Push(node);
        toBodies.Push(node->GetEEInstanceNode());
        toBodies.Push(node->GetEEInstanceNode()->GetEERootNode());
        toBodies.Push(bodies);
        return toBodies;
    }();
};

} // namespace

TEST_F(CollectorPick, TellsKindsOfGeometryAndOfBodiesApart)
{
    // One place each on the box, the cylinder and the sheet. The letters of the expected text have
    // the same order: "x--" means that only the box was accepted.
    const std::vector<PkGePoint3d> faces{{0.5, 0.5, 1}, {3.5, 0.5, 1}, {6.5, 0.5, 1}};
    const std::vector<PkGePoint3d> edges{{0.3, 0, 1}, {3, 0.7, 0.9}, {6.3, 0, 1}, {9.3, 0, 1}};
    const std::vector<PkGePoint3d> vertices{{0, 0, 1}, {6, 0, 1}, {9, 0, 1}};
    // Taking 0x80 out of 0xFF loses the sheet, and without 0x40 as well nothing is left, as 0x3F
    // shows. Zero doesn't mean none but sets no limit.
    for (const auto& [subtypes, accepted] : std::map<uint32_t, std::string>{
             {0xFF, "xxx"}, {0x7F, "xx-"}, {0x41, "x--"}, {0x81, "--x"}, {0xC2, "-x-"}, {0x3F, "---"}, {0, "xxx"}})
        EXPECT_EQ(Test<YOxFaceFilter>(subtypes, faces), accepted) << std::hex << subtypes;
    // The places are on the box, the cylinder's rim, the sheet and the wire. 0x07 finds nothing,
    // while 0x17, which adds 0x10, finds the sheet's edge.
    for (const auto& [subtypes, accepted] : std::map<uint32_t, std::string>{
             {0x3F, "xxxx"}, {0x39, "x-xx"}, {0x0A, "-x--"}, {0x21, "---x"}, {0x17, "--x-"}, {0x07, "----"}})
        EXPECT_EQ(Test<YOxEdgeFilter>(subtypes, edges), accepted) << std::hex << subtypes;
    for (const auto& [subtypes, accepted] :
         std::map<uint32_t, std::string>{{7, "xxx"}, {0, "xxx"}, {4, "--x"}, {5, "--x"}, {3, "---"}})
        EXPECT_EQ(Test<YOxVertexFilter>(subtypes, vertices), accepted) << subtypes;
}

TEST_F(CollectorPick, FindsVerticesAtTheEndsOfEdgesThatAreLongEnough)
{
    Accept<YOxVertexFilter>();
    EXPECT_TRUE(PickAt({0, 0, 1})->IsEmpty()) << "they come with edges";
    Accept<YOxEdgeFilter>();
    // The wire begins here, so the vertex is the start of its first edge. Half an edge further on,
    // none is found.
    const auto vertex = Pick<YOxVertexSelection>({9, 0, 1});
    ASSERT_TRUE(vertex);
    EXPECT_EQ(vertex->ClosestPoint(), PkGePoint3d(9, 0, 1));
    EXPECT_EQ(vertex->GetWhichVertex(), YOxVertexSelection::EdgeStart);
    // Turns the tolerance from pixels into a length at this depth. The bounds of a vertex reach
    // that far from its position.
    const double tolerance = kTolerance * context.GetPixelLength().At({9, 0, 1});
    EXPECT_NEAR(vertex->BoundingBox().Max().x, 9 + tolerance, 1e-6);
    EXPECT_FALSE(Pick<YOxVertexSelection>({9.5, 0, 1}));

    // An edge half as long as the tolerance: its ends could not be told apart, so only the edge
    // itself is found. It lies between the cylinder and the sheet, away from everything else.
    const double length = tolerance / 2;
    collector->Add(vyx::create_wire(std::vector<PkGePoint3d>{{5, 0.5, 1}, {5 + length, 0.5, 1}}));
    EXPECT_TRUE(Pick<YOxEdgeSelection>({5, 0.5, 1}));
    EXPECT_FALSE(Pick<YOxVertexSelection>({5, 0.5, 1}));
}

TEST_F(CollectorPick, TakesOnlyWhatIsSeen)
{
    Accept<YOxFaceFilter>();
    const auto top = Pick<YOxFaceSelection>({0.5, 0.5, 1});
    ASSERT_TRUE(top);
    EXPECT_EQ(top->ClosestPoint().z, 1);

    // Hides the top face alone. The pick goes through it and reaches the bottom at z = 0.
    top->GetDLEntity()->PushAttribute(MakeCounted<VOxVisibilityPrimAttr>(false));
    EXPECT_EQ(Pick<YOxFaceSelection>({0.5, 0.5, 1})->ClosestPoint().z, 0);
    // The section leaves what lies above it.
    root->PushAttribute(MakeCounted<VOxSceneSlicingAttr>(VOxSceneSlicingAttr::BeforeFirst, root,
                                                         PkGePlane({0, 0, 0.5}, PkGeVector3d::kZAxis)));
    // The top is hidden and the bottom is under the cut at 0.5, so the box offers nothing more.
    // The sheet at z = 1 is above the cut and stays.
    EXPECT_FALSE(Pick<YOxFaceSelection>({0.5, 0.5, 1}));
    EXPECT_TRUE(Pick<YOxFaceSelection>({6.5, 0.5, 1}));

    // Taking a body out of the collector is enough; the node needs no further call to stop
    // offering it.
    collector->Remove(collector->FindRef(sheet));
    EXPECT_FALSE(Pick<YOxFaceSelection>({6.5, 0.5, 1}));
}

TEST_F(CollectorPick, GivesTheBodyForWhatIsOnIt)
{
    AddBox({0, 3, 0}, 1, 1, 1); // of the model
    // Picks whatever lies on the body first and then has the filter turn that into the body. The
    // result is null both when nothing was picked and when the pick can't be turned into a
    // collector's body.
    const auto translate = [&](const PkGePoint3d& place) {
        const SmartPtr<ZOxSelection> picked = PickAt(place)->GetFirst();
        return picked ? DynamicCast<YOxBodySelection>(filter.Translate(picked)) : nullptr;
    };
    filter.Add(MakeCounted<YOxBodyFilter>());
    const auto body = translate({0.5, 0.5, 1});
    ASSERT_TRUE(body);
    EXPECT_EQ(body->Body(), box);
    EXPECT_EQ(body->BoundingBox(), BBox({0, 0, 0}, {1, 1, 1}));
    // Another place on the same body. Equality and hash go by the body, not by the point picked.
    const SmartPtr<ZOxSelection> again = translate({0.2, 0.2, 1});
    EXPECT_TRUE(body->IsEqual(again));
    EXPECT_EQ(body->HashKey(), again->HashKey());
    // The model's own box belongs to no collector, and a wire isn't taken as a body unless the
    // filter is made with the two arguments below.
    EXPECT_FALSE(translate({0.5, 3.5, 1}));
    EXPECT_FALSE(translate({9.5, 0, 1}));
    filter.Clear();
    filter.Add(MakeCounted<YOxBodyFilter>(true, true));
    EXPECT_TRUE(translate({9.5, 0, 1}));

    // The same body beside another part.
    TQuDatabase otherDatabase;
    const TQuRef<QUxCollector> other = QUxCollector::Create(KYxPart::Create(otherDatabase));
    other->Add(box);
    // Body and path are the same as before. Only the node differs, whose collector belongs to a
    // part in another database, and that must be enough to make them unequal.
    const SmartPtr<ZOxSelection> elsewhere =
        MakeCounted<YOxBodySelection>(TQuNew<YOxMultiBodyNode>(database.TransientSegment(), other), box, path);
    EXPECT_FALSE(body->IsEqual(elsewhere));
}

TEST_F(CollectorPick, MeasuresWhatStandsForGeometry)
{
    // Lifts everything by 10, so the tests can tell whether a measured point is in the scene's
    // coordinates or still in the body's: the centre must be at 0.5 + 10.
    node->GetEEInstanceNode()->SetMatrix(PkGeMatrix3d().setToTranslation({0, 0, 10}));
    const VYxEDGE rim = vyx::get_all_edges(cylinder).front(), side = vyx::get_all_edges(box).front();
    YOxEdgeArcRadiusSelection diameter(bodies, rim, path, vyx::edge_start_position(rim));
    diameter.SetTypes();
    EXPECT_EQ(diameter.GetSubType(), 9);
    // The cylinder's radius is 0.5, so the line across its rim is 1 long. The straight edge of the
    // box has no radius and gives no curve.
    const auto across = diameter.MakeCurve(QVxMeasureableSelection::MeasuredCurve, true);
    EXPECT_NEAR(across->startPoint().distanceTo(across->endPoint()), 1, 1e-9);
    EXPECT_TRUE(diameter.GetBoundingBox().Min().isEqualTo(vyx::edge_start_position(rim)));
    // Made without a picked point, so there is nothing to put bounds around.
    EXPECT_TRUE(YOxEdgeArcRadiusSelection(bodies, rim, path).BoundingBox().IsEmpty());
    EXPECT_FALSE(YOxEdgeArcRadiusSelection(bodies, side, path).MakeCurve(QVxMeasureableSelection::MeasuredCurve));

    const YOxEdgeCenterPointSelection center(bodies, rim, path);
    EXPECT_NEAR(center.MakePoint().y, 0.5, 1e-9);
    EXPECT_NEAR(center.MakePoint().z, 10.5, 1e-9);
    EXPECT_TRUE(vyx::get_entity_box(center.MakeBody()).Center().isEqualTo(center.MakePoint()));

    const VYxFACE top = vyx::get_all_faces(box).back();
    // The outline of a unit square, four sides of length 1.
    EXPECT_NEAR(YOxLoopSelection(bodies, vyx::get_all_loops(top).front(), path).MakeValue(), 4, 1e-9);

    const VYxVERTEX corner = vyx::get_start_vertex(side);
    const YOxVertexSelection vertex(bodies, corner, path);
    EXPECT_TRUE(vertex.IsMeasuredPoint()) << "three of them make an angle";
    // A vertex has no size, so its bounds are given 0.001 to each side.
    EXPECT_NEAR(vertex.GetBoundingBox().Max().x - vertex.GetBoundingBox().Min().x, 0.002, 1e-9);
    EXPECT_TRUE(vertex.MakePoint().isEqualTo(vyx::get_position(corner) + PkGeVector3d(0, 0, 10)));
}

TEST_F(CollectorPick, DrawsTheAxisOfRoundFaces)
{
    VYxFACE round;
    for (const VYxFACE& face : vyx::get_all_faces(cylinder))
        round = vyx::is_CylindricalFace(face) ? face : round;
    YOxAxisSelection axis(bodies, round, path), ofPlane(bodies, vyx::get_all_faces(box).front(), path);
    EXPECT_FALSE(axis.MakeCurve(QVxMeasureableSelection::MeasuredCurve));
    // Both are given an axis, but the flat face must not draw it. Before this call even the round
    // face has no curve to measure.
    for (YOxAxisSelection* each : {&axis, &ofPlane})
        each->SetAxis({0, 0.5, 0.5}, PkGeVector3d::kXAxis);
    EXPECT_EQ(Draw(ofPlane).size(), 1u) << "only the face";
    const auto drawn = Draw(axis);
    ASSERT_EQ(drawn.size(), 2u);
    // The face is 1 long about x = 3.5. The axis is drawn half as long again, so it reaches 0.75
    // to each side.
    EXPECT_NEAR(drawn[1].points.front().x, 2.75, 1e-6);
    EXPECT_NEAR(drawn[1].points.back().x, 4.25, 1e-6);
    for (const PkGeVector3d& slanted : {PkGeVector3d(1, -1, 0), PkGeVector3d(-1, -1, 0)}) { // across the box
        axis.SetAxis({3.5, 0.5, 0.5}, slanted);
        const auto line = Draw(axis)[1].points;
        // A slanted axis crosses the bounds along a diagonal of length sqrt(2) and is lengthened
        // by the same factor of 1.5, still centred on the face.
        EXPECT_NEAR(line.front().distanceTo(line.back()), 1.5 * std::sqrt(2), 1e-2);
        EXPECT_TRUE(PkGeLineSeg3d(line.front(), line.back()).midPoint().isEqualTo({3.5, 0.5, 0.5}));
    }
    // Undoes the slant that the loop left. The solid made from the axis has the plain length of
    // the face, without the lengthening used for drawing.
    axis.SetAxis({0, 0.5, 0.5}, PkGeVector3d::kXAxis);
    const BBox solid = vyx::get_entity_box(axis.MakeBody());
    EXPECT_NEAR(solid.Max().x - solid.Min().x, 1, 1e-3);
    EXPECT_EQ(axis.MakeCurve(QVxMeasureableSelection::MeasuredCurve)->type(), PkGeEntity3d::kLine);

    // A whole body: its edges and where it ends to the eye.
    YOxBodySelection whole(bodies, cylinder, path);
    bool hasSilhouette = false;
    // The rims are at x = 3 and x = 4 and run across the view. A line of two points along x near y
    // = 0 is therefore the outline of the round face, which has no edge there.
    for (const auto& line : Draw(whole))
        hasSilhouette = hasSilhouette || (line.points.size() == 2 && std::abs(line.points[0].y) < 0.05 &&
                                          std::abs(line.points[0].x - line.points[1].x) > 0.9);
    EXPECT_TRUE(hasSilhouette);
}
