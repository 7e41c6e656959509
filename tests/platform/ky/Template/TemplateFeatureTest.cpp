/*
 * Builds small solids and checks extrusions and templates on them by volume, extent and position.
 * A template test makes features in one part, has Store write the chosen ones into a template
 * database, gets the template back with Of, and lets Place copy it into another part, with the
 * values in the order of GetArgs. SetValues later moves or resizes what was placed. Faces and
 * edges are looked up in the current geometry, and the front body is the one made first, so the
 * order in which a test creates things matters.
 */
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Part/Extrusion.h"
#include "ky/Part/SolidFeature.h"
#include "ky/Sketch3d/Line3.h"
#include "ky/Sketch3d/Point3.h"
#include "ky/Template/TemplateCopy.h"
#include "ky/WorkFeature/Plane.h"
#include "tqu/TxnMgr.h"
#include "tqu/ValueImpl.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <numbers>

namespace {

using Operation = KYxExtrusion::EOperation;

// The box from the origin to (4, 3, 2), and what is made on it.
class OnBox : public testing::Test
{
protected:
    // ASSERT macros don't compile in a constructor, hence EXPECT. The box has a volume of 24, and
    // its dimensions become d0, d1 and d2, the names that the tests pass to Set.
    OnBox() { EXPECT_TRUE(AddBox(part, 2).IsOk()); }

    static JAxResult AddBox(const TQuRef<KYxPart>& part, int height)
    {
        return KYxSolidFeature::Create(part, {.dimensions = {L"4 cm", L"3 cm", std::to_wstring(height) + L" cm"}});
    }
    // Searches only the front body and returns the first face that holds the point. Choose a point
    // inside a face: on an edge, the order of the faces would decide. Without a hit the reference
    // is empty, which tests can check through its node.
    static KYxWorkReference FaceAt(const TQuRef<KYxPart>& part, const PkGePoint3d& point)
    {
        const TQuRef<KYxBody> body = part->GetBodies().front();
        for (const VYxFACE& face : vyx::get_all_faces(body->GetGeometry()))
            if (vyx::is_point_on_face(point, face))
                return {.node = body, .entity = face.GetId()};
        return {};
    }
    static TQuRef<KYxPlanarSketch> Sketch(const TQuRef<KYxPart>& part, const KYxWorkReference& support)
    {
        TQuRef<KYxPlanarSketch> sketch;
        EXPECT_TRUE(KYxPlanarSketch::Create(part, support, &sketch).IsOk());
        return sketch;
    }
    // Takes half sizes: x = 2 and y = 1 give an outline of 4 by 2 around the sketch's origin.
    static void Rectangle(KYxPlanarSketch& sketch, double x, double y)
    {
        const TQuRef<KYxPoint2> corners[] = {sketch.NewPoint({-x, -y}), sketch.NewPoint({x, -y}),
                                             sketch.NewPoint({x, y}), sketch.NewPoint({-x, y})};
        // Neighbouring lines share a corner point instead of having two at the same place, and the
        // modulo leads the last line back to corner 0, so the outline is closed.
        for (int i = 0; i < 4; ++i)
            sketch.NewLine(corners[i], corners[(i + 1) % 4]);
    }
    // Adds up all bodies of the part, so a feature that makes a body of its own counts as well.
    // Tests that want one body measure it directly.
    static double VolumeOf(const TQuRef<KYxPart>& part)
    {
        double volume = 0;
        for (const VYxBODY& body : part->GetSolidModelerBodies())
            volume += vyx::get_mass_properties(body).volume;
        return volume;
    }
    static BBox BoxOf(const TQuRef<KYxPart>& part)
    {
        return vyx::get_entity_box(part->GetBodies().front()->GetGeometry());
    }
    // The name must belong to a variable of the part. A refused equation is returned before the
    // update, so the geometry is recomputed only after a change that was accepted.
    static JAxResult Set(const TQuRef<KYxPart>& part, const wchar_t* name, const wchar_t* value)
    {
        const JAxResult error = TQuRefCast<KYxReal>(part->GetFragment()->FindVariable(name))->SetEquation(value);
        return error.IsError() ? error : part->Update();
    }

    TQuDatabase database;
    TQuRef<KYxPart> part = KYxPart::Create(database);
};

TEST_F(OnBox, ExtrudesHolesIslandsAndNeighbours)
{
    const TQuRef<KYxPlanarSketch> sketch = Sketch(part, FaceAt(part, {2, 1, 2}));
    // The outline has an area of 8. The circle of radius 0.8 cuts a hole, and the one of 0.4
    // inside it is solid again, so a ring of 0.48 pi is missing: at a height of 1 about 6.49
    // remains. The line at x = 1.5 only divides the region and must not change the sum.
    Rectangle(*sketch, 2, 1);
    sketch->NewCircle(sketch->NewPoint({0, 0}), 0.8);
    sketch->NewCircle(sketch->NewPoint({0, 0}), 0.4);
    sketch->NewLine(sketch->NewPoint({1.5, -1}), sketch->NewPoint({1.5, 1})); // two regions with a common side
    TQuRef<KYxExtrusion> extrusion;
    ASSERT_TRUE(KYxExtrusion::Create(part, {.sketch = sketch, .length = L"1 cm"}, &extrusion).IsOk());
    const double rings = std::numbers::pi * (0.8 * 0.8 - 0.4 * 0.4);
    EXPECT_NEAR(vyx::get_mass_properties(extrusion->GetResult()).volume, 8 - rings, 1e-6);

    ASSERT_TRUE(sketch->Delete(sketch->GetGeometries().front()).IsOk()) << "the user is drawing another outline";
    // The new height forces an update while the sketch lacks its first geometry. That update has
    // to succeed, and the extrusion must still have a result.
    ASSERT_TRUE(Set(part, L"d2", L"3 cm").IsOk());
    EXPECT_TRUE(extrusion->GetResult());
}

TEST_F(OnBox, KeepsWhatWasExtrudedWithoutItsSketch)
{
    const TQuRef<KYxPlanarSketch> sketch = Sketch(part, FaceAt(part, {2, 1, 2}));
    Rectangle(*sketch, 1, 0.5);
    // The outline of 2 by 1 is centred on the top face and turned by 90 degrees, so it covers y
    // from 0.5 to 2.5. The point at y = 2.4 checked below lies on it only because of the turn;
    // otherwise it would end at y = 2.
    sketch->PlaceAt({2, 1.5}, std::numbers::pi / 2);
    const KYxExtrusion::Definition definition{
        .sketch = sketch, .length = L"1 cm", .operation = Operation::Join, .target = part->GetBodies().front()};
    ASSERT_TRUE(KYxExtrusion::Create(part, definition).IsOk());
    // 24 for the box and 2 × 1 × 1 for the joined block.
    EXPECT_NEAR(VolumeOf(part), 26, 1e-6);
    EXPECT_TRUE(FaceAt(part, {2, 2.4, 3}).node) << "it is turned";

    const std::filesystem::path file = std::filesystem::temp_directory_path() / "extrusion";
    ASSERT_TRUE(database.Save(file.string()).IsOk());
    // A second database shows that the file alone holds enough to rebuild the part.
    TQuDatabase copy;
    ASSERT_TRUE(copy.Load(file.string()).IsOk());
    std::filesystem::remove(file);
    const auto loaded = TQuRefCast<KYxPart>(KYxComponent::Of(copy));
    // Feature 0 is the box, 1 the sketch and 2 the extrusion. With the sketch gone, the wider box
    // has 5 × 3 × 2 = 30, and the extrusion must still add its 2.
    ASSERT_TRUE(loaded->DeleteFeature(loaded->GetAllFeatures()[1]).IsOk());
    ASSERT_TRUE(Set(loaded, L"d0", L"5 cm").IsOk());
    EXPECT_NEAR(VolumeOf(loaded), 32, 1e-6);
}

TEST_F(OnBox, MarksOtherPartsWithPlanesAxesAndPoints)
{
    const VYxBODY shape = part->GetBodies().front()->GetGeometry();
    const auto pick = [&](const VYxENTITY& entity) {
        return KYxWorkReference{.node = part->GetBodies().front(), .entity = entity.GetId()};
    };
    const std::vector<VYxEDGE> edges = vyx::get_all_edges(shape);
    const std::vector<VYxVERTEX> vertices = vyx::get_all_vertices(shape);
    TQuRef<KYxGeometry3> plane, above, axis, point;
    ASSERT_TRUE(
        KYxGeometry3::Create(part, {KYxWorkMethod::PlaneOffset, {FaceAt(part, {2, 1, 2})}, L"10 mm"}, &plane).IsOk());
    // The box uses d0 to d2, so the first plane's offset is d3. This plane lies twice that offset
    // above the first: 10 mm and then 2 cm.
    ASSERT_TRUE(KYxGeometry3::Create(part, {KYxWorkMethod::PlaneOffset, {{.node = plane}}, L"d3 * 2"}, &above).IsOk());
    ASSERT_TRUE(KYxGeometry3::Create(part, {KYxWorkMethod::AxisOnLine, {pick(edges[0])}}, &axis).IsOk());
    ASSERT_TRUE(KYxGeometry3::Create(part, {KYxWorkMethod::PointOnPoint, {pick(vertices[0])}}, &point).IsOk());
    TQuDatabase templateDatabase, otherDatabase;
    ASSERT_EQ(
        KYxTemplateFeature::Store({.features = {plane, above, axis, point}}, KYxPart::Create(templateDatabase), nullptr)
            .GetString(),
        L"");
    const TQuRef<KYxTemplateFeature> marks = KYxTemplateFeature::Of(templateDatabase);
    // Four features need three arguments: the second plane refers to the first, which is in the
    // template itself, so nothing is asked for it.
    ASSERT_EQ(marks->GetArgs().size(), 3u);
    EXPECT_EQ(marks->GetArgs()[0]->GetKind(), KYxTemplateArg::Plane);
    EXPECT_EQ(marks->GetArgs()[1]->GetKind(), KYxTemplateArg::MatchedEdge);
    EXPECT_EQ(marks->GetArgs()[2]->GetKind(), KYxTemplateArg::Vertex);

    const TQuRef<KYxPart> other = KYxPart::Create(otherDatabase);
    ASSERT_TRUE(AddBox(other, 5).IsOk());
    const TQuRef<KYxBody> body = other->GetBodies().front();
    const VYxBODY there = body->GetGeometry();
    // The edge and the corner come from the target box, and the checks below compare with the same
    // two entities, so they don't depend on how the modeler orders them.
    const VYxVERTEX corner = vyx::get_all_vertices(there)[3];
    const VYxEDGE edge = vyx::get_all_edges(there)[2];
    TQuRef<KYxTemplateFeature> placed;
    ASSERT_EQ(KYxTemplateFeature::Place(*marks, other,
                                        {{.picks = {FaceAt(other, {2, 1, 5})}},
                                         {.picks = {{.node = body, .entity = edge.GetId()}}},
                                         {.picks = {{.node = body, .entity = corner.GetId()}}}},
                                        {}, nullptr, &placed)
                  .GetString(),
              L"");
    const std::vector<TQuRef<KYxFeature>> made = placed->GetFeatures();
    // The top is at z = 5 here. The first plane lies 1 cm above it, at 6, and the second 2 cm
    // above that, at 8, so the equation between the offsets was copied too.
    EXPECT_NEAR(TQuRefCast<KYxPlane>(made[0])->GetPlane().pointOnPlane().z, 6, 1e-9);
    EXPECT_NEAR(TQuRefCast<KYxPlane>(made[1])->GetPlane().pointOnPlane().z, 8, 1e-9);
    EXPECT_TRUE(TQuRefCast<KYxLine3>(made[2])->GetLine3().isOn(vyx::edge_mid_position(edge)));
    EXPECT_TRUE(TQuRefCast<KYxPoint3>(made[3])->GetPoint().isEqualTo(vyx::get_position(corner)));
}

TEST_F(OnBox, FindsAxesOfRoundFacesAndCentresOfRoundEdges)
{
    TQuDatabase sourceDatabase, templateDatabase;
    // The circle around (9, 9) keeps the cylinder clear of the box, which ends at x = 4 and y = 3.
    // It therefore stays a body of its own, which the tests reach by its place in the list of
    // bodies.
    const auto addCylinder = [](const TQuRef<KYxPart>& to) {
        const TQuRef<KYxPlanarSketch> sketch = Sketch(to, {.node = to->GetOriginFeatures()[2]});
        sketch->NewCircle(sketch->NewPoint({9, 9}), 1);
        EXPECT_TRUE(KYxExtrusion::Create(to, {.sketch = sketch, .length = L"1 cm"}).IsOk());
    };
    // Finds the first edge that isn't straight, or the first cylindrical face. If an edge is
    // wanted but the body has no round one, the search goes on with the faces, and an empty
    // reference comes back if these fail too.
    const auto pickOn = [](const TQuRef<KYxBody>& body, bool isEdge) {
        if (isEdge)
            for (const VYxEDGE& edge : vyx::get_all_edges(body->GetGeometry()))
                if (!vyx::is_straight(vyx::get_curve_equation(edge)))
                    return KYxWorkReference{.node = body, .entity = edge.GetId()};
        for (const VYxFACE& face : vyx::get_all_faces(body->GetGeometry()))
            if (vyx::get_surface_equation(face).kind == vyx::SurfaceEquation::Kind::Cylinder)
                return KYxWorkReference{.node = body, .entity = face.GetId()};
        return KYxWorkReference();
    };
    const TQuRef<KYxPart> source = KYxPart::Create(sourceDatabase);
    addCylinder(source);
    ASSERT_TRUE(AddBox(source, 2).IsOk());
    // In the source the cylinder is made first, so the box is the last body. In the fixture's part
    // it is the other way round, and there the cylinder is the last.
    const TQuRef<KYxBody> box = source->GetBodies().back();
    const KYxWorkReference corner{.node = box, .entity = vyx::get_all_vertices(box->GetGeometry())[0].GetId()};
    TQuRef<KYxGeometry3> axis, point;
    ASSERT_TRUE(KYxGeometry3::Create(
                    source, {KYxWorkMethod::AxisOfSurface, {pickOn(source->GetBodies().front(), false)}}, &axis)
                    .IsOk());
    ASSERT_TRUE(KYxGeometry3::Create(source, {KYxWorkMethod::PointOnPoint, {corner}}, &point).IsOk());
    ASSERT_EQ(
        KYxTemplateFeature::Store({.features = {axis, point}}, KYxPart::Create(templateDatabase), nullptr).GetString(),
        L"");
    const TQuRef<KYxTemplateFeature> marks = KYxTemplateFeature::Of(templateDatabase);
    ASSERT_EQ(marks->GetArgs()[0]->GetKind(), KYxTemplateArg::Surface);

    const KYxWorkReference top = FaceAt(part, {2, 1, 2});
    addCylinder(part);
    // The second value is a good one, the same as in the placement below, so the error can only
    // come from the flat face given for the axis.
    EXPECT_TRUE(KYxTemplateFeature::Place(
                    *marks, part, {{.picks = {top}}, {.picks = {pickOn(part->GetBodies().back(), true)}}}, {}, nullptr)
                    .IsError())
        << "a flat face has no axis";
    TQuRef<KYxTemplateFeature> placed;
    ASSERT_EQ(KYxTemplateFeature::Place(*marks, part,
                                        {{.picks = {pickOn(part->GetBodies().back(), false)}},
                                         {.picks = {pickOn(part->GetBodies().back(), true)}}},
                                        {}, nullptr, &placed)
                  .GetString(),
              L"");
    const std::vector<TQuRef<KYxFeature>> made = placed->GetFeatures();
    EXPECT_TRUE(TQuRefCast<KYxLine3>(made[0])->GetLine3().isOn({9, 9, 0.5}));
    // The point was made on a corner of the box, yet its argument also takes a round edge and then
    // gives the centre of that edge.
    EXPECT_NEAR(TQuRefCast<KYxPoint3>(made[1])->GetPoint().x, 9, 1e-9);
}

// A kind of step that only this test knows: it tells how high the middle of a face lies, in its own length.
class Gauge : public KYxFeature
{
    TQU_META(Gauge)

public:
    // The gauge is handed out as soon as it exists, so after an error the caller's reference
    // already points to a feature without its unit. The update comes last, when both the face and
    // the unit are set.
    static JAxResult Add(const TQuRef<KYxPart>& to, const KYxWorkReference& face, TQuRef<Gauge>& gauge)
    {
        gauge = to->NewFeature<Gauge>(L"Gauge");
        gauge->m_face = face;
        TQuRef<KYxReal> unit;
        if (const JAxResult error =
                to->GetFragment()->NewDimension(L"1 cm", to->GetUnitManager()->System().Length(), unit);
            error.IsError())
            return error;
        gauge->m_unit = unit;
        return to->Update();
    }

    const TQuRef<KYxReal>& GetUnit() const { return m_unit; }
    // Resolves the face anew at each call, so the result follows later changes of the body. A
    // reference without geometry makes at() throw, and one that isn't planar makes the cast throw.
    // A face at z = 5 with a unit of 0.5 gives 10.
    double Measure() const
    {
        std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
        m_face->GetGeometry(*this, geometry);
        return dynamic_cast<const PkGePlanarEnt&>(*geometry.at(0)).pointOnPlane().z / m_unit->GetValue();
    }
    // Nothing is stored here, because Measure works out its answer when asked.
    JAxResult Compute() override { return {}; }
    // Copies in three steps: Refer turns the source's face into one for the target part, Add makes
    // a new gauge on it, and Take connects the source's unit with the new one. The order matters,
    // since Take needs the unit that Add creates. The copy is handed out before Take, whose error
    // becomes the result.
    JAxResult CopyTo(KYxTemplateCopy& copies, TQuRef<KYxFeature>& copy) const override
    {
        KYxWorkReference face;
        if (const JAxResult error = copies.Refer(m_face, *this, face); error.IsError())
            return error;
        TQuRef<Gauge> gauge;
        if (const JAxResult error = Add(copies.GetPart(), face, gauge); error.IsError())
            return error;
        copy = gauge;
        return copies.GetParameters().Take(m_unit, gauge->m_unit);
    }

private:
    TQuValue<KYxWorkReference> m_face{this, {}, "face"};
    TQuValue<TQuRef<KYxReal>> m_unit{this, {}, "unit"};
};
TQU_META_IMPL(Gauge, KYxFeature)

TEST_F(OnBox, PlacesStepsOfAnyKindThatCopiesItself)
{
    TQuRef<Gauge> gauge;
    ASSERT_TRUE(Gauge::Add(part, FaceAt(part, {2, 1, 2}), gauge).IsOk());
    TQuDatabase templateDatabase, otherDatabase;
    // Naming the unit as a parameter makes the template ask for it, so the placement below gives a
    // face and then a length.
    const KYxTemplateFeature::Choice choice{.features = {gauge}, .parameters = {gauge->GetUnit()}};
    ASSERT_EQ(KYxTemplateFeature::Store(choice, KYxPart::Create(templateDatabase), nullptr).GetString(), L"");

    const TQuRef<KYxPart> other = KYxPart::Create(otherDatabase);
    ASSERT_TRUE(AddBox(other, 5).IsOk());
    TQuRef<KYxTemplateFeature> placed;
    ASSERT_EQ(KYxTemplateFeature::Place(*KYxTemplateFeature::Of(templateDatabase), other,
                                        {{.picks = {FaceAt(other, {2, 1, 5})}}, {.text = L"5 mm"}}, {}, nullptr,
                                        &placed)
                  .GetString(),
              L"");
    // 5 cm divided by the 5 mm entered for the unit. Had the copy kept the 1 cm that Add gives it,
    // this would be 5.
    EXPECT_NEAR(TQuRefCast<Gauge>(placed->GetFeatures().at(0))->Measure(), 10, 1e-9);
}

// A rib with a hole through its top, whose height is asked for.
class Rib : public OnBox
{
protected:
    Rib()
    {
        const TQuRef<KYxPart> source = KYxPart::Create(sourceDatabase);
        // A sketch on an origin feature doesn't rest on other geometry, so the block's support is
        // the one thing that has to be picked when the template is placed.
        const TQuRef<KYxPlanarSketch> outline = Sketch(source, {.node = source->GetOriginFeatures()[2]});
        Rectangle(*outline, 1, 0.5);
        TQuRef<KYxExtrusion> block, hole;
        EXPECT_TRUE(KYxExtrusion::Create(source, {.sketch = outline, .length = L"1 cm"}, &block).IsOk());
        const TQuRef<KYxPlanarSketch> round = Sketch(source, FaceAt(source, {0.5, 0, 1}));
        round->NewCircle(round->NewPoint({0, 0}), 0.25);
        // The depth is an equation on the name of the block's length, not a number, so that the
        // hole reaches half way down for whatever height is entered later.
        EXPECT_TRUE(KYxExtrusion::Create(source,
                                         {.sketch = round,
                                          .length = block->GetLength()->GetName() + L" / 2",
                                          .operation = Operation::Cut,
                                          .target = source->GetBodies().front()},
                                         &hole)
                        .IsOk());
        // Only the two extrusions are chosen, not their sketches, and the block's length is the
        // value to ask for.
        const KYxTemplateFeature::Choice choice{.features = {block, hole}, .parameters = {block->GetLength()}};
        EXPECT_EQ(KYxTemplateFeature::Store(choice, KYxPart::Create(templateDatabase), nullptr).GetString(), L"");
        rib = KYxTemplateFeature::Of(templateDatabase);
    }

    // The block has a base of 2 × 1. The hole has an area of pi × 0.25² = pi / 16 and goes down
    // half the height. A height of 1.5 gives 3 - 0.147, about 2.853.
    static double RibOf(double height) { return 2 * height - std::numbers::pi / 16 * height / 2; }

    TQuDatabase sourceDatabase, templateDatabase;
    TQuRef<KYxTemplateFeature> rib;
};

TEST_F(Rib, IsNoTemplateWithoutAValueThatItAsksFor)
{
    const std::vector<TQuRef<KYxTemplateArg>>& args = rib->GetArgs();
    // The position of the argument is searched for because SetState takes an index, and the height
    // need not come at a fixed place.
    const auto height = std::ranges::find(args, KYxTemplateArg::Real, [](const auto& arg) { return arg->GetKind(); });
    ASSERT_NE(height, args.end());
    rib->SetState(size_t(height - args.begin()), nullptr);
    EXPECT_FALSE(KYxTemplateFeature::Of(templateDatabase)) << "a damaged file may lack it";
}

TEST_F(Rib, FollowsTheFaceOnWhichItStands)
{
    ASSERT_EQ(rib->GetArgs().size(), 2u) << "the hole stands on the rib";
    // Turned by 90 degrees around (3, 1.5), the rib covers x from 2.5 to 3.5 and y from 0.5 to
    // 2.5, so it stands wholly on the top face.
    const std::vector<KYxTemplateValue> values{
        {.picks = {FaceAt(part, {2, 1, 2})}, .origin = {3, 1.5}, .angle = std::numbers::pi / 2}, {.text = L"15 mm"}};
    TQuRef<KYxTemplateFeature> placed;
    ASSERT_EQ(KYxTemplateFeature::Place(*rib, part, values, {}, nullptr, &placed).GetString(), L"");
    EXPECT_NEAR(VolumeOf(part), 24 + RibOf(1.5), 1e-6) << "so is the hole, whose depth follows the height";
    EXPECT_NEAR(BoxOf(part).Max().z, 3.5, 1e-6);
    // One cm more of box lifts the rib's top from 3.5 to 4.5, with nothing set on the template
    // itself.
    ASSERT_TRUE(Set(part, L"d2", L"3 cm").IsOk());
    EXPECT_NEAR(BoxOf(part).Max().z, 4.5, 1e-6);

    // Starts from the present values, so what isn't replaced, such as the angle, stays as it was.
    std::vector<KYxTemplateValue> other = placed->GetValues();
    other[0].picks = {FaceAt(part, {4, 1, 1})};
    other[0].origin = {1.5, 1};
    other[1].text = L"1 cm";
    ASSERT_EQ(placed->SetValues(other).GetString(), L"");
    EXPECT_NEAR(BoxOf(part).Max().x, 5, 1e-6) << "now it stands at the side";
    // The box is 4 × 3 × 3 = 36 by now, and the side face at x = 4 carries a rib of height 1.
    EXPECT_NEAR(VolumeOf(part), 36 + RibOf(1), 1e-6);
}

TEST_F(Rib, LosesItsFaceUntilThatIsBack)
{
    TQuRef<KYxSolidFeature> upper;
    ASSERT_TRUE(KYxSolidFeature::Create(part,
                                        {.origin = {0, 0, 2},
                                         .dimensions = {L"4 cm", L"1 cm", L"1 cm"},
                                         .operation = KYxSolidFeature::EOperation::Join,
                                         .target = part->GetBodies().front()},
                                        &upper)
                    .IsOk());
    TQuRef<KYxTemplateFeature> placed;
    // The second value is left empty, so the height stays at the template's own 1 cm: from the
    // raised top at z = 3 the rib reaches 4.
    const std::vector<KYxTemplateValue> values{{.picks = {FaceAt(part, {1, 0.5, 3})}, .origin = {2, 0.5}}, {}};
    ASSERT_EQ(KYxTemplateFeature::Place(*rib, part, values, {}, nullptr, &placed).GetString(), L"");
    const double whole = VolumeOf(part);

    uint32_t id = 0;
    // The deletion runs in a transaction so that aborting it brings back the block and its face.
    // The placed template must then find its face by itself.
    ASSERT_TRUE(TQuTxnMgr::StartTxn(&database, L"delete", id).IsOk());
    ASSERT_TRUE(part->DeleteFeature(upper).IsOk());
    EXPECT_EQ(placed->GetLostArgs().size(), 1u);
    EXPECT_NEAR(BoxOf(part).Max().z, 4, 1e-6) << "it stays where it was";
    ASSERT_TRUE(TQuTxnMgr::AbortTxns(id).IsOk());
    EXPECT_TRUE(placed->IsHealthy());
    EXPECT_NEAR(VolumeOf(part), whole, 1e-6);
}

TEST_F(Rib, RefusesWhatItCantStandOn)
{
    const TQuRef<KYxBody> body = part->GetBodies().front();
    const KYxWorkReference edge{.node = body, .entity = vyx::get_edge_at(body->GetGeometry(), 0).GetId()};
    // No pick at all, an edge where a face is needed, and a reference to nothing.
    for (const std::vector<KYxWorkReference>& picks : {std::vector<KYxWorkReference>{}, {edge}, {{.node = nullptr}}})
        EXPECT_TRUE(KYxTemplateFeature::Place(*rib, part, {{.picks = picks}, {}}, {}, nullptr).IsError());
    // The box is still the only feature, so a refused placement leaves nothing behind.
    EXPECT_EQ(part->CountFeatures(), 1u);
}

TEST_F(OnBox, IsStampedAtThePointsOfASketch)
{
    const TQuRef<KYxPlanarSketch> square = Sketch(part, FaceAt(part, {2, 1, 2}));
    // A square of 0.5 by 0.5, cut through the full height of 2, takes 0.5 from the box.
    Rectangle(*square, 0.25, 0.25);
    square->PlaceAt({2, 1.5}, 0);
    TQuRef<KYxExtrusion> cut;
    ASSERT_TRUE(
        KYxExtrusion::Create(
            part,
            {.sketch = square, .length = L"2 cm", .operation = Operation::Cut, .target = part->GetBodies().front()},
            &cut)
            .IsOk());
    TQuDatabase templateDatabase, otherDatabase;
    const KYxTemplateFeature::Choice choice{.features = {cut}, .isPunchTool = true};
    ASSERT_EQ(KYxTemplateFeature::Store(choice, KYxPart::Create(templateDatabase), nullptr).GetString(), L"");

    const TQuRef<KYxPart> other = KYxPart::Create(otherDatabase);
    ASSERT_TRUE(AddBox(other, 2).IsOk());
    const TQuRef<KYxPlanarSketch> points = Sketch(other, FaceAt(other, {2, 1, 2}));
    const KYxWorkReference first{.node = points->NewPoint({1, 1})}, second{.node = points->NewPoint({3, 1})};
    TQuRef<KYxTemplateFeature> placed;
    // As a punch tool, the template takes points as picks and is stamped once at each of them: 24
    // - 2 × 0.5 = 23.
    ASSERT_EQ(KYxTemplateFeature::Place(*KYxTemplateFeature::Of(templateDatabase), other, {{.picks = {first, second}}},
                                        {}, nullptr, &placed)
                  .GetString(),
              L"");
    EXPECT_NEAR(VolumeOf(other), 23, 1e-6);
    // At x = 4 the square is centred on the edge of the box and removes only 0.25, so 24 - 0.5 -
    // 0.25 is left.
    ASSERT_TRUE(points->Drag(TQuRefCast<KYxPoint2>(second.node), {4, 1}).IsOk());
    EXPECT_NEAR(VolumeOf(other), 23.25, 1e-6) << "one goes with its point, and half of it leaves the box";

    // These points are newer than the tool, but their sketch comes before it in the history, and
    // that is what counts.
    const KYxWorkReference third{.node = points->NewPoint({1, 2})}, fourth{.node = points->NewPoint({2, 2})};
    std::vector<KYxTemplateValue> values = placed->GetValues();
    values[0].picks = {first, second, third, fourth};
    ASSERT_TRUE(AddBox(other, 1).IsOk()) << "a later step";
    ASSERT_EQ(placed->SetValues(values).GetString(), L"");
    // Three full squares and a half one are cut: 24 - 1.5 - 0.25. Only the front body is measured,
    // as the box added just now would count in VolumeOf.
    EXPECT_NEAR(vyx::get_mass_properties(other->GetBodies().front()->GetGeometry()).volume, 22.25, 1e-6);
    values[0].picks = {fourth, third};
    ASSERT_EQ(placed->SetValues(values).GetString(), L"");
    EXPECT_NEAR(vyx::get_mass_properties(other->GetBodies().front()->GetGeometry()).volume, 23, 1e-6);
    // Two points are left and two cuts remain in the volume, but the features made for four points
    // are all still listed.
    EXPECT_EQ(placed->GetFeatures().size(), 4u);
    const TQuRef<KYxPlanarSketch> later = Sketch(other, FaceAt(other, {2, 1, 2}));
    values[0].picks = {{.node = later->NewPoint({2, 1})}};
    EXPECT_TRUE(placed->SetValues(values).IsError()) << "that point comes after the tool";
    ASSERT_TRUE(other->DeleteFeature(placed).IsOk());
    EXPECT_NEAR(vyx::get_mass_properties(other->GetBodies().front()->GetGeometry()).volume, 24, 1e-6);
}

} // namespace
